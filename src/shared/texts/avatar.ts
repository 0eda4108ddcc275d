import { session } from '@/session/session'

/** A person's picture; the mall's own for everybody without one. */
export const avatarOf = (picture: string | null | undefined) =>
  picture || session.initMenus.get()?.user_center?.member_pic_url
