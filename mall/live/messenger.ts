import {
  CODES,
  type GroupMember,
  type GroupMessage,
  type Kind,
  messengerApi,
  type RoomTalk,
} from '../../src/server/messenger.ts'
import { answer, perMember, refuse } from '../answer.ts'
import { type Member, memberById } from '../members.ts'
import { picture } from '../pictures.ts'
import { type Live, lives } from './lives.ts'
import { endStream } from './streams.ts'

/** Who doesn't ask again within this time has left. */
const AWAY = 3000
const PATIENCE = 20_000

/** What the anchor and a viewer say to each other to be seen together. */
const BETWEEN_TWO = Object.entries(CODES).flatMap(([kind, code]) => (kind.includes('LIANMAI') ? [code] : []))

/** Who watches the mall's own lives, and wants nothing else. */
const crowdOf = perMember(({ before }: Live) =>
  Array.from({ length: before }, (_, at) => ({
    id: 100_001 + at,
    nickname: `会员${1000 + ((at * 3571) % 9000)}`,
    avatar: picture('avatar-8.webp'),
  })),
)

type Speaker = Pick<Member, 'id' | 'nickname'>

const talkOf = perMember((live: Live) => {
  const messages: GroupMessage[] = []
  const waiting = new Set<() => void>()
  /** Everybody's open questions: on two phones, or just after a reload, there are two. */
  const present = new Map<Member, Set<object>>()
  let told = 0
  /** Grows with each coming and going. */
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

    /** They are there until some time after the returned function was called. */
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

export const isIn = (live: Live, member: Member) => talkOf(live).has(member)

/** Nobody is seen beside the anchor any more. */
export function endMix(live: Live) {
  const to = live.guest
  if (to === undefined) return
  live.guest = undefined
  void endStream(live.id, to)
  tell(live, 'ANCHOR_LIANMAI_CANCEL', { to })
}

function readTo(data: string): number | undefined {
  try {
    return Number((JSON.parse(data) as { to: number }).to)
  } catch {
    return undefined
  }
}

/** Lets everybody in a room know what somebody has done there, the anchor unless told otherwise. */
export const tell = <K extends Kind>(live: Live, kind: K, said: RoomTalk[K], from: Speaker = memberById(live.by)) =>
  talkOf(live).say(from, CODES[kind], typeof said === 'string' ? said : JSON.stringify(said))

const liveOf = (group: string) => lives().find(({ id }) => `live-${id}` === group) ?? refuse('聊天室不存在')

answer(messengerApi.hear, async ({ group, next, at_once }, { member, gone }) => {
  const live = liveOf(group)
  const talk = talkOf(live)
  // Their other phone hears it, too, and leaves the camera to this one.
  if (live.by === member.id && !next) {
    live.isPlayed = false
    tell(live, 'ANCHOROPENLIVE', '')
  }
  const depart = talk.arrive(member)
  // Who has only just come hears what is said from now on.
  const from = next ?? talk.place()
  if (next === talk.place() && !at_once && !gone.aborted) await talk.news(gone)
  depart()
  return { next: talk.place(), messages: talk.since(from), members: talk.members() }
})

answer(messengerApi.say, ({ group, random, description, data }, { member }) => {
  const live = liveOf(group)
  if (live.status !== 2) refuse('直播已结束')
  if (String(data).length > 2000) refuse('内容太长')
  // The rest follows from what members do.
  if (String(description) !== CODES.TEXT) {
    const to = BETWEEN_TWO.includes(String(description)) ? readTo(String(data)) : undefined
    if (to === undefined || ![to, member.id].includes(live.by)) refuse('不能发送这类消息')
  }
  talkOf(live).say(member, String(description), String(data), Number(random))
  if (description !== CODES.ASK_LIANMAI) return null
  const asked = crowdOf(live).find(({ id }) => id === readTo(String(data)))
  if (asked) tell(live, 'REFUSE_LIANMAI', { to: member.id }, asked)
  // The question itself comes back.
  if (live.isPlayed) talkOf(live).say(memberById(live.by), CODES.ANCHOR_LIANMAI_NOT_OPEN, data)
  return null
})
