/* Mouse support: sends touch events, drags strips sideways, and drops the click after a drag. */

/** The element under the mouse since its button is down. */
let pressed: Element | undefined
/** The element around it that scrolls sideways. */
let strip: HTMLElement | undefined
let lastX = 0
/** Pixels from which on a movement is no longer a click. */
const DRAG = 8
let isDragged = false

/** Elements that get no touch events: in a field the mouse selects text, and keys of keypads react to its click. */
const UNTOUCHED = 'input, textarea, [data-no-touch-simulate]'

function findStrip(inner: Element | null) {
  for (let element = inner; element; element = element.parentElement)
    if (element.scrollWidth > element.clientWidth && /auto|scroll/.test(getComputedStyle(element).overflowX))
      return element as HTMLElement
  return undefined
}

function touch(type: string, { clientX, clientY, pageX, pageY, screenX, screenY }: PointerEvent) {
  if (!pressed || pressed.closest(UNTOUCHED)) return
  const finger = { identifier: 1, target: pressed, clientX, clientY, pageX, pageY, screenX, screenY }
  const touches = type === 'touchstart' || type === 'touchmove' ? [finger] : []
  const event = new Event(type, { bubbles: true, cancelable: true, composed: true })
  pressed.dispatchEvent(Object.assign(event, { touches, targetTouches: touches, changedTouches: [finger] }))
}

// Fingers on a touch screen send events of their own.
addEventListener(
  'pointerdown',
  event => {
    // Buttons other than the main one have a number above 0.
    if (event.pointerType !== 'mouse' || event.button) return
    pressed = event.target as Element
    strip = findStrip(pressed)
    lastX = event.clientX
    isDragged = false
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
    if (!isDragged && Math.abs(clientX - lastX) < DRAG) return
    isDragged = true
    if (!strip) return
    // Otherwise the strip would snap back at each step.
    strip.style.scrollSnapType = 'none'
    strip.scrollLeft += lastX - clientX
    lastX = clientX
  },
  true,
)

function letGo(event: PointerEvent) {
  if (!pressed || event.pointerType !== 'mouse') return
  touch(event.type === 'pointerup' ? 'touchend' : 'touchcancel', event)
  pressed = undefined
  // After the click, which follows at once.
  setTimeout(() => (isDragged = false))
  if (!strip) return
  strip.style.scrollSnapType = ''
  strip = undefined
}
addEventListener('pointerup', letGo, true)
// Dragging selected text ends in this event.
addEventListener('pointercancel', letGo, true)

addEventListener(
  'click',
  event => {
    if (!isDragged) return
    event.stopPropagation()
    event.preventDefault()
  },
  true,
)

// Firefox would drag the picture itself, not the strip.
addEventListener('dragstart', event => {
  if (event.target instanceof HTMLImageElement) event.preventDefault()
})

// Browsers open a file that is dropped on the page, and what was typed is lost.
for (const type of ['dragover', 'drop'] as const)
  addEventListener(type, event => event.dataTransfer?.types.includes('Files') && event.preventDefault())

/** Pixels of wheel movement that turn a picker by one row. */
const ROW = 40
/** The wheel's movement since the last row. */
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
  // With the mouse beside the phone's column, the wheel scrolls what lies at this height inside the column.
  const phone = document.querySelector('.phone')!
  if (phone.contains(target)) return
  const { left, width } = phone.getBoundingClientRect()
  let element = document.elementFromPoint(left + width / 2, clientY)
  while (
    element &&
    !(element.scrollHeight > element.clientHeight && /auto|scroll/.test(getComputedStyle(element).overflowY))
  )
    element = element.parentElement
  element?.scrollBy(0, deltaY)
})
