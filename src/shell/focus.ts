/** Properties of the overlay below a pop-up. A tap closes it; it takes no focus, since keyboards have Escape. */
export const overlayProps: object = { tabindex: -1, 'aria-label': '关闭' }

/** Remembers which element has the focus; returns a function that gives it back. */
export function rememberFocus() {
  const opener = document.activeElement
  return () => {
    // A field would open the phone's keyboard.
    if (opener instanceof HTMLElement && !opener.matches('input:not([readonly]), textarea'))
      opener.focus({ preventScroll: true })
  }
}
