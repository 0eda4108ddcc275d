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
}
export type Kind = keyof RoomTalk

/** On the way a kind is a number in a text. */
export const CODES: Record<Kind, string> = {
  TEXT: '0',
  REWARD: '1',
  IN: '3',
  LIKE: '6',
  EXPLAIN: '18',
  REMOVE_EXPLAIN: '19',
  CLOSE_LIVE: '24',
  ANCHOROPENLIVE: '28',
  USER_BUYS: '34',
  ANCHOR_GOODSLIST: '36',
}

export interface GroupMessage {
  id: number
  /** What comes again with the same number was lost on the way back only, and is said once. */
  random: number
  /** The member's number, which the mall knows from their login. */
  from: number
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
export const messenger = {
  /** Answers as soon as there is news, or with nothing after a while. `next` is where the last answer ended. */
  hear: endpoint<{ group: string; next?: string }, { next: string; messages: GroupMessage[]; members: GroupMember[] }>(
    `${at}/messages`,
  ),
  say: endpoint<{ group: string } & Pick<GroupMessage, 'random' | 'description' | 'data'>, null>(`${at}/send`),
}
