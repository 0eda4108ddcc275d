import type { ChatPerson, ChatRecord } from '@/server/card-chat'
import { storedInTab } from '@/shell/storage'

/** Whom the chat page talks with; in another tab it may be somebody else. */
export const otherInfo = storedInTab<ChatPerson>('other_info')

export const idOf = (account: number | string) => Number(String(account).replace('user_', ''))

/**
 * The other side of a talk, whichever side has kept it: a record names whom its keeper talked with, and who said the
 * line. Who has kept a talk and said nothing in it has no name there.
 */
export function otherOf(talk: ChatRecord[], me: number): ChatPerson {
  const named = talk.findLast(({ msg }) => idOf(msg.otherInfo.id) !== me)
  if (named) return named.msg.otherInfo
  const { id } = talk.at(-1)!.msg.userinfo
  const { username = '', avatar_url = '' } = talk.findLast(({ type }) => idOf(type) !== me)?.msg.userinfo ?? {}
  return { id: `user_${id}`, nickname: username, avatar_url }
}
