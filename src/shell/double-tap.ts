import { topPage } from './stack'

/*
 * The second tap of a double tap is meant for what the first one hit. When a list has closed up in between, another
 * row's button lies under the finger: that one is not pressed.
 */

/** Taps that follow each other this quickly, in milliseconds, and this near, in pixels, are meant for one thing. */
export const QUICK = 350
/** Later than this after the first one, an impatient finger means what it sees. */
const ENOUGH = 1000
const NEAR = 24

const TAPPED = 'button, a, label, input, [role=button], [role=tab], [role=checkbox], [role=radio], [role=switch]'
const controlOf = (element: Element | null) => element?.closest(TAPPED) ?? element

/** One more, and one more: with the first tap a counter may have taken the button's place, or a wheel has turned. */
const MORE = '[data-more], .van-picker-column'

let last = {
  first: -ENOUGH,
  time: -QUICK,
  x: 0,
  y: 0,
  page: topPage(),
  hit: [] as (EventTarget | null)[],
  isMore: false,
}

addEventListener(
  'click',
  event => {
    const { target, timeStamp: time, clientX: x, clientY: y } = event
    // Keys have no place.
    if ((!x && !y) || !(target instanceof Element)) return
    // Going back several pages takes taps on the same place.
    const page = topPage()
    const isMore = Boolean(target.closest(MORE))
    const isSecond = time - last.time < QUICK && Math.hypot(x - last.x, y - last.y) < NEAR && page === last.page
    // Where the first one still stands nothing has moved: its neighbour is meant, such as the next key.
    const isMeant = () =>
      (isMore && last.isMore) ||
      [target, document.elementFromPoint(last.x, last.y)].some(element => last.hit.includes(controlOf(element)))
    if (isSecond && time - last.first < ENOUGH && !isMeant()) {
      event.stopPropagation()
      event.preventDefault()
      last.time = time
    } else last = { first: time, time, x, y, page, hit: event.composedPath(), isMore }
  },
  true,
)
