/** What the keys do that fingers are on, in the order in which they were touched. */
const keys = new Map<number, { press: () => void; x: number; y: number }>()
/** A finger that has moved further than so many pixels was swiping, such as to pull the keypad down. */
const SWIPE = 40

/**
 * Listeners for a key of a keypad. It reacts when the finger leaves it: browsers send no click when two thumbs overlap. A
 * swipe back or a screenshot with three fingers presses nothing: phones cancel its touches. The click after a touch is
 * prevented: on a busy phone it could come after the next key's, or hit what lies under a keypad that has closed. Mice,
 * keyboards and screen readers send clicks only; `data-no-touch-simulate` keeps mouse.ts from adding touch events to them.
 */
export const keyListeners = (press: () => void) => ({
  onTouchstart({ touches, changedTouches, currentTarget }: TouchEvent) {
    // The first finger: phones may have kept the end of an earlier touch to themselves.
    if (touches.length === 1) keys.clear()
    // Each of two keys that are touched at the same moment hears of both touches.
    for (const { identifier, clientX: x, clientY: y, target } of changedTouches)
      if ((currentTarget as Element).contains(target as Element)) keys.set(identifier, { press, x, y })
  },
  onTouchend(event: TouchEvent) {
    event.preventDefault()
    for (const { identifier, clientX, clientY } of event.changedTouches) {
      const key = keys.get(identifier)
      if (key && Math.hypot(clientX - key.x, clientY - key.y) >= SWIPE) keys.delete(identifier)
      // The thumb that came first may leave last, or rest: its key comes first all the same.
      while (keys.has(identifier)) {
        const [finger, { press }] = [...keys][0]!
        keys.delete(finger)
        press()
      }
    }
  },
  onTouchcancel: () => keys.clear(),
  onClick: press,
  // A slow finger would select the digit, which cancels the touch, too.
  style: '-webkit-user-select: none; user-select: none',
  'data-no-touch-simulate': '',
})
