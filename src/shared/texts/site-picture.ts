import { imageRoot } from '@/settings'

/** The address of a picture that is named relative to the image root. */
export const sitePicture = (path: string) => imageRoot + path.replace(/^\//, '')

/** The same for a picture that may have a full address as well. */
export const pictureAddress = (path: string) => (path.startsWith('/') ? sitePicture(path) : path)
