import { type GroupMember, type GroupMessage, messengerApi } from '@/server/messenger'
import { get, Outdated, post, Refused, Unanswered } from '@/session/request'

interface Listener {
  /** The first answer is there. */
  joined: () => void
  message: (said: GroupMessage) => void
  members: (present: GroupMember[]) => void
  /** Whether the group can be reached. */
  network: (works: boolean) => void
  /** The mall says no from now on: the login has ended, or the group. */
  refused: () => void
}

/** The mall answers after 20 seconds at the latest: later than this, the network has fallen silent. */
const PATIENCE = 25_000

/**
 * Takes part in what a group says: nothing is lost or heard twice, whatever the network does. Only this file knows
 * through which service: here it is a question to the mall that waits until there is news.
 */
export function joinGroup(group: string, on: Listener) {
  let next: string | undefined
  let hasLeft = false
  let wasRefused = false
  let wasLost = false
  let question = new AbortController()
  const giveUp = () => question.abort()
  const pause = (ms: number) => new Promise(done => setTimeout(done, ms))

  async function listen() {
    while (!hasLeft) {
      question = new AbortController()
      const timer = setTimeout(giveUp, PATIENCE)
      const options = { background: true, until: question.signal }
      try {
        // After a break the mall answers at once, which shows that the network is back.
        const heard = await get(messengerApi.hear, { group, next, at_once: wasLost ? 1 : undefined }, options)
        if (hasLeft) return
        wasRefused = wasLost = false
        on.network(true)
        on.members(heard.members ?? [])
        if (next === undefined) on.joined()
        next = heard.next ?? next ?? ''
        heard.messages?.forEach(tellOne)
        // The same question again would be answered at once, too.
        if (!heard.next) await pause(1000)
      } catch (error) {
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

  /** One that can't be shown doesn't keep the others back. */
  function tellOne(message: GroupMessage) {
    try {
      on.message(message)
    } catch (error) {
      console.error(error)
    }
  }

  addEventListener('offline', giveUp)
  void listen()

  let lost: { random: number; text: string } | undefined
  return {
    /** A message without an answer may have arrived: sent again with its number, it counts once. */
    async say(description: string, data: string) {
      const text = description + data
      const random = lost?.text === text ? lost.random : Math.ceil(Math.random() * 2 ** 32)
      lost = undefined
      try {
        await post(messengerApi.say, { group, random, description, data }, { quiet: true })
      } catch (error) {
        if (error instanceof Unanswered) lost = { random, text }
        throw error
      }
    },
    leave() {
      hasLeft = true
      removeEventListener('offline', giveUp)
      giveUp()
    },
  }
}
