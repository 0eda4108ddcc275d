import { LiveStatus } from '../../src/server/live.ts'
import {
  MESSAGE_CODES,
  type GroupMember,
  type GroupMessage,
  type MessageKind,
  messengerApi,
  type RoomMessages,
} from '../../src/server/messenger.ts'
import { answer, perMember, refuse } from '../answer.ts'
import { type Member, memberById } from '../members.ts'
import { picture } from '../pictures.ts'
import { type Live, lives } from './lives.ts'
import { endStream } from './streams.ts'

/** Milliseconds after its last request until a phone counts as gone. */
const EXIT_DELAY = 10_000
/** Milliseconds until a request is answered without news. */
const LONGEST_WAIT = 20_000
/** Messages kept for phones that ask late. */
const MAX_MESSAGES = 200
/** The longest message, in characters. */
const MAX_LENGTH = 2000

/** Codes of the messages about co-hosting. */
const CO_HOST_CODES = Object.entries(MESSAGE_CODES).flatMap(([kind, code]) => (kind.includes('LIANMAI') ? [code] : []))

/** Made-up viewers of the demo's own lives: ids that no member has, and numbers that look drawn by lot. */
const crowdOf = perMember(({ earlierViewers }: Live) =>
  Array.from({ length: earlierViewers }, (_, index) => ({
    id: 100_001 + index,
    nickname: `会员${1000 + ((index * 3571) % 9000)}`,
    avatar: picture('avatar-8.webp'),
  })),
)

type Speaker = Pick<Member, 'id' | 'nickname'>

const chatOf = perMember((live: Live) => {
  const messages: GroupMessage[] = []
  const waiting = new Set<() => void>()
  /** Open requests by member: two phones, or a page reload, cause several. */
  const present = new Map<Member, Set<object>>()
  let messageCount = 0
  /** Entries and exits. */
  let moveCount = 0

  const wake = () => [...waiting].forEach(run => run())
  function countMove() {
    moveCount++
    wake()
  }

  return {
    has: (member: Member) => present.has(member),
    /** Where the chat stands: the last message's id and the number of entries and exits. */
    position: () => `${messageCount}-${moveCount}`,
    since: (position: string) => messages.filter(({ id }) => id > Number.parseInt(position)),

    /** Everybody who is here; undefined if nobody has entered or left since a position. */
    membersSince(position?: string): GroupMember[] | undefined {
      if (position?.endsWith(`-${moveCount}`)) return undefined
      const played = live.isPlayed ? [memberById(live.ownerId)] : []
      return [...played, ...present.keys(), ...crowdOf(live)].map(({ id, nickname, avatar }) => ({
        id,
        nick: nickname,
        avatar,
      }))
    },

    say({ id: user_id, nickname: nick }: Speaker, description: string, data: string, random = 0) {
      if (random && messages.some(message => message.random === random && message.user_id === user_id)) return
      messages.push({ id: ++messageCount, random, user_id, nick, description, data })
      if (messages.length > MAX_MESSAGES) messages.shift()
      wake()
    },

    /** Marks a member as present. The returned function starts the countdown to their exit. */
    arrive(member: Member) {
      const request = {}
      const requests = present.get(member) ?? new Set()
      requests.add(request)
      if (!present.has(member)) {
        present.set(member, requests)
        countMove()
      }
      const leave = () => {
        requests.delete(request)
        if (requests.size || !present.delete(member)) return
        void endStream(live.id, member.id)
        if ([live.ownerId, live.guest].includes(member.id)) endMix(live)
        countMove()
      }
      return () => void setTimeout(leave, EXIT_DELAY).unref()
    },

    /** Waits for a message, an entry or an exit, or until the phone has gone. */
    news: (gone: AbortSignal) =>
      new Promise<void>(done => {
        const end = () => {
          clearTimeout(timer)
          waiting.delete(end)
          done()
        }
        const timer = setTimeout(end, LONGEST_WAIT).unref()
        waiting.add(end)
        gone.addEventListener('abort', end)
      }),
  }
})

export const isIn = (live: Live, member: Member) => chatOf(live).has(member)

/** Ends co-hosting. */
export function endMix(live: Live) {
  const guest = live.guest
  if (guest === undefined) return
  live.guest = undefined
  void endStream(live.id, guest)
  sendMessage(live, 'ANCHOR_LIANMAI_CANCEL', { to: guest })
}

/** The addressee of a message about co-hosting. */
function addresseeOf(data: string): number | undefined {
  try {
    return Number((JSON.parse(data) as { to: number }).to)
  } catch {
    return undefined
  }
}

/** Sends a message to a room, in the anchor's name unless `from` is given. */
export const sendMessage = <Kind extends MessageKind>(
  live: Live,
  kind: Kind,
  content: RoomMessages[Kind],
  from: Speaker = memberById(live.ownerId),
) => chatOf(live).say(from, MESSAGE_CODES[kind], typeof content === 'string' ? content : JSON.stringify(content))

const liveOf = (group: string) => lives().find(({ id }) => `live-${id}` === group) ?? refuse('聊天室不存在')

answer(messengerApi.messages, async ({ group, next, at_once }, { member, gone }) => {
  const live = liveOf(group)
  const chat = chatOf(live)
  // The anchor's other phone receives this, too, and stops its camera.
  if (live.ownerId === member.id && !next) {
    live.isPlayed = false
    sendMessage(live, 'ANCHOROPENLIVE', '')
  }
  const depart = chat.arrive(member)
  // New arrivals get no earlier messages.
  const from = next ?? chat.position()
  if (next === chat.position() && !at_once && !gone.aborted) await chat.news(gone)
  depart()
  return { next: chat.position(), messages: chat.since(from), members: chat.membersSince(next) }
})

answer(messengerApi.send, ({ group, random, description, data }, { member }) => {
  const live = liveOf(group)
  if (live.status !== LiveStatus.running) refuse('直播已结束')
  if (String(data).length > MAX_LENGTH) refuse('内容太长')
  // All other messages are sent by the mall itself.
  if (String(description) !== MESSAGE_CODES.TEXT) {
    const to = CO_HOST_CODES.includes(String(description)) ? addresseeOf(String(data)) : undefined
    if (to === undefined || ![to, member.id].includes(live.ownerId)) refuse('不能发送这类消息')
  }
  chatOf(live).say(member, String(description), String(data), Number(random))
  if (description !== MESSAGE_CODES.ASK_LIANMAI) return null
  const asked = crowdOf(live).find(({ id }) => id === addresseeOf(String(data)))
  if (asked) sendMessage(live, 'REFUSE_LIANMAI', { to: member.id }, asked)
  // Demo anchors decline: the request is sent back.
  if (live.isPlayed) chatOf(live).say(memberById(live.ownerId), MESSAGE_CODES.ANCHOR_LIANMAI_NOT_OPEN, data)
  return null
})
