import { cardChatApi, type ChatRecord } from '../../src/server/card-chat.ts'
import { answer, refuse, sharedList } from '../answer.ts'
import { type Member, memberById, initialMembers } from '../members.ts'

interface Chat {
  between: number[]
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

const chats = sharedList<Chat>(() => {
  const [owner, ...others] = initialMembers
  return others.slice(0, 2).map((other, at) => ({
    between: [owner!.id, other.id],
    records: [recordOf(other, owner!, '您好，看到了您的名片，想了解一下新品。', Date.now() - (at + 1) * 3600_000, 1)],
  }))
})

const chatOf = (member: Member, other: number | string) =>
  chats().find(({ between }) => between.includes(member.id) && between.includes(Number(other)))

answer(cardChatApi.messages, ({ target_user_id }, { member }) => {
  if (Number(target_user_id)) return { list: chatOf(member, target_user_id)?.records ?? [] }
  const mine = chats().filter(({ between }) => between.includes(member.id))
  return { list: mine.map(({ records }) => records) as unknown as ChatRecord[] }
})
answer(cardChatApi.send, ({ target_user_id, form_data }, { member }) => {
  const other = memberById(target_user_id)
  if (other === member) refuse('不能和自己聊天')
  const chat = chatOf(member, other.id) ?? { between: [member.id, other.id], records: [] }
  // The chat with the newest message comes first.
  chats().splice(0, Infinity, chat, ...chats().filter(one => one !== chat))
  chat.records = form_data.slice(-10)
  return null
})
