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
  // A page that has just opened: what scrolls lies inside.
  else if (event.target.matches('body, [role=main]') && /^(Page|Arrow|Home|End| )/.test(event.key))
    document.querySelector<HTMLElement>('[role=main] > .scroller')?.focus()
})

/** The ready-made field gives the focus away at once when it can't be typed in: no key would reach it. */
function keepFocus(event: Event) {
  if (event.target instanceof HTMLInputElement && event.target.readOnly) event.stopPropagation()
}
addEventListener('focus', keepFocus, true)

/** Nor would Enter, the phone's "go", reach the form around it. Where it searches, the page listens itself. */
function keepEnter({ key, target }: KeyboardEvent) {
  return key === 'Enter' && target instanceof HTMLInputElement && target.form && target.enterKeyHint !== 'search'
}
addEventListener('keypress', event => keepEnter(event) && event.stopPropagation(), true)

const isForNumbers = (target: EventTarget | null) =>
  target instanceof HTMLInputElement && /^(decimal|numeric|tel)$/.test(target.inputMode || target.type)

/** As contacts and the browser's memory write it: "+86 138 0000 0001", iPhones with invisible marks. */
const MOBILE = /^(?:\+86)?[\s-]*(1\d\d)[\s-]*(\d{4})[\s-]*(\d{4})\s*$/

/** A number of an identity card as it stands in notes, "330106 19900307 1234": a field for it would cut off its end. */
const IDENTITY = /^\s*(\d{6})[\s-]*(\d{4})[\s-]*(\d{4})[\s-]*(\d{3}[\dx])\s*$/i

const withoutMarks = (text: string) => text.replace(/\p{Cf}/gu, '')

/** Numbers that are copied with blanks or invisible marks are meant without them, whatever field they go into. */
const joined = (text: string) => {
  const seen = withoutMarks(text)
  const whole = seen.replace(MOBILE, '$1$2$3').replace(IDENTITY, '$1$2$3$4')
  return whole === seen ? text : whole
}

/** Many keypads have a comma for the point; the controls drop it, and "12,50" would be 1250. */
const withPoint = (text: string) => text.replace(/,(?=\d{0,2}$)/, '.')

/** A Chinese keyboard may write "１２．５"; the controls would drop that, or the end of a number, without a word. */
function makePlain(event: Event) {
  const { target } = event
  if (!(target instanceof HTMLInputElement) || (event as InputEvent).isComposing) return
  const { type, value, inputMode } = target
  let plain = value
  if (isForNumbers(target)) plain = withoutMarks(value.normalize('NFKC')).replaceAll('。', '.')
  if (inputMode === 'decimal') plain = withPoint(plain)
  // Among words only a number that was pasted is whole: one that is typed may go on.
  const isAmongWords = !isForNumbers(target) && (event as InputEvent).inputType === 'insertText'
  if (type !== 'password' && !isAmongWords) plain = joined(plain)
  if (plain !== value) target.value = plain
}
addEventListener('input', makePlain, true)

/** The controls would read "1e3" as 13. */
addEventListener('beforeinput', event => {
  if (!isForNumbers(event.target) || !/\de[+-]?\d/i.test(event.data ?? '')) return
  event.preventDefault()
  toast('请输入数字')
})

// iPhones enlarge the page around a field with small type, and leave it so.
const view = document.querySelector<HTMLMetaElement>('meta[name=viewport]')
if (view && CSS.supports('-webkit-touch-callout', 'none')) {
  const { content } = view
  addEventListener('focusin', ({ target }) => {
    if ((target as Element).matches('input, textarea')) view.content = `${content}, maximum-scale=1`
  })
  addEventListener('focusout', () => (view.content = content))
}
