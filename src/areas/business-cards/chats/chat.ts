import type { ChatPerson, ChatRecord } from '@/server/card-chat'
import { stored } from '@/shell/storage'

/** Whom the chat page talks with. */
export const otherInfo = stored<ChatPerson>('other_info')

export const idOf = (account: number | string) => Number(String(account).replace('user_', ''))

/** The other side of a record, whichever side has kept it. */
export const otherOf = ({ msg: { userinfo, otherInfo: other } }: ChatRecord, me: number): ChatPerson =>
  idOf(other.id) === me
    ? { id: `user_${userinfo.id}`, nickname: userinfo.username, avatar_url: userinfo.avatar_url }
    : other
