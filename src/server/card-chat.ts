import { change, posted, type TextCode } from './endpoint'

export interface ChatPerson {
  /** "user_" and the member's id. */
  id: TextCode
  nickname: string
  avatar_url: string
}

export interface ChatRecord {
  /** The sender: a member's id, or the `id` of their `ChatPerson`. */
  type: number | TextCode
  msg: {
    id: number
    type: 'text'
    /** Milliseconds. */
    time: number | string
    /** The sender. */
    userinfo: { id: number; username: string; avatar_url: string }
    /** The partner of the member who saved the message. */
    otherInfo: ChatPerson
    content: { text: string }
  }
}

interface Pair {
  user_id: number
  target_user_id: number
}

export const cardChatApi = {
  messages: posted<Pair, { list: ChatRecord[] }>('plugin/business_card/api/message-center/list'),
  /** Replaces the messages of the chat. The client sends the last ten. */
  send: change<Pair & { form_data: ChatRecord[] }>('plugin/business_card/api/message-center/add'),
}

/** All chats of the member, each with the oldest message first. It is the address of `messages`, without a partner. */
export const conversations = posted<{ user_id: number; target_user_id: 0 }, { list: ChatRecord[][] }>(
  cardChatApi.messages.path,
)
