import { ref } from 'vue'
import { usePage } from '@/shell/use-page'

/** Full rounds before the light stops. */
const ROUNDS = 3
/** Milliseconds for the first step; each takes a little longer than the last. */
const SPEED = 50

/** Moves a light around the prizes, slower and slower. */
export function useRound() {
  const { after, every } = usePage()
  const lit = ref(-1)

  return {
    lit,
    /** Calls `stopped` only while the page is in front. */
    runTo(place: number, places: number, stopped: () => void) {
      const steps = ROUNDS * places + place
      const time = 2 * SPEED * steps
      const start = performance.now()
      const stop = every(SPEED, () => {
        const elapsed = Math.min(1, (performance.now() - start) / time)
        // The light begins at twice the average speed and slows down to a stop.
        lit.value = Math.floor(steps * elapsed * (2 - elapsed)) % places
      })
      return after(time, () => {
        stop()
        lit.value = place
        stopped()
      })
    },
  }
}
