import type { LiveGoods } from './live'

/** Kinds of messages and their data. The phones in a live tell each other what happens. */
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
  /** The anchor has entered, for the first time or again. The text tells this phone from the anchor's others. */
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

/** A message as it travels. */
export interface GroupMessage {
  /** A message that arrives twice has the same number. */
  random: number
  nick: string
  /** The code of the message's kind. */
  description: string
  /** A text, or a record as JSON text. */
  data: string
  /** The same in all messages. */
  extension: string
}

export const messageOf = <Kind extends MessageKind>(
  nick: string,
  kind: Kind,
  content: RoomMessages[Kind],
): GroupMessage => ({
  random: Math.floor(Math.random() * 2 ** 50),
  nick,
  description: MESSAGE_CODES[kind],
  data: typeof content === 'string' ? content : JSON.stringify(content),
  extension: '[自定义消息]',
})

export interface GroupMember {
  id: number
  nick: string
  avatar: string
}

/** What the anchor's phone tells all others now and then: in a full room, thousands would otherwise tell thousands. */
export interface RoomNews {
  audience: number
  /** The first viewers in the room. */
  viewers: GroupMember[]
  likes: number
}

/**
 * A live's topic at the messaging service, an MQTT broker. The broker lets each phone write only at and below `TOPIC/ACCOUNT`, so
 * the account tells for certain who has sent something:
 *
 * - `TOPIC/ACCOUNT`: messages to all;
 * - `TOPIC/ACCOUNT/anchor`: messages to the anchor's phone;
 * - `TOPIC/ACCOUNT/anchor/PHONE`: a viewer's `nick` and `avatar`, kept by the broker while they are in the room;
 * - `TOPIC/ACCOUNT/news`: the anchor's `RoomNews`, kept while the anchor is in the room.
 */
export const topicOf = (group: string) => `live/${encodeURIComponent(group)}`

/** An account ends in the member's id. */
export const memberIdOf = (account: string) => Number(/\d*$/.exec(account)![0])
