import { nextTick } from 'vue'

/*
 * Drops the second tap of a double tap when it hits something else than the first: a list may have moved up in between,
 * so that another row's button lies under the finger, or the page has closed, and its 确定 would press 发布 on the page below.
 * Also drops a tap that was on its way to a button while its row moved.
 */

/** The longest time between the taps of a double tap. */
export const DOUBLE_TAP_MS = 350
/** This long after a tap that counted, the next one always counts, even in a row of quick taps. */
const ROW_MS = 1000
/** The longest distance between the taps of a double tap, in pixels. */
const NEAR = 24

const TAPPED = 'button, a, label, input, [role=button], [role=tab], [role=checkbox], [role=radio], [role=switch]'
const controlOf = (element: Element | null) => element?.closest(TAPPED) ?? element

/** Here each quick tap counts, though things have moved: a cart's "+" became a counter, a picker turned, or a page closed. */
const REPEATED = '[data-each-tap-counts], [aria-label=返回], .van-picker-column'

/**
 * The last tap that counted. `hit` is what lay under the finger, `latestTime` the time of the latest tap, also a
 * dropped one.
 */
let last = {
  time: -ROW_MS,
  latestTime: -DOUBLE_TAP_MS,
  x: 0,
  y: 0,
  hit: [] as (EventTarget | null)[],
  isRepeated: false,
}

/** The longest time that a finger is on its way to a button, in milliseconds. */
const ON_ITS_WAY_MS = 400
/** The rows' buttons that stayed in their place when rows last changed. */
let unmoved = new WeakSet<Element>()
let changedAt = -ON_ITS_WAY_MS

/** Called before rows change, so that a tap that was meant for something else hits none of their buttons. */
export async function rememberButtons() {
  const topOf = (button: Element) => button.getBoundingClientRect().top
  const buttons = [...document.querySelectorAll('.page-frame:not(.covered) .card button')]
  const tops = buttons.map(topOf)
  changedAt = performance.now()
  // The caller changes the rows, then Vue draws them. Any later, a finger might have scrolled them.
  await Promise.resolve()
  await nextTick()
  // Browsers that keep what is seen in its place may be a part of a pixel off.
  unmoved = new WeakSet(buttons.filter((button, index) => Math.abs(topOf(button) - tops[index]!) < 1))
}

addEventListener(
  'click',
  event => {
    const { target, timeStamp: time, clientX: x, clientY: y } = event
    // In most browsers, clicks by keyboard have no position.
    if ((!x && !y) || !(target instanceof Element)) return
    const isRepeated = Boolean(target.closest(REPEATED))
    const isSecond = time - last.latestTime < DOUBLE_TAP_MS && Math.hypot(x - last.x, y - last.y) < NEAR
    // If the first button is still in its place, nothing has moved: a tap on its neighbour is meant, as on a keypad.
    const isMeant = () =>
      (isRepeated && last.isRepeated) ||
      [target, document.elementFromPoint(last.x, last.y)].some(element => last.hit.includes(controlOf(element)))
    // Also for taps that were made before the change and arrive after it.
    const button = Math.abs(time - changedAt) < ON_ITS_WAY_MS && target.closest('.card button')
    // A new button counts as moved, too: 确认收货 may have replaced 提醒发货 under the finger.
    const hasMoved = button && !unmoved.has(button)
    if (hasMoved || (isSecond && time - last.time < ROW_MS && !isMeant())) {
      event.stopPropagation()
      event.preventDefault()
      last.latestTime = time
    } else last = { time, latestTime: time, x, y, hit: event.composedPath(), isRepeated }
  },
  true,
)
