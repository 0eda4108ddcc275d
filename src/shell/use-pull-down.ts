import { computed, ref } from 'vue'

const ENOUGH = 60
const HIGHEST = 90
/** So far a finger goes before anybody knows what it wants. */
const SLACK = 10

/**
 * Pulling a page down past its top makes a circle come down, and letting go of it refreshes. It stands in every page
 * and in the first script: the ready-made control would be ten times its size and measure each page as it opens.
 */
export function usePullDown(scroller: () => HTMLElement, refresh: () => Promise<unknown>) {
  const distance = ref(0)
  const busy = ref(false)
  // Some phones go on changing their own record of a finger while it moves.
  let start: { x: number; y: number } | undefined

  const onTouchstart = ({ touches, target }: TouchEvent) => {
    // A finger on a sheet pulls the sheet, not the page below it.
    const isOnPage = touches.length === 1 && !(target as Element).closest('.van-popup, .van-overlay')
    const { clientX: x, clientY: y } = touches[0]!
    start = isOnPage && !busy.value && scroller().scrollTop <= 0 ? { x, y } : undefined
  }
  const onTouchmove = ({ touches: [finger] }: TouchEvent) => {
    if (!start || !finger) return
    const down = finger.clientY - start.y
    const sideways = Math.abs(finger.clientX - start.x)
    if (!distance.value && Math.max(sideways, Math.abs(down)) < SLACK) return
    // A finger that went sideways or up first wants something else.
    if (!distance.value && down <= sideways) start = undefined
    else distance.value = Math.max(0, Math.min(HIGHEST, down / 2))
  }
  const onTouchend = async () => {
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
    /** How far the circle has come down, and how far it has closed. */
    circle: computed(() => distance.value && { down: distance.value, closed: Math.min(1, distance.value / ENOUGH) }),
    listeners: { onTouchstart, onTouchmove, onTouchend, onTouchcancel: onTouchend },
  }
}
