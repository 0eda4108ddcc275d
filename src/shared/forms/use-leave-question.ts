import { confirm } from '@/shell/feedback'
import { usePage } from '@/shell/use-page'

/** Asks with `text` when the member goes back while `isNeeded`. */
export function askBeforeBack(text: string, isNeeded: () => boolean) {
  const { onBack, back } = usePage()
  onBack(() => {
    const asks = isNeeded()
    if (asks) void confirm({ text }).then(leaves => leaves && back())
    return asks
  })
}

/** A form with only this many filled fields needs no question. */
const FEW = 2
/** Texts up to this length are quickly typed again. */
const SHORT = 40
const isLong = (field: EventTarget | null) => ((field as HTMLInputElement | null)?.value?.length ?? 0) > SHORT

/**
 * Asks before the member goes back from a form that was filled in but not sent. Returns a listener for the fields' `input`
 * and `change` events. `isRestored`: the form was filled in before a reload.
 */
export function useLeaveQuestion(isRestored = false) {
  const { onSent } = usePage()
  const filled = new Set<EventTarget | null>()
  askBeforeBack(
    '离开后，填写的内容不会保留，确定离开吗？',
    () => isRestored || filled.size > FEW || [...filled].some(isLong),
  )
  onSent(() => {
    isRestored = false
    filled.clear()
  })
  return ({ target }: Event) => void filled.add(target)
}
