import { toast } from './feedback'
import { closeTopmost } from './overlays'

/* Keyboard handling for all pages. Loaded after the start, or with the first page that has a field. */

/** Vant's controls, and fields that open a choice, react to taps only: Enter and space tap them. */
const TAPPED = '[role=button], [role=checkbox], [role=radio], [role=switch], input[readonly]'

addEventListener('keydown', event => {
  if (event.isComposing || !(event.target instanceof HTMLElement)) return
  if (event.key === 'Escape') closeTopmost()
  else if ((event.key === 'Enter' || event.key === ' ') && event.target.matches(`:is(${TAPPED}):not(button, a)`)) {
    event.preventDefault()
    event.target.click()
  }
  // A page that has just opened: its scroll area hasn't got the focus yet.
  else if (event.target.matches('body, [role=main]') && /^(Page|Arrow|Home|End| )/.test(event.key))
    document.querySelector<HTMLElement>('[role=main] > .scroller')?.focus()
})

/** Vant's field drops the focus at once when it is read-only: no key would reach it. */
function keepFocus(event: Event) {
  if (event.target instanceof HTMLInputElement && event.target.readOnly) event.stopPropagation()
}
addEventListener('focus', keepFocus, true)

// Browsers remember what was typed, such as an identity card's number, and offer it in other forms to whoever uses the phone
// next. Only fields that name what they take may be filled in. All fields at once, since browsers also remember what
// the client has filled in and nobody has tapped.
addEventListener('focusin', () => {
  for (const field of document.querySelectorAll('input:not([autocomplete])')) field.setAttribute('autocomplete', 'off')
})

/** Vant's field also stops Enter, the phone's "go", from submitting its form. Search fields handle it themselves. */
function submitsForm({ key, target }: KeyboardEvent) {
  return key === 'Enter' && target instanceof HTMLInputElement && target.form && target.enterKeyHint !== 'search'
}
addEventListener('keypress', event => submitsForm(event) && event.stopPropagation(), true)

const isForNumbers = (target: EventTarget | null) =>
  target instanceof HTMLInputElement && /^(decimal|numeric|tel)$/.test(target.inputMode || target.type)

/** A mobile number as address books and autofill write it: "+86 138 0000 0001". */
const MOBILE = /^(?:\+86)?[\s-]*(1\d\d)[\s-]*(\d{4})[\s-]*(\d{4})\s*$/

/** An identity card's number with blanks, "330106 19900307 1234": a field with a length limit would cut off its end. */
const IDENTITY = /^\s*(\d{6})[\s-]*(\d{4})[\s-]*(\d{4})[\s-]*(\d{3}[\dx])\s*$/i

/** Without invisible marks, such as those for the direction of writing. */
const withoutMarks = (text: string) => text.replace(/\p{Cf}/gu, '')

/** Removes blanks and invisible marks from a copied mobile or identity number; any other text stays as it is. */
const joined = (text: string) => {
  const visible = withoutMarks(text)
  const whole = visible.replace(MOBILE, '$1$2$3').replace(IDENTITY, '$1$2$3$4')
  return whole === visible ? text : whole
}

/** Fields in which a comma was corrected to a point, with their text. Kept while characters are added at its end. */
const correctedTexts = new WeakMap<HTMLInputElement, string>()

/**
 * Some keypads have a comma in place of the point. Vant drops it, and "12,50" would become 1250. Once three digits follow,
 * the comma has separated thousands: "1,299" is 1299.
 */
function withPoint(field: HTMLInputElement, text: string) {
  const isContinued = text.slice(0, -1) === correctedTexts.get(field)
  correctedTexts.delete(field)
  if (isContinued && /^[1-9]\d*\.\d{3}$/.test(text)) return text.replace('.', '')
  const corrected = text.replace(/,(?=\d{0,2}$)/, '.')
  if (isContinued || corrected !== text) correctedTexts.set(field, corrected)
  return corrected
}

/** Corrects numbers as they are typed or pasted. Chinese keyboards may write "１２．５", which Vant would drop. */
function correctNumber(event: Event) {
  const { target } = event
  if (!(target instanceof HTMLInputElement) || (event as InputEvent).isComposing) return
  const { type, value, inputMode } = target
  let plain = value
  if (isForNumbers(target)) plain = withoutMarks(value.normalize('NFKC')).replaceAll('。', '.')
  if (inputMode === 'decimal') plain = withPoint(target, plain)
  // In a text field only pasted numbers are joined: one that is typed may go on.
  const isTypedText = !isForNumbers(target) && (event as InputEvent).inputType === 'insertText'
  if (type !== 'password' && !isTypedText) plain = joined(plain)
  if (plain !== value) target.value = plain
}
addEventListener('input', correctNumber, true)

/**
 * An iPhone's Chinese keyboard puts thin blanks between syllables until a word is chosen. They would stay in an account or a
 * code of which only the letters were typed.
 */
function removeGaps({ target }: Event) {
  const field = target as HTMLInputElement | HTMLTextAreaElement
  const gaps = [...field.value.matchAll(/\u2006/g)].reverse()
  // Unlike a new value, this leaves the cursor in its place.
  for (const { index } of gaps) field.setRangeText('', index, index + 1)
  if (gaps.length) field.dispatchEvent(new Event('input'))
}
addEventListener('compositionend', removeGaps, true)

/** Vant would read "1e3" as 13. */
addEventListener('beforeinput', event => {
  if (!isForNumbers(event.target) || !/\de[+-]?\d/i.test(event.data ?? '')) return
  event.preventDefault()
  toast('请输入数字')
})

// iPhones zoom in on a field with small text, and don't zoom out again.
const viewport = document.querySelector<HTMLMetaElement>('meta[name=viewport]')
if (viewport && CSS.supports('-webkit-touch-callout', 'none')) {
  const { content } = viewport
  addEventListener('focusin', ({ target }) => {
    if ((target as Element).matches('input, textarea')) viewport.content = `${content}, maximum-scale=1`
  })
  addEventListener('focusout', () => (viewport.content = content))
  // iPhones move the whole page up for their keyboard, and some leave it there. A field in an iframe may be in use, too.
  const putBack = () => {
    if (visualViewport!.scale === 1 && !document.activeElement?.matches('input:not([readonly]), textarea, iframe'))
      scrollTo(0, 0)
  }
  visualViewport!.addEventListener('resize', () => setTimeout(putBack, 300))
}
