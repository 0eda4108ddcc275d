import { cardChatApi, type ChatRecord } from '../../src/server/card-chat.ts'
import { answer, refuse, sharedList } from '../answer.ts'
import { HOUR } from '../clock.ts'
import { type Member, memberById, initialMembers } from '../members.ts'

interface Chat {
  /** The ids of both members. */
  members: number[]
  records: ChatRecord[]
}

const recordOf = (from: Member, to: Member, text: string, time: number, id: number): ChatRecord => ({
  type: from.id,
  msg: {
    id,
    type: 'text',
    time,
    userinfo: { id: from.id, username: from.nickname, avatar_url: from.avatar },
    otherInfo: { id: `user_${to.id}`, nickname: to.nickname, avatar_url: to.avatar },
    content: { text },
  },
})

/** The mall keeps only the last messages of a chat. */
const KEPT_MESSAGES = 10

const chats = sharedList<Chat>(() => {
  const [owner, ...others] = initialMembers
  return others.slice(0, 2).map((other, index) => ({
    members: [owner!.id, other.id],
    records: [
      recordOf(other, owner!, '您好，看到了您的名片，想了解一下新品。', Date.now() - (index + 1) * HOUR * 1000, 1),
    ],
  }))
})

const chatOf = (member: Member, other: number | string) =>
  chats().find(({ members }) => members.includes(member.id) && members.includes(Number(other)))

answer(cardChatApi.messages, ({ target_user_id }, { member }) => {
  if (Number(target_user_id)) return { list: chatOf(member, target_user_id)?.records ?? [] }
  const ownChats = chats().filter(({ members }) => members.includes(member.id))
  // Without a partner, the entry answers with a list for each chat.
  return { list: ownChats.map(({ records }) => records) as unknown as ChatRecord[] }
})
answer(cardChatApi.send, ({ target_user_id, form_data }, { member }) => {
  const other = memberById(target_user_id)
  if (other === member) refuse('不能和自己聊天')
  const chat = chatOf(member, other.id) ?? { members: [member.id, other.id], records: [] }
  // The chat with the newest message comes first.
  chats().splice(0, Infinity, chat, ...chats().filter(earlier => earlier !== chat))
  chat.records = form_data.slice(-KEPT_MESSAGES)
  return null
})
