import { ref } from 'vue'
import { usePage } from '@/shell/use-page'

/** Full rounds before the light stops. */
const ROUNDS = 3
/** Milliseconds for the first step; each takes a little longer than the last. */
const FIRST_STEP_TIME = 50

/** Moves a light around the prizes, slower and slower. */
export function useRound() {
  const { after, every } = usePage()
  const lit = ref(-1)

  return {
    lit,
    /** Calls `stopped` only while the page is in front. */
    runTo(index: number, count: number, stopped: () => void) {
      const steps = ROUNDS * count + index
      const time = 2 * FIRST_STEP_TIME * steps
      const start = performance.now()
      const stop = every(FIRST_STEP_TIME, () => {
        const progress = Math.min(1, (performance.now() - start) / time)
        // The light begins at twice the average speed and slows down to a stop.
        lit.value = Math.floor(steps * progress * (2 - progress)) % count
      })
      return after(time, () => {
        stop()
        lit.value = index
        stopped()
      })
    },
  }
}
