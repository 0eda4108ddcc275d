import { endpoint } from './endpoint'
import type { LiveGoods } from './live'

/** Kinds of chat messages and their data. The mall itself sends those about entries, gifts and purchases. */
export interface RoomMessages {
  /** What somebody writes. */
  TEXT: string
  REWARD: { user: string; avatar: string; reward: string; icon: string; count: number }
  /** A viewer has entered. */
  IN: string
  /** How many likes somebody has given. */
  LIKE: number
  /** The product that the anchor shows on the screen, or the id of one that is removed from it. */
  EXPLAIN: LiveGoods
  REMOVE_EXPLAIN: number
  CLOSE_LIVE: string
  /** The anchor has entered, for the first time or again. */
  ANCHOROPENLIVE: string
  USER_BUYS: string
  /** The goods of the live have changed. */
  ANCHOR_GOODSLIST: string

  // Co-hosting: a viewer is shown beside the anchor.
  ASK_LIANMAI: ToOne
  ACCEPT_LIANMAI: ToOne
  REFUSE_LIANMAI: ToOne
  /** The member who was asked is already co-hosting. */
  BUSY_LIANMAI: ToOne
  /** The anchor takes no requests. */
  ANCHOR_LIANMAI_NOT_OPEN: ToOne
  /** Withdraw a request: the first is sent by the anchor, the second by a viewer. */
  ANCHOR_LIANMAI_NOT: ToOne
  USER_LIANMAI_NOT: ToOne
  /** The viewer's picture has arrived. */
  USER_LIANMAI_PUSH_SUCCESS: ToOne
  /** Connecting has failed. */
  ERROR_LIANMAI: ToOne
  /** From now on all viewers see the co-host beside the anchor. */
  ANCHOR_LIANMAI_PUSH_SUCCESS: ToOne
  /** Ends co-hosting: the first is sent by the viewer, the second by the anchor. */
  CANCEL_LIANMAI: ToOne
  ANCHOR_LIANMAI_CANCEL: ToOne
}
export type MessageKind = keyof RoomMessages

/** The whole group receives these; `to` is the member id of the addressee. */
interface ToOne {
  to: number
  /** The sender's member id. */
  fromID?: number
  avatar?: string
  name?: string
}

/** The codes of the kinds, as the messages carry them. */
export const MESSAGE_CODES: Record<MessageKind, string> = {
  TEXT: '0',
  REWARD: '1',
  IN: '3',
  LIKE: '6',
  ASK_LIANMAI: '11',
  ACCEPT_LIANMAI: '12',
  REFUSE_LIANMAI: '13',
  CANCEL_LIANMAI: '15',
  BUSY_LIANMAI: '17',
  EXPLAIN: '18',
  REMOVE_EXPLAIN: '19',
  ERROR_LIANMAI: '20',
  USER_LIANMAI_PUSH_SUCCESS: '21',
  ANCHOR_LIANMAI_PUSH_SUCCESS: '22',
  ANCHOR_LIANMAI_CANCEL: '23',
  CLOSE_LIVE: '24',
  ANCHOR_LIANMAI_NOT: '25',
  ANCHOROPENLIVE: '28',
  USER_LIANMAI_NOT: '29',
  ANCHOR_LIANMAI_NOT_OPEN: '33',
  USER_BUYS: '34',
  ANCHOR_GOODSLIST: '36',
}

export interface GroupMessage {
  id: number
  /** A message sent again with the same number is shown once. */
  random: number
  /** Set by the mall from the login. */
  user_id: number
  nick: string
  /** The code of the message's kind. */
  description: string
  /** A text, or a record as JSON text. */
  data: string
}

export interface GroupMember {
  id: number
  nick: string
  avatar: string
}

const root = 'plugin/live/api/im'

/** A live's chat group. Asking for messages counts as being present. */
export const messengerApi = {
  /**
   * Long polling: answers when there is news, or empty after a while; with `at_once` immediately. `next` comes from the
   * last answer. `members` is left out while nobody has entered or left, as the list of a crowd is long.
   */
  messages: endpoint<
    { group: string; next?: string; at_once?: 1 },
    { next: string; messages: GroupMessage[]; members?: GroupMember[] }
  >(`${root}/messages`),
  send: endpoint<{ group: string } & Pick<GroupMessage, 'random' | 'description' | 'data'>, null>(`${root}/send`),
}
