import { connect } from 'mqtt'
import type { RoomUser } from '@/server/live'
import { type GroupMember, type GroupMessage, memberIdOf, type RoomNews, topicOf } from '@/server/messenger'
import { apiRoot } from '@/settings'

interface Listener {
  /** Runs once, a moment after the first connection. */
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

const SERVICE = new URL(import.meta.env.MALL_MESSENGER || `${apiRoot}messenger`, location.href).href

/** Milliseconds in which the anchor's phone hears of the viewers who are there already. */
const LIST_TIME = 1000
/** Milliseconds after which somebody counts as gone: the phone may only reload its page. */
const RETURN_TIME = 10_000
/** Milliseconds between attempts to connect. After a fault of the service, not all phones come back at the same moment. */
const PAUSE = 2000 + Math.random() * 3000
/** Milliseconds in which messages gather, so that the page isn't drawn for each one. */
const GATHERING_TIME = 100

/**
 * Joins a live's group at the messaging service; see `topicOf` for who writes where. `me` is read again for each login.
 * Messages wait for a phone without a network: those of others at the service, its own on the phone.
 */
export function joinGroup(group: string, me: () => RoomUser, anchorId: number, on: Listener) {
  const { account, usersig, nickname, avatar_url } = me()
  const isAnchor = memberIdOf(account) === anchorId
  const topic = topicOf(group)
  const ownTopic = `${topic}/${account}`

  /** Shows that this phone is in the room. The service keeps it until the phone leaves or is lost. */
  const presence = {
    // A member may have two phones.
    topic: isAnchor ? `${ownTopic}/news` : `${ownTopic}/anchor/${Math.random()}`,
    text: isAnchor ? '' : JSON.stringify({ nick: nickname, avatar: avatar_url }),
    options: { qos: 1, retain: true } as const,
  }
  function showPresence() {
    // The anchor's begins with the first news.
    if (presence.text) client.publish(presence.topic, presence.text, presence.options)
  }

  const client = connect(SERVICE.replace(/^http/, 'ws'), {
    protocolVersion: 4,
    // Known to this phone only: another one with the same id would take its place.
    clientId: `${account}-${Math.random()}`,
    clean: false,
    resubscribe: false,
    username: account,
    password: usersig,
    keepalive: 15,
    timerVariant: 'native',
    reconnectOnConnackError: true,
    reconnectPeriod: PAUSE,
    will: { topic: presence.topic, payload: '', ...presence.options },
  })

  const topics = [`${topic}/+`, `${topic}/+/news`, ...(isAnchor ? [`${topic}/+/anchor/#`] : [])]
  /** The service knows the topics. Told again, it would send the anchor's phone all viewers once more. */
  let hasTopics = false
  let joining: ReturnType<typeof setTimeout> | undefined
  /** Stays true without a service: then there is never a connection. */
  let isRefused = true
  client.on('connect', ({ sessionPresent }) => {
    isRefused = false
    client.options.reconnectPeriod = PAUSE
    on.connected()
    hasTopics &&= sessionPresent
    if (!hasTopics)
      client.subscribe(topics, { qos: 1 }, error => {
        hasTopics = !error
        if (hasTopics) joining ??= setTimeout(on.joined, LIST_TIME)
      })
    showPresence()
  })
  // Only refusals have a code.
  client.on('error', error => (isRefused ||= 'code' in error))
  client.on('close', () => client.disconnecting || on.lost(isRefused && navigator.onLine))
  client.on('reconnect', () => {
    client.options.password = me().usersig
    // Where there is no service, phones ask less and less often.
    if (isRefused && navigator.onLine)
      client.options.reconnectPeriod = Math.min(60_000, 2 * client.options.reconnectPeriod!)
  })

  const gathered: [topic: string, text: string][] = []
  client.on('message', (from, payload) => {
    if (gathered.push([from, payload.toString()]) === 1) setTimeout(readGathered, GATHERING_TIME)
  })
  function readGathered() {
    for (const one of gathered.splice(0))
      try {
        if (!client.disconnecting) read(...one)
      } catch (error) {
        // An unreadable message doesn't hold up the others.
        console.error(error)
      }
  }
  function read(from: string, text: string) {
    const [account = '', place, phone] = from.slice(topic.length + 1).split('/')
    const id = memberIdOf(account)
    if (phone) readViewer(from, id, text)
    else if (place !== 'news') readMessage(id, text)
    else if (id === anchorId) readNews(text)
  }

  const received = new Set<number>()
  function readMessage(from: number, text: string) {
    const message = JSON.parse(text) as GroupMessage
    // The service sends a message again when it has lost the answer.
    if (received.has(message.random)) return
    received.add(message.random)
    on.message(message, from)
  }

  let leaving: ReturnType<typeof setTimeout>
  function readNews(text: string) {
    clearTimeout(leaving)
    if (text) on.news(JSON.parse(text) as RoomNews)
    // Only the anchor's other phone has left.
    else if (isAnchor) showPresence()
    else leaving = setTimeout(on.news, RETURN_TIME)
  }

  /** The viewers' phones, by topic. */
  const phones = new Map<string, GroupMember>()
  function readViewer(phone: string, id: number, text: string) {
    const former = phones.get(phone)
    if (text) {
      phones.set(phone, { ...(JSON.parse(text) as GroupMember), id })
      return showViewers()
    }
    setTimeout(() => {
      // Another record means that the phone is back.
      if (phones.get(phone) === former && phones.delete(phone)) showViewers()
    }, RETURN_TIME)
  }
  let listing: ReturnType<typeof setTimeout>
  /** Once for all who come or leave together: with thousands, the anchor's phone would stand still. */
  function showViewers() {
    clearTimeout(listing)
    // A member with two phones is listed once.
    listing = setTimeout(() => on.viewers([...new Map([...phones.values()].map(one => [one.id, one])).values()]))
  }

  function leave() {
    removeEventListener('pagehide', onPageHide)
    clearTimeout(leaving)
    client.unsubscribe(topics)
    client.publish(presence.topic, '', presence.options)
    // Without a connection, it would wait for one for ever.
    client.end(!client.connected)
  }
  // For a tab that closes without a word, the service keeps all messages.
  const onPageHide = ({ persisted }: PageTransitionEvent) => persisted || leave()
  addEventListener('pagehide', onPageHide)

  return {
    /** On the anchor's phone: tells all others, also those who come later. */
    tellNews(news: RoomNews) {
      presence.text = JSON.stringify(news)
      showPresence()
    },
    /**
     * Resolves once the message is sent, which may be after a break of the network. An anchor's phone that comes back asks
     * the mall for likes and sales, so those don't wait for it: they would count twice.
     */
    tell: (message: GroupMessage, to: 'all' | 'anchor') =>
      client.publishAsync(to === 'all' ? ownTopic : `${ownTopic}/anchor`, JSON.stringify(message), {
        qos: to === 'all' ? 1 : 0,
      }),
    leave,
  }
}

export type Group = ReturnType<typeof joinGroup>
