import { change, endpoint, type Word } from './endpoint'

export interface ChatPerson {
  /** "user_" and the member's id. */
  id: Word
  nickname: string
  avatar_url: string
}

export interface ChatRecord {
  /** The sender: the id of who kept the record, or the other side's `ChatPerson` id. */
  type: number
  msg: {
    id: number
    type: 'text'
    /** Milliseconds. */
    time: number | string
    userinfo: { id: number; username: string; avatar_url: string }
    otherInfo: ChatPerson
    content: { text: string }
  }
}

interface Pair {
  user_id: number
  target_user_id: number
}

export const cardChatApi = {
  messages: endpoint<Pair, { list: ChatRecord[] }>('plugin/business_card/api/message-center/list'),
  /** The last ten of a pair take the place of those before. */
  send: change<Pair & { form_data: ChatRecord[] }>('plugin/business_card/api/message-center/add'),
}

/** The same address, asked for nobody: all conversations, each from its oldest record on. */
export const conversations = endpoint<{ user_id: number; target_user_id: 0 }, { list: ChatRecord[][] }>(
  cardChatApi.messages.path,
)
