import type { Duplex } from 'node:stream'
import type { Aedes, Client } from 'aedes'
import { LiveStatus } from '../../src/server/live.ts'
import {
  type GroupMember,
  MESSAGES,
  type GroupMessage,
  memberIdOf,
  messageOf,
  type MessageKind,
  type RoomMessages,
  type RoomNews,
  topicOf,
} from '../../src/server/messenger.ts'
import { type Member, memberById, memberOf } from '../members.ts'
import { picture } from '../pictures.ts'
import { type Live, lives } from './lives.ts'
import { endStream } from './streams.ts'

/** Milliseconds after which somebody has left for good: the phone may only reload its page. */
const RETURN_TIME = 10_000
/** The longest message, in bytes. */
const MAX_LENGTH = 20_000

export const groupOf = ({ id }: Live) => `live-${id}`
export const accountOf = ({ id }: Pick<Member, 'id'>) => `m${id}`

const topicFor = (live: Live, who: Pick<Member, 'id'>) => `${topicOf(groupOf(live))}/${accountOf(who)}`

/** Who is in a room, by the topic that says so. */
const present = new Map<string, GroupMember>()
const presentIn = (live: Live) =>
  [...present].filter(([topic]) => topic.startsWith(`${topicOf(groupOf(live))}/`)).map(([, member]) => member)
const isIn = (live: Live, member: number) => presentIn(live).some(({ id }) => id === member)

/** Ends co-hosting. */
export function endMix(live: Live) {
  if (live.guest === undefined) return
  void endStream(live.id, live.guest)
  live.guest = undefined
}

type Speaker = Pick<Member, 'id' | 'nickname' | 'avatar'>

/** Made-up viewers of the demo's own lives: ids that no member has, and numbers that look drawn by lot. */
const crowdOf = ({ earlierViewers }: Live): Speaker[] =>
  Array.from({ length: Math.min(40, earlierViewers) }, (_, index) => ({
    id: 100_001 + index,
    nickname: `会员${1000 + ((index * 3571) % 9000)}`,
    avatar: picture('avatar-8.webp'),
  }))

let broker: Promise<Aedes> | undefined

/** Writes to a room in the name of somebody whom the demo mall plays. */
async function write(topic: string, payload: string, retain = false) {
  ;(await broker)?.publish({ cmd: 'publish', topic, payload, qos: 1, retain, dup: false }, () => {})
}
function say<Kind extends MessageKind>(live: Live, who: Speaker, kind: Kind, content: RoomMessages[Kind]) {
  void write(topicFor(live, who), JSON.stringify(messageOf(who.nickname, kind, content)))
}

/** Does what the phone of a played anchor would do. */
function playAnchor(live: Live, newcomer?: GroupMember) {
  const anchor = memberById(live.ownerId)
  if (newcomer) {
    say(live, anchor, 'IN', `${newcomer.nick}进入直播间！`)
    say(live, anchor, 'TEXT', `欢迎${newcomer.nick}，想看哪件告诉我`)
  }
  const viewers = presentIn(live).filter(({ id }) => id !== anchor.id)
  const news: RoomNews = { audience: viewers.length, viewers, likes: live.likes }
  void write(`${topicFor(live, anchor)}/news`, JSON.stringify(news), true)
}

/** Played anchors refuse to co-host, as does the crowd. */
function reply(live: Live, from: number, { description, data }: GroupMessage) {
  if (description !== MESSAGES.ASK_LIANMAI.code) return
  const request = JSON.parse(data) as RoomMessages['ASK_LIANMAI']
  const asked = crowdOf(live).find(({ id }) => id === Number(request.to))
  if (asked) say(live, asked, 'REFUSE_LIANMAI', { to: from })
  else if (live.isPlayed) say(live, memberById(live.ownerId), 'ANCHOR_LIANMAI_NOT_OPEN', request)
}

function readTopic(topic: string) {
  const live = lives().find(live => topic.startsWith(`${topicOf(groupOf(live))}/`))
  const [, , account = '', place, phone] = topic.split('/')
  /** What is written there shows that a phone is in the room; an empty text, that it has left. */
  const isPresence = Boolean(phone) || place === 'news'
  return { live, account, isPresence }
}

function noteExit(live: Live, topic: string, member: number) {
  present.delete(topic)
  setTimeout(() => {
    if (isIn(live, member)) return
    void endStream(live.id, member)
    if ([live.ownerId, live.guest].includes(member)) endMix(live)
  }, RETURN_TIME).unref()
}

/** An MQTT broker for the rooms of all lives. Loaded with the first room. */
async function start() {
  const { Aedes } = await import('aedes')
  const accounts = new WeakMap<Client, string>()
  const service = await Aedes.createBroker({
    authenticate(client, account, signature, done) {
      const member = memberOf(signature?.toString())
      const isOwn = member !== undefined && account === accountOf(member)
      if (isOwn) accounts.set(client, account)
      done(null, isOwn)
    },
    authorizePublish(client, packet, done) {
      const { topic, payload } = packet
      // One member's messages stay in order, but those of others may overtake them, and the broker drops what has been
      // overtaken by another one with the same `brokerId`.
      Object.assign(packet, { brokerId: topic })
      const { live, account } = readTopic(topic)
      const isAllowed = live && client && account === accounts.get(client) && payload.length <= MAX_LENGTH
      // The anchor has come, so the demo mall no longer plays them.
      if (isAllowed && memberIdOf(account) === live.ownerId) live.isPlayed = false
      done(isAllowed ? null : new Error('not allowed'))
    },
    authorizeSubscribe: (_, subscription, done) => done(null, readTopic(subscription.topic).live ? subscription : null),
  })
  service.on('publish', ({ topic, payload }, client) => {
    const { live, account, isPresence } = readTopic(topic)
    if (!live) return
    const id = memberIdOf(account)
    const text = payload.toString()
    let newcomer: GroupMember | undefined
    try {
      if (!isPresence) reply(live, id, JSON.parse(text) as GroupMessage)
      else if (!text) noteExit(live, topic, id)
      else {
        const member = { ...(JSON.parse(text) as GroupMember), id }
        if (!isIn(live, id)) newcomer = member
        present.set(topic, member)
      }
    } catch {
      // Nobody can read this message.
    }
    // Without a client, the demo mall itself has written.
    if (client && live.isPlayed) playAnchor(live, newcomer)
  })
  return service
}

export async function connectPhone(phone: Duplex) {
  if (!broker) {
    broker = start()
    for (const live of lives().filter(({ status }) => status === LiveStatus.running))
      for (const viewer of crowdOf(live)) {
        const { nickname: nick, avatar } = viewer
        void write(`${topicFor(live, viewer)}/anchor/1`, JSON.stringify({ nick, avatar }), true)
      }
  }
  ;(await broker).handle(phone)
}
