import { endpoint } from './endpoint'
import type { LiveGoods } from './live'

/** What is said in a live room, and what comes with it. Most of it the mall says: it knows who came, gave and bought. */
export interface RoomTalk {
  TEXT: string
  REWARD: { user: string; avatar: string; reward: string; icon: string; count: number }
  IN: string
  LIKE: number
  EXPLAIN: LiveGoods
  REMOVE_EXPLAIN: number
  CLOSE_LIVE: string
  /** The anchor is there, for the first time or again. */
  ANCHOROPENLIVE: string
  USER_BUYS: string
  ANCHOR_GOODSLIST: string

  // The anchor and a viewer agree on being seen together.
  ASK_LIANMAI: ToOne
  ACCEPT_LIANMAI: ToOne
  REFUSE_LIANMAI: ToOne
  BUSY_LIANMAI: ToOne
  ANCHOR_LIANMAI_NOT_OPEN: ToOne
  /** The one who asked wants it no more. */
  ANCHOR_LIANMAI_NOT: ToOne
  USER_LIANMAI_NOT: ToOne
  /** The viewer's picture is on its way. */
  USER_LIANMAI_PUSH_SUCCESS: ToOne
  ERROR_LIANMAI: ToOne
  /** Both are seen from now on. */
  ANCHOR_LIANMAI_PUSH_SUCCESS: ToOne
  /** The viewer ends it, or the anchor. */
  CANCEL_LIANMAI: ToOne
  ANCHOR_LIANMAI_CANCEL: ToOne
}
export type Kind = keyof RoomTalk

/** Everybody hears it, and one is meant: by their number. */
interface ToOne {
  to: number
  /** Who speaks. */
  fromID?: number
  avatar?: string
  name?: string
}

/** On the way a kind is a number in a text. */
export const CODES: Record<Kind, string> = {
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
  /** What comes again with the same number was lost on the way back only, and is said once. */
  random: number
  /** The member's number, which the mall knows from their login. */
  user_id: number
  nick: string
  /** The code of its kind. */
  description: string
  /** A text, or a record as JSON. */
  data: string
}

export interface GroupMember {
  id: number
  nick: string
  avatar: string
}

const at = 'plugin/live/api/im'

/** The talk of a group. Who waits for it is there. */
export const messengerApi = {
  /** Answers as soon as there is news, or with nothing after a while; `at_once`: now. `next`: where the last answer ended. */
  hear: endpoint<
    { group: string; next?: string; at_once?: 1 },
    { next: string; messages: GroupMessage[]; members: GroupMember[] }
  >(`${at}/messages`),
  say: endpoint<{ group: string } & Pick<GroupMessage, 'random' | 'description' | 'data'>, null>(`${at}/send`),
}
