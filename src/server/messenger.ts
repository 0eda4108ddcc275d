import type { LiveGoods } from './live'

/**
 * Who sends a kind of message. What is the `anchor`'s counts from nobody else; what a `viewer` sends goes to the anchor's
 * phone alone.
 */
type Sender = 'anybody' | 'viewer' | 'anchor'

interface Form<Content> {
  code: string
  sender: Sender
  /** Everything else travels as JSON text. */
  isText: boolean
  /** Never set. It only carries the type. */
  content?: Content
}
const text = (code: string, sender: Sender): Form<string> => ({ code, sender, isText: true })
const record = <Content>(code: string, sender: Sender): Form<Content> => ({ code, sender, isText: false })
/** The whole group receives these; `to` is the member id of the addressee, `fromID` the sender's. */
const toOne = record<{ to: number; fromID?: number; avatar?: string; name?: string }>

/** The messages in which the phones in a live tell each other what happens. */
export const MESSAGES = {
  /** What somebody writes. */
  TEXT: text('0', 'anybody'),
  REWARD: record<{ user: string; avatar: string; reward: string; icon: string; count: number }>('1', 'anybody'),
  /** A viewer has entered. */
  IN: text('3', 'anchor'),
  /** How many likes somebody has given. */
  LIKE: record<number>('6', 'viewer'),
  /** The product that the anchor shows on the screen, or the id of one that is removed from it. */
  EXPLAIN: record<LiveGoods>('18', 'anchor'),
  REMOVE_EXPLAIN: record<number>('19', 'anchor'),
  CLOSE_LIVE: text('24', 'anchor'),
  /** The anchor has entered, for the first time or again. The text tells this phone from the anchor's others. */
  ANCHOROPENLIVE: text('28', 'anchor'),
  USER_BUYS: text('34', 'viewer'),
  /** The goods of the live have changed. */
  ANCHOR_GOODSLIST: text('36', 'anchor'),

  // Co-hosting: a viewer is shown beside the anchor.
  ASK_LIANMAI: toOne('11', 'anybody'),
  ACCEPT_LIANMAI: toOne('12', 'anybody'),
  REFUSE_LIANMAI: toOne('13', 'anybody'),
  /** The member who was asked is already co-hosting. */
  BUSY_LIANMAI: toOne('17', 'anybody'),
  /** The anchor takes no requests. */
  ANCHOR_LIANMAI_NOT_OPEN: toOne('33', 'anchor'),
  /** Withdraw a request: the first is sent by the anchor, the second by a viewer. */
  ANCHOR_LIANMAI_NOT: toOne('25', 'anchor'),
  USER_LIANMAI_NOT: toOne('29', 'anybody'),
  /** The viewer's picture has arrived. */
  USER_LIANMAI_PUSH_SUCCESS: toOne('21', 'anybody'),
  /** Connecting has failed. */
  ERROR_LIANMAI: toOne('20', 'anybody'),
  /** From now on all viewers see the co-host beside the anchor. */
  ANCHOR_LIANMAI_PUSH_SUCCESS: toOne('22', 'anchor'),
  /** Ends co-hosting: the first is sent by the viewer, the second by the anchor. */
  CANCEL_LIANMAI: toOne('15', 'anybody'),
  ANCHOR_LIANMAI_CANCEL: toOne('23', 'anchor'),
}
export type MessageKind = keyof typeof MESSAGES
export type RoomMessages = { [Kind in MessageKind]: NonNullable<(typeof MESSAGES)[Kind]['content']> }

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
  description: MESSAGES[kind].code,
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
