/** What the keys do that fingers are on, in the order in which they were touched. */
let touched: (() => void)[] = []
/** A quick finger may be so many pixels beside its key when it leaves. */
const DRIFT = 20

/**
 * Listeners for a key of a keypad. It reacts when the finger leaves it: browsers send no click when two thumbs overlap. A
 * swipe back or a screenshot with three fingers presses nothing: phones cancel its touches. The click after a touch is
 * prevented: on a busy phone it could come after the next key's, or hit what lies under a keypad that has closed. Mice,
 * keyboards and screen readers send clicks only; `data-no-touch-simulate` keeps mouse.ts from adding touch events to them.
 */
export const keyListeners = (press: () => void) => ({
  onTouchstart({ touches }: TouchEvent) {
    // The first finger: phones may have kept the end of an earlier touch to themselves.
    if (touches.length === 1) touched = []
    touched.push(press)
  },
  // A finger that slides off its key takes it back: it may be the last digit of the payment password.
  onTouchmove({ currentTarget, targetTouches }: TouchEvent) {
    const { clientX: x, clientY: y } = targetTouches[0]!
    const { left, right, top, bottom } = (currentTarget as Element).getBoundingClientRect()
    if (x < left - DRIFT || x > right + DRIFT || y < top - DRIFT || y > bottom + DRIFT)
      touched = touched.filter(key => key !== press)
  },
  onTouchend(event: TouchEvent) {
    event.preventDefault()
    // The thumb that came first may leave last, or rest: its key comes first all the same.
    touched.splice(0).forEach(press => press())
  },
  onTouchcancel: () => (touched = []),
  onClick: press,
  // On iPhones a slow finger would select the digit, which cancels the touch, too.
  style: '-webkit-user-select: none',
  'data-no-touch-simulate': '',
})
