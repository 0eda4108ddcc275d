import { DatePicker, Picker, TimePicker } from 'vant'
import 'vant/es/date-picker/style/index'
import { type Component, type FunctionalComponent, h, type VNode } from 'vue'

const ROW = '.van-picker-column__item'

/** Marks the chosen row for screen readers, and makes it the only one in its column that the Tab key stops at. */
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

/** Vant's pickers don't tell screen readers which row is chosen, and ignore arrow keys: this adds both. */
const accessible =
  (Control: Component): FunctionalComponent =>
  (props, { slots }) =>
    h(Control, { ...props, onKeydown: turn, onVnodeMounted: markChosen }, slots)

export const VanPicker = accessible(Picker)
export const VanDatePicker = accessible(DatePicker)
export const VanTimePicker = accessible(TimePicker)
