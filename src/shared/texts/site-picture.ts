import { imageRoot } from '@/settings'

/** The full address of a picture, from its path below the image root. */
export const sitePicture = (path: string) => imageRoot + path.replace(/^\//, '')
