import { ref } from 'vue'
import { usePage } from '@/shell/use-page'

/** Whole rounds before the one in which the light stops. */
const ROUNDS = 3
/** Milliseconds for the first step; each takes a little longer than the last. */
const SPEED = 50

/** A light that runs around some places and slows down until it stops. */
export function useRound() {
  const { after, every } = usePage()
  const lit = ref(-1)

  return {
    lit,
    /** `stopped` runs with the page in front. */
    runTo(place: number, places: number, stopped: () => void) {
      const steps = ROUNDS * places + place
      const time = 2 * SPEED * steps
      const start = performance.now()
      const stop = every(SPEED, () => {
        const part = Math.min(1, (performance.now() - start) / time)
        lit.value = Math.floor(steps * part * (2 - part)) % places
      })
      return after(time, () => {
        stop()
        lit.value = place
        stopped()
      })
    },
  }
}
