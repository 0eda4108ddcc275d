import {
  CODES,
  type GroupMember,
  type GroupMessage,
  type Kind,
  messenger,
  type RoomTalk,
} from '../../src/server/messenger.ts'
import { answer, perMember, refuse } from '../answer.ts'
import { type Member, memberById } from '../members.ts'
import { type Live, lives } from './lives.ts'
import { endStream } from './streams.ts'

/** Who doesn't ask again within this time has left. */
const AWAY = 3000
const PATIENCE = 20_000

/** What members may say themselves. The rest follows from what they do. */
const SPOKEN: string[] = [CODES.TEXT]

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
      return [...played, ...present.keys()].map(({ id, nickname, avatar }) => ({ id, nick: nickname, avatar }))
    },

    say({ id: from, nickname: nick }: Member, description: string, data: string, random = 0) {
      if (random && messages.some(one => one.random === random && one.from === from)) return
      messages.push({ id: ++told, random, from, nick, description, data })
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

/** Lets everybody in a room know what somebody has done there, the anchor unless told otherwise. */
export const tell = <K extends Kind>(live: Live, kind: K, said: RoomTalk[K], from = memberById(live.by)) =>
  talkOf(live).say(from, CODES[kind], typeof said === 'string' ? said : JSON.stringify(said))

const liveOf = (group: string) => lives().find(({ id }) => `live-${id}` === group) ?? refuse('聊天室不存在')

answer(messenger.hear, async ({ group, next }, { member, gone }) => {
  const live = liveOf(group)
  const talk = talkOf(live)
  if (live.by === member.id && !talk.has(member)) {
    live.isPlayed = false
    tell(live, 'ANCHOROPENLIVE', '')
  }
  const depart = talk.arrive(member)
  // Who has only just come hears what is said from now on.
  const from = next ?? talk.place()
  if (next === talk.place() && !gone.aborted) await talk.news(gone)
  depart()
  return { next: talk.place(), messages: talk.since(from), members: talk.members() }
})

answer(messenger.say, ({ group, random, description, data }, { member }) => {
  const live = liveOf(group)
  if (live.status !== 2) refuse('直播已结束')
  if (!SPOKEN.includes(String(description))) refuse('不能发送这类消息')
  if (String(data).length > 2000) refuse('内容太长')
  talkOf(live).say(member, String(description), String(data), Number(random))
  return null
})
