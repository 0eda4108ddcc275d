import type { ChatPerson, ChatRecord } from '@/server/card-chat'
import { storedInTab } from '@/shell/storage'

/** The other member of the open chat. Each browser tab has its own. */
export const chatPartner = storedInTab<ChatPerson>('other_info')

/** The member's id. Chats write it as a number or as "user_" and the number. */
export const memberIdOf = (account: number | string) => Number(String(account).replace('user_', ''))

/** A member's id as chats write it. */
export const chatIdOf = (memberId: number | string) => `user_${memberId}`

/**
 * The other member of a chat. Sending a message saves the last messages of both members, so either may have saved a
 * message. Its `userinfo` has the sender's name, but the id of the member who saved it; its `otherInfo` is the partner
 * of that member. If the partner saved them all, every `otherInfo` is `me`: then the name comes from a message that the
 * partner has written. A message's `type` is its sender's account.
 */
export function partnerOf(chat: ChatRecord[], me: number): ChatPerson {
  const aboutPartner = chat.findLast(({ msg }) => memberIdOf(msg.otherInfo.id) !== me)
  if (aboutPartner) return aboutPartner.msg.otherInfo
  const { id } = chat.at(-1)!.msg.userinfo
  const { username = '', avatar_url = '' } = chat.findLast(({ type }) => memberIdOf(type) !== me)?.msg.userinfo ?? {}
  return { id: chatIdOf(id), nickname: username, avatar_url }
}
