/**
 * Listeners for a key of a keypad. It reacts when a finger touches it: browsers send no click when two thumbs overlap.
 * The click after a touch is prevented: on a busy phone it could come after the next key's, or hit what lies under a
 * keypad that has closed. Mice, keyboards and screen readers send clicks only; `data-no-touch-simulate` keeps mouse.ts
 * from adding touch events to them.
 */
export const keyListeners = (press: () => void) => ({
  onTouchstart: press,
  onTouchend: (event: TouchEvent) => event.preventDefault(),
  onClick: press,
  'data-no-touch-simulate': '',
})
