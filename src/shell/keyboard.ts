import { closeTopmost } from './overlays'
import { toast } from './feedback'

/* What is typed anywhere on the phone. Fetched after the start. */

/** Ready-made controls and fields that open a choice answer to fingers only. */
const TAPPED = '[role=button], [role=checkbox], [role=radio], [role=switch], input[readonly]'

addEventListener('keydown', event => {
  if (event.isComposing || !(event.target instanceof HTMLElement)) return
  if (event.key === 'Escape') closeTopmost()
  else if ((event.key === 'Enter' || event.key === ' ') && event.target.matches(`:is(${TAPPED}):not(button, a)`)) {
    event.preventDefault()
    event.target.click()
  }
})

/** The ready-made field gives the focus away at once when it can't be typed in: no key would reach it. */
function keepFocus(event: Event) {
  if (event.target instanceof HTMLInputElement && event.target.readOnly) event.stopPropagation()
}
addEventListener('focus', keepFocus, true)

const isForNumbers = (target: EventTarget | null): target is HTMLInputElement =>
  target instanceof HTMLInputElement && /^(decimal|numeric|tel)$/.test(target.inputMode || target.type)

/** As contacts and the browser's memory write it: "+86 138 0000 0001", iPhones with marks that nobody sees. */
const MOBILE = /^(?:\+86)?[\s-]*(1\d\d)[\s-]*(\d{4})[\s-]*(\d{4})\s*$/

/** A Chinese keyboard may write "１２．５"; the controls would drop that, or the end of a number, without a word. */
function makePlain(event: Event) {
  const { target } = event
  if (!isForNumbers(target) || (event as InputEvent).isComposing) return
  const written = target.value.normalize('NFKC').replace(/\p{Cf}/gu, '')
  const plain = written.replaceAll('。', '.').replace(MOBILE, '$1$2$3')
  if (plain !== target.value) target.value = plain
}
addEventListener('input', makePlain, true)

/** They would read "1e3" as 13. */
addEventListener('beforeinput', event => {
  if (!isForNumbers(event.target) || !/\de[+-]?\d/i.test(event.data ?? '')) return
  event.preventDefault()
  toast('请输入数字')
})

// iPhones enlarge the page around a field with small type, and leave it so. Two fingers can still enlarge it.
const view = document.querySelector<HTMLMetaElement>('meta[name=viewport]')
if (view && CSS.supports('-webkit-touch-callout', 'none')) view.content += ', maximum-scale=1'
