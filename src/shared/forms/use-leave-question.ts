import { type MaybeRefOrGetter, toValue } from 'vue'
import { confirm } from '@/shell/feedback'
import { usePage } from '@/shell/use-page'

/** Asks with `text` when the member goes back while `isNeeded`. */
export function askBeforeBack(text: string, isNeeded: () => boolean) {
  const { onBack, back } = usePage()
  onBack(() => {
    const staysOpen = isNeeded()
    if (staysOpen) void confirm({ text }).then(leaves => leaves && back())
    return staysOpen
  })
}

/** A form with only this many filled fields needs no question. */
const FEW = 2
/** Texts up to this length are quickly typed again. */
const SHORT = 40
const isMuch = (values: unknown[]) => values.length > FEW || values.some(value => String(value ?? '').length > SHORT)

/**
 * Asks before the member goes back from a form that was filled in but not sent. Returns a listener for the fields' `input`
 * and `change` events. `unsent`: values, or lists of them, that were filled in before a reload or on another page.
 */
export function useLeaveQuestion({ unsent = [] }: { unsent?: MaybeRefOrGetter<unknown[]> } = {}) {
  const { onSent } = usePage()
  const filled = new Set<EventTarget | null>()
  askBeforeBack(
    '离开后，填写的内容不会保留，确定离开吗？',
    () =>
      isMuch(toValue(unsent).flat().filter(Boolean)) ||
      isMuch([...filled].map(field => (field as HTMLInputElement | null)?.value).filter(value => value !== '')),
  )
  onSent(() => {
    unsent = []
    filled.clear()
  })
  return ({ target }: Event) => void filled.add(target)
}
