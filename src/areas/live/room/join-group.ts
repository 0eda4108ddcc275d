import { type GroupMember, type GroupMessage, messengerApi } from '@/server/messenger'
import { get, Outdated, post, Refused, Unanswered } from '@/session/request'

interface Listener {
  /** Runs after the first answer. */
  joined: () => void
  message: (message: GroupMessage) => void
  members: (members: GroupMember[]) => void
  network: (works: boolean) => void
  /** The mall refuses from now on: the login or the group has ended. */
  refused: () => void
}

/** Milliseconds after which the connection counts as lost. The mall answers within 20 seconds. */
const TIMEOUT = 25_000

/** Milliseconds in which a busy room's messages gather, so that not each one costs a request. */
const COLLECTING_TIME = 300

const MAX_RANDOM = 2 ** 32

/**
 * Joins a chat group by long polling: each request waits at the mall until there is news. No message is lost or
 * delivered twice.
 */
export function joinGroup(group: string, on: Listener) {
  /** Where the next answer begins, in the mall's own notation. Undefined before the first one. */
  let next: string | undefined
  let hasLeft = false
  let wasRefused = false
  let wasLost = false
  let request = new AbortController()
  const abort = () => request.abort()
  const pause = (ms: number) => new Promise(done => setTimeout(done, ms))

  async function listen() {
    while (!hasLeft) {
      request = new AbortController()
      const timer = setTimeout(abort, TIMEOUT)
      const options = { background: true, until: request.signal }
      try {
        // After a break the mall is asked to answer at once, to see whether the network is back.
        const news = await get(messengerApi.messages, { group, next, at_once: wasLost ? 1 : undefined }, options)
        if (hasLeft) return
        wasRefused = wasLost = false
        on.network(true)
        // The list contains at least this member: an empty one means that nothing has changed.
        if (news.members?.length) on.members(news.members)
        if (next === undefined) on.joined()
        next = news.next ?? next ?? ''
        news.messages?.forEach(deliver)
        // Without `next` the mall answers at once: don't ask in a tight loop.
        if (!news.next) await pause(1000)
        else if (news.messages?.length) await pause(COLLECTING_TIME)
      } catch (error) {
        // `Outdated` means that the login has changed.
        if (hasLeft || error instanceof Outdated) return
        const isRefused = error instanceof Refused
        if (!isRefused) on.network(false)
        else if (!wasRefused) on.refused()
        wasRefused = isRefused
        wasLost = !isRefused
        await pause(isRefused ? 5000 : 1000)
      } finally {
        clearTimeout(timer)
      }
    }
  }

  /** An unreadable message doesn't hold up the others. */
  function deliver(message: GroupMessage) {
    try {
      on.message(message)
    } catch (error) {
      console.error(error)
    }
  }

  addEventListener('offline', abort)
  void listen()

  let unanswered: { random: number; text: string } | undefined
  return {
    /**
     * `code` tells the kind of the message. After a lost answer the same text is sent with the same `random`, so it is
     * shown only once.
     */
    async send(code: string, data: string) {
      const text = code + data
      const random = unanswered?.text === text ? unanswered.random : Math.ceil(Math.random() * MAX_RANDOM)
      unanswered = undefined
      try {
        await post(messengerApi.send, { group, random, description: code, data }, { quiet: true })
      } catch (error) {
        if (error instanceof Unanswered) unanswered = { random, text }
        throw error
      }
    },
    leave() {
      hasLeft = true
      removeEventListener('offline', abort)
      abort()
    },
  }
}
