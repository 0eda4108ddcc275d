import { connect } from 'mqtt'
import type { RoomUser } from '@/server/live'
import { type GroupMember, type GroupMessage, memberIdOf, messageOf, type RoomNews, topicOf } from '@/server/messenger'
import { apiRoot } from '@/settings'

interface Listener {
  /** Runs a moment after the first connection. */
  joined: () => void
  message: (message: GroupMessage, from: number) => void
  /** Undefined once the anchor has left. */
  news: (news?: RoomNews) => void
  /** On the anchor's phone: everybody who is in the room. */
  viewers: (viewers: GroupMember[]) => void
  connected: () => void
  /** `isRefused`: the network works, but there is no service, or it refuses the account. */
  lost: (isRefused: boolean) => void
}

const service = new URL(import.meta.env.MALL_MESSENGER || `${apiRoot}messenger`, location.href).href

/** Milliseconds in which the anchor's phone hears of the viewers who are there already. */
const LIST_TIME = 1000
/** Milliseconds after which somebody counts as gone: the phone may only reload its page. */
const RETURN_TIME = 10_000
/** Milliseconds in which messages gather, so that the page isn't drawn for each one. */
const GATHERING_TIME = 100

/**
 * Joins a live's group at the messaging service. `me` is read again for each login. Messages wait for a phone without a
 * network: those of others at the service, its own on the phone.
 */
export function joinGroup(group: string, me: () => RoomUser, anchorId: number, on: Listener) {
  const { account } = me()
  const ownId = memberIdOf(account)
  const isAnchor = ownId === anchorId
  const topic = topicOf(group)
  const ownTopic = `${topic}/${account}`
  // A member may have two phones.
  const phone = `${account}-${Math.random()}`
  /** What the service keeps while this phone is in the room. */
  const own = { topic: isAnchor ? `${ownTopic}/news` : `${ownTopic}/anchor/${phone}`, qos: 1, retain: true } as const
  let kept = isAnchor ? '' : JSON.stringify({ nick: me().nickname, avatar: me().avatar_url })
  const keep = () => kept && client.publish(own.topic, kept, own)

  const client = connect(service.replace(/^http/, 'ws'), {
    protocolVersion: 4,
    clientId: phone,
    clean: false,
    username: account,
    password: me().usersig,
    keepalive: 15,
    timerVariant: 'native',
    reconnectOnConnackError: true,
    // After a fault of the service, not all phones come back at the same moment.
    reconnectPeriod: 2000 + Math.random() * 3000,
    will: { ...own, payload: '' },
  })
  client.on('reconnect', () => (client.options.password = me().usersig))

  /** By topic: somebody with two phones is there twice. */
  const phones = new Map<string, GroupMember>()
  const showViewers = () => on.viewers([...new Map([...phones.values()].map(one => [one.id, one])).values()])
  function noteViewer(phone: string, id: number, text: string) {
    const former = phones.get(phone)
    if (text) phones.set(phone, { id, ...(JSON.parse(text) as Omit<GroupMember, 'id'>) })
    // Another record means that the phone is back.
    else setTimeout(() => phones.get(phone) === former && phones.delete(phone) && showViewers(), RETURN_TIME)
    showViewers()
  }

  let leaving: ReturnType<typeof setTimeout>
  function noteNews(text: string) {
    clearTimeout(leaving)
    if (text) on.news(JSON.parse(text) as RoomNews)
    // Only the anchor's other phone has left.
    else if (isAnchor) keep()
    else leaving = setTimeout(on.news, RETURN_TIME)
  }

  /** Messages arrive again when their answer was lost. */
  const received = new Set<number>()
  function read(address: string, text: string) {
    if (client.disconnecting) return
    const [account = '', place, phone] = address.slice(topic.length + 1).split('/')
    const from = memberIdOf(account)
    if (phone) return noteViewer(address, from, text)
    if (place === 'news') return from === anchorId ? noteNews(text) : undefined
    const message = JSON.parse(text) as GroupMessage
    if (received.has(message.random)) return
    received.add(message.random)
    on.message(message, from)
  }
  const gathered: Parameters<typeof read>[] = []
  client.on('message', (address, payload) => {
    if (gathered.push([address, payload.toString()]) > 1) return
    setTimeout(() => {
      for (const news of gathered.splice(0))
        try {
          read(...news)
        } catch (error) {
          // An unreadable message doesn't hold up the others.
          console.error(error)
        }
    }, GATHERING_TIME)
  })

  const topics = [`${topic}/+`, `${topic}/+/news`, ...(isAnchor ? [`${topic}/+/anchor/#`] : [])]
  client.subscribe(topics, { qos: 1 }, error => error || setTimeout(on.joined, LIST_TIME))
  /** Until the first connection, too: without a service, that never comes. */
  let isRefused = true
  client.on('connect', () => {
    isRefused = false
    on.connected()
    keep()
  })
  // Only refusals have a code.
  client.on('error', error => (isRefused ||= 'code' in error))
  client.on('close', () => client.disconnecting || on.lost(isRefused && navigator.onLine))

  return {
    /** On the anchor's phone: tells all others, also those who come later. */
    tellNews(news: RoomNews) {
      kept = JSON.stringify(news)
      keep()
    },
    /**
     * `code` tells the kind of the message. Resolves once it is sent, which may be after a break of the network. `to`: only
     * the anchor's phone receives it.
     */
    tell: (code: string, data: string, to?: 'anchor') =>
      client.publishAsync(
        to ? `${ownTopic}/${to}` : ownTopic,
        JSON.stringify(messageOf({ id: ownId, nickname: me().nickname }, code, data)),
        { qos: 1 },
      ),
    leave() {
      clearTimeout(leaving)
      client.unsubscribe(topics)
      client.publish(own.topic, '', own)
      client.end()
    },
  }
}

export type Group = ReturnType<typeof joinGroup>
