import { imageRoot } from '@/settings'

/** The full address of a picture, from its path below the image root. */
export const sitePicture = (path: string) => imageRoot + path.replace(/^\//, '')

/** The full address of a picture. Paths below the image root begin with "/", other texts are full already. */
export const pictureAddress = (path: string) => (path.startsWith('/') ? sitePicture(path) : path)
