/** With a mouse: controls answer to it as to a finger, strips are pulled along, and what was pulled isn't tapped. */
import '@vant/touch-emulator'

let strip: HTMLElement | undefined
let from = 0
let pulled = false

function findStrip(inner: Element | null) {
  for (let one = inner; one; one = one.parentElement)
    if (one.scrollWidth > one.clientWidth && /auto|scroll/.test(getComputedStyle(one).overflowX))
      return one as HTMLElement
  return undefined
}

addEventListener('mousedown', ({ target, clientX }) => {
  strip = findStrip(target as Element)
  from = clientX
  pulled = false
})

addEventListener('mousemove', ({ buttons, clientX }) => {
  if (!(buttons & 1)) return
  if (!pulled && Math.abs(clientX - from) < 8) return
  pulled = true
  if (!strip) return
  // It would jump back to its last stop at each step.
  strip.style.scrollSnapType = 'none'
  strip.scrollLeft += from - clientX
  from = clientX
})

addEventListener('mouseup', () => {
  // The click comes first, if one comes.
  setTimeout(() => (pulled = false))
  if (!strip) return
  strip.style.scrollSnapType = ''
  strip = undefined
})

addEventListener(
  'click',
  event => {
    if (!pulled) return
    event.stopPropagation()
    event.preventDefault()
  },
  true,
)
