/** What darkens the page below a pop-up: a tap closes it, keyboards have Escape. */
export const darkening: object = { tabindex: -1, 'aria-label': '关闭' }

/** Keeps in mind who has the focus; returns what gives it back. */
export function rememberFocus() {
  const opener = document.activeElement
  return () => {
    // A field would bring the phone's keyboard with it.
    if (opener instanceof HTMLElement && !opener.matches('input:not([readonly]), textarea'))
      opener.focus({ preventScroll: true })
  }
}
