import { computed, ref } from 'vue'

/** Letting go refreshes once the circle has come down this far. All distances are in pixels. */
const ENOUGH = 60
/** The circle comes down no further. */
const LOWEST = 90
/** The direction of a gesture is judged after this distance. */
const SLACK = 10

/** Pull to refresh. Vant's control would be ten times as large and cost each page a layout as it opens. */
export function usePullDown(scroller: () => HTMLElement, refresh: () => Promise<unknown>) {
  const distance = ref(0)
  const busy = ref(false)
  // A copy: some phones reuse one `Touch` object for the whole gesture.
  let start: { x: number; y: number } | undefined

  const touchstart = ({ touches, target }: TouchEvent) => {
    // Not on a sheet over the page.
    const isOnPage = touches.length === 1 && !(target as Element).closest('.van-popup, .van-overlay')
    const { clientX: x, clientY: y } = touches[0]!
    start = isOnPage && !busy.value && scroller().scrollTop <= 0 ? { x, y } : undefined
  }
  const touchmove = ({ touches: [finger] }: TouchEvent) => {
    if (!start || !finger) return
    const down = finger.clientY - start.y
    const sideways = Math.abs(finger.clientX - start.x)
    if (!distance.value && Math.max(sideways, Math.abs(down)) < SLACK) return
    // A gesture that begins sideways or upwards doesn't pull the page.
    if (!distance.value && down <= sideways) start = undefined
    else distance.value = Math.max(0, Math.min(LOWEST, down / 2))
  }
  const touchend = async () => {
    start = undefined
    if (busy.value || !distance.value) return
    if (distance.value >= ENOUGH) {
      busy.value = true
      distance.value = ENOUGH
      await refresh()
      busy.value = false
    }
    distance.value = 0
  }

  return {
    busy,
    /** How far the circle has come down, and which part of it is drawn, from 0 to 1. */
    circle: computed(() => distance.value && { down: distance.value, progress: Math.min(1, distance.value / ENOUGH) }),
    listeners: { touchstart, touchmove, touchend, touchcancel: touchend },
  }
}
