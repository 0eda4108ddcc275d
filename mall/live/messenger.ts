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
const AWAY = 3000
const PATIENCE = 20_000

/** Codes of the messages about co-hosting. */
const CO_HOST_CODES = Object.entries(MESSAGE_CODES).flatMap(([kind, code]) => (kind.includes('LIANMAI') ? [code] : []))

/** Made-up viewers of the demo's own lives. */
const crowdOf = perMember(({ before }: Live) =>
  Array.from({ length: before }, (_, at) => ({
    id: 100_001 + at,
    nickname: `会员${1000 + ((at * 3571) % 9000)}`,
    avatar: picture('avatar-8.webp'),
  })),
)

type Speaker = Pick<Member, 'id' | 'nickname'>

const chatOf = perMember((live: Live) => {
  const messages: GroupMessage[] = []
  const waiting = new Set<() => void>()
  /** Open requests by member: two phones, or a page reload, cause several. */
  const present = new Map<Member, Set<object>>()
  let told = 0
  /** Counts entries and exits. */
  let moves = 0

  const wake = () => [...waiting].forEach(run => run())
  function move() {
    moves++
    wake()
  }

  return {
    has: (member: Member) => present.has(member),
    place: () => `${told}-${moves}`,
    since: (place: string) => messages.filter(({ id }) => id > Number.parseInt(place)),

    members(): GroupMember[] {
      const played = live.isPlayed ? [memberById(live.by)] : []
      return [...played, ...present.keys(), ...crowdOf(live)].map(({ id, nickname, avatar }) => ({
        id,
        nick: nickname,
        avatar,
      }))
    },

    say({ id: user_id, nickname: nick }: Speaker, description: string, data: string, random = 0) {
      if (random && messages.some(one => one.random === random && one.user_id === user_id)) return
      messages.push({ id: ++told, random, user_id, nick, description, data })
      if (messages.length > 200) messages.shift()
      wake()
    },

    /** Marks a member as present. The returned function starts the countdown to their exit. */
    arrive(member: Member) {
      const question = {}
      const questions = present.get(member) ?? new Set()
      questions.add(question)
      if (!present.has(member)) {
        present.set(member, questions)
        move()
      }
      const leave = () => {
        questions.delete(question)
        if (questions.size || !present.delete(member)) return
        void endStream(live.id, member.id)
        if ([live.by, live.guest].includes(member.id)) endMix(live)
        move()
      }
      return () => void setTimeout(leave, AWAY).unref()
    },

    news: (gone: AbortSignal) =>
      new Promise<void>(done => {
        const end = () => {
          clearTimeout(timer)
          waiting.delete(end)
          done()
        }
        const timer = setTimeout(end, PATIENCE).unref()
        waiting.add(end)
        gone.addEventListener('abort', end)
      }),
  }
})

export const isIn = (live: Live, member: Member) => chatOf(live).has(member)

/** Ends co-hosting. */
export function endMix(live: Live) {
  const to = live.guest
  if (to === undefined) return
  live.guest = undefined
  void endStream(live.id, to)
  sendMessage(live, 'ANCHOR_LIANMAI_CANCEL', { to })
}

function readTo(data: string): number | undefined {
  try {
    return Number((JSON.parse(data) as { to: number }).to)
  } catch {
    return undefined
  }
}

/** Sends a message to a room, in the anchor's name unless `from` is given. */
export const sendMessage = <K extends MessageKind>(
  live: Live,
  kind: K,
  said: RoomMessages[K],
  from: Speaker = memberById(live.by),
) => chatOf(live).say(from, MESSAGE_CODES[kind], typeof said === 'string' ? said : JSON.stringify(said))

const liveOf = (group: string) => lives().find(({ id }) => `live-${id}` === group) ?? refuse('聊天室不存在')

answer(messengerApi.messages, async ({ group, next, at_once }, { member, gone }) => {
  const live = liveOf(group)
  const chat = chatOf(live)
  // The anchor's other phone receives this, too, and stops its camera.
  if (live.by === member.id && !next) {
    live.isPlayed = false
    sendMessage(live, 'ANCHOROPENLIVE', '')
  }
  const depart = chat.arrive(member)
  // New arrivals get no earlier messages.
  const from = next ?? chat.place()
  if (next === chat.place() && !at_once && !gone.aborted) await chat.news(gone)
  depart()
  return { next: chat.place(), messages: chat.since(from), members: chat.members() }
})

answer(messengerApi.send, ({ group, random, description, data }, { member }) => {
  const live = liveOf(group)
  if (live.status !== LiveStatus.running) refuse('直播已结束')
  if (String(data).length > 2000) refuse('内容太长')
  // All other messages are sent by the mall itself.
  if (String(description) !== MESSAGE_CODES.TEXT) {
    const to = CO_HOST_CODES.includes(String(description)) ? readTo(String(data)) : undefined
    if (to === undefined || ![to, member.id].includes(live.by)) refuse('不能发送这类消息')
  }
  chatOf(live).say(member, String(description), String(data), Number(random))
  if (description !== MESSAGE_CODES.ASK_LIANMAI) return null
  const asked = crowdOf(live).find(({ id }) => id === readTo(String(data)))
  if (asked) sendMessage(live, 'REFUSE_LIANMAI', { to: member.id }, asked)
  // Demo anchors decline: the request is sent back.
  if (live.isPlayed) chatOf(live).say(memberById(live.by), MESSAGE_CODES.ANCHOR_LIANMAI_NOT_OPEN, data)
  return null
})
