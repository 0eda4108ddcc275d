import { DatePicker, Picker, TimePicker } from 'vant'
import 'vant/es/date-picker/style/index'
import { type Component, type FunctionalComponent, h, type VNode } from 'vue'

const ROW = '.van-picker-column__item'

/** Marks the chosen row, the only one of its wheel that the Tab key stops at. */
function markChosen({ el }: VNode) {
  const mark = () =>
    (el as HTMLElement).querySelectorAll<HTMLElement>(ROW).forEach(row => {
      const isChosen = row.matches(`${ROW}--selected`)
      row.setAttribute('aria-current', String(isChosen))
      row.tabIndex = isChosen ? 0 : -1
    })
  mark()
  new MutationObserver(mark).observe(el as HTMLElement, { subtree: true, childList: true, attributeFilter: ['class'] })
}

function turn(event: KeyboardEvent) {
  const row = (event.target as Element).closest(ROW)
  const next = { ArrowUp: row?.previousElementSibling, ArrowDown: row?.nextElementSibling }[event.key]
  if (!(next instanceof HTMLElement)) return
  event.preventDefault()
  next.click()
  next.focus({ preventScroll: true })
}

/** The ready-made wheels tell screen readers nothing of the chosen row, and arrow keys don't turn them. */
const readable =
  (Wheel: Component): FunctionalComponent =>
  (props, { slots }) =>
    h(Wheel, { ...props, onKeydown: turn, onVnodeMounted: markChosen }, slots)

export const VanPicker = readable(Picker)
export const VanDatePicker = readable(DatePicker)
export const VanTimePicker = readable(TimePicker)
