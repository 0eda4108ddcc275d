/** With a mouse: controls answer to it as to a finger, strips are pulled along, and what was pulled isn't tapped. */

/** What was pressed, as long as it is held. */
let pressed: Element | undefined
let strip: HTMLElement | undefined
let from = 0
let pulled = false

/** In a field the mouse chooses text; keys of keypads answer to its click. */
const UNTOUCHED = 'input, textarea, [data-no-touch-simulate]'

function findStrip(inner: Element | null) {
  for (let one = inner; one; one = one.parentElement)
    if (one.scrollWidth > one.clientWidth && /auto|scroll/.test(getComputedStyle(one).overflowX))
      return one as HTMLElement
  return undefined
}

function touch(type: string, { clientX, clientY, pageX, pageY, screenX, screenY }: PointerEvent) {
  if (!pressed || pressed.closest(UNTOUCHED)) return
  const finger = { identifier: 1, target: pressed, clientX, clientY, pageX, pageY, screenX, screenY }
  const touches = type === 'touchstart' || type === 'touchmove' ? [finger] : []
  const event = new Event(type, { bubbles: true, cancelable: true, composed: true })
  pressed.dispatchEvent(Object.assign(event, { touches, targetTouches: touches, changedTouches: [finger] }))
}

// A screen may answer to fingers as well: they need no help.
addEventListener(
  'pointerdown',
  event => {
    if (event.pointerType !== 'mouse' || event.button) return
    pressed = event.target as Element
    strip = findStrip(pressed)
    from = event.clientX
    pulled = false
    touch('touchstart', event)
  },
  true,
)

addEventListener(
  'pointermove',
  event => {
    if (!pressed || event.pointerType !== 'mouse') return
    touch('touchmove', event)
    const { clientX } = event
    if (!pulled && Math.abs(clientX - from) < 8) return
    pulled = true
    if (!strip) return
    // It would jump back to its last stop at each step.
    strip.style.scrollSnapType = 'none'
    strip.scrollLeft += from - clientX
    from = clientX
  },
  true,
)

function letGo(event: PointerEvent) {
  if (!pressed || event.pointerType !== 'mouse') return
  touch(event.type === 'pointerup' ? 'touchend' : 'touchcancel', event)
  pressed = undefined
  // The click comes first, if one comes.
  setTimeout(() => (pulled = false))
  if (!strip) return
  strip.style.scrollSnapType = ''
  strip = undefined
}
addEventListener('pointerup', letGo, true)
// Text that was chosen can be carried away.
addEventListener('pointercancel', letGo, true)

addEventListener(
  'click',
  event => {
    if (!pulled) return
    event.stopPropagation()
    event.preventDefault()
  },
  true,
)

// Firefox would carry the picture itself away, and the strip stays where it is.
addEventListener('dragstart', event => {
  if (event.target instanceof HTMLImageElement) event.preventDefault()
})

// It would also show a file that is dropped beside its field in the page's place, and what was typed is gone.
for (const type of ['dragover', 'drop'] as const)
  addEventListener(type, event => event.dataTransfer?.types.includes('Files') && event.preventDefault())

/** Touchpads tell of every few pixels: so many turn a picker by one row. */
const ROW = 40
let turned = 0

addEventListener('wheel', ({ target, clientY, deltaY, ctrlKey }) => {
  if (ctrlKey || !(target instanceof Element)) return
  const chosen = target.closest('.van-picker-column')?.querySelector('.van-picker-column__item--selected')
  turned += deltaY
  if (Math.abs(turned) >= ROW) {
    const next = turned > 0 ? chosen?.nextElementSibling : chosen?.previousElementSibling
    turned = 0
    if (next instanceof HTMLElement) next.click()
  }
  // Beside the phone's column nothing moves: what stands at the same height is meant.
  const phone = document.querySelector('.phone')!
  if (phone.contains(target)) return
  const { left, width } = phone.getBoundingClientRect()
  let one = document.elementFromPoint(left + width / 2, clientY)
  while (one && !(one.scrollHeight > one.clientHeight && /auto|scroll/.test(getComputedStyle(one).overflowY)))
    one = one.parentElement
  one?.scrollBy(0, deltaY)
})
