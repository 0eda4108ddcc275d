import { topPage } from './stack'

/*
 * The second tap of a double tap is meant for what the first one hit. When a list has closed up in between, another
 * row's button lies under the finger: that one is not pressed.
 */

/** Taps that follow each other this quickly, in milliseconds, and this near, in pixels, are meant for one thing. */
const QUICK = 500
const NEAR = 24

const TAPPED = 'button, a, label, input, [role=button], [role=tab], [role=checkbox], [role=radio], [role=switch]'

let last = { time: -QUICK, x: 0, y: 0, page: topPage(), hit: [] as EventTarget[] }

addEventListener(
  'click',
  event => {
    const { target, timeStamp: time, clientX: x, clientY: y } = event
    // Keys have no place.
    if ((!x && !y) || !(target instanceof Element)) return
    // Whoever goes back several pages taps the same place each time.
    const page = topPage()
    const isSecond = time - last.time < QUICK && Math.hypot(x - last.x, y - last.y) < NEAR && page === last.page
    if (isSecond && !last.hit.includes(target.closest(TAPPED) ?? target)) {
      event.stopPropagation()
      event.preventDefault()
      last.time = time
    } else last = { time, x, y, page, hit: event.composedPath() }
  },
  true,
)
