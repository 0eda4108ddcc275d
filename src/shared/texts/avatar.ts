import { session } from '@/session/session'

/** A drawn head and shoulders, for malls without a default picture. */
const DEFAULT_PICTURE = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 88 88"><path fill="#e8e8ea" d="M0 0h88v88H0z"/><g fill="#b9b9bf"><circle cx="44" cy="34" r="15"/><path d="M14 88c0-20 13-32 30-32s30 12 30 32z"/></g></svg>',
)}`

/** A person's picture, or the mall's default picture. */
export const avatarOf = (picture: string | null | undefined) =>
  picture || session.centreLayout.get()?.user_center?.member_pic_url || DEFAULT_PICTURE
