import { watch } from 'vue'
import type { Room } from './use-room'

/** So many viewers are listed on other phones. */
const MOST_VIEWERS = 50
/** So many arrivals are announced at once. */
const MOST_ARRIVALS = 3

/**
 * On the anchor's phone: tells all others who comes, who is there, and how many likes the live has. The returned function
 * starts that, once the room knows who was there before.
 */
export function useRoomNews(room: Room) {
  /** Ids of the viewers whom the others know of. */
  let known: Set<number> | undefined
  const noteViewers = () => (known = new Set(room.viewers.map(({ id }) => id)))

  let isDue = false
  function tellSoon() {
    if (isDue || !known) return
    isDue = true
    // In a large room it takes longer to tell all, so they hear less often.
    setTimeout(tell, 1000 + 2 * room.viewers.length)
  }
  function tell() {
    isDue = false
    const { viewers, likes } = room
    room.tellNews({ audience: viewers.length, viewers: viewers.slice(0, MOST_VIEWERS), likes })
    const newcomers = viewers.filter(({ id }) => !known!.has(id))
    for (const { nick } of newcomers.slice(-MOST_ARRIVALS)) void room.tell('IN', `${nick}进入直播间！`)
    noteViewers()
  }
  watch(() => [room.viewers, room.likes], tellSoon)

  return () => {
    noteViewers()
    tell()
  }
}
