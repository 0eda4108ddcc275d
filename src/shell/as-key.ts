/**
 * A key of a keypad answers as soon as a finger is on it: browsers take two thumbs that overlap for no tap at all. No
 * click follows the finger: on a busy phone it would come after the next key, or fall on what lies under a keypad that
 * has closed meanwhile. Mice, keyboards and screen readers click; what mouse.ts makes of a mouse would press once more.
 */
export const asKey = (press: () => void) => ({
  onTouchstart: press,
  onTouchend: (event: TouchEvent) => event.preventDefault(),
  onClick: press,
  'data-no-touch-simulate': '',
})
