import type { ChatPerson, ChatRecord } from '@/server/card-chat'
import { storedInTab } from '@/shell/storage'

/** The other member of the open chat. Each browser tab has its own. */
export const chatPartner = storedInTab<ChatPerson>('other_info')

export const idOf = (account: number | string) => Number(String(account).replace('user_', ''))

/**
 * The other member of a chat. A message names its sender, and as `otherInfo` the partner of the member who saved it. So
 * a member who has saved the chat and written nothing has no name in it.
 */
export function partnerOf(chat: ChatRecord[], me: number): ChatPerson {
  const named = chat.findLast(({ msg }) => idOf(msg.otherInfo.id) !== me)
  if (named) return named.msg.otherInfo
  const { id } = chat.at(-1)!.msg.userinfo
  const { username = '', avatar_url = '' } = chat.findLast(({ type }) => idOf(type) !== me)?.msg.userinfo ?? {}
  return { id: `user_${id}`, nickname: username, avatar_url }
}
