import { confirm } from '@/shell/feedback'
import { usePage } from '@/shell/use-page'

/** So many fields are soon filled in again. */
const FEW = 2
/** And a text of so many letters is soon written again. */
const SHORT = 40
const isLong = (field: EventTarget | null) => ((field as HTMLInputElement | null)?.value?.length ?? 0) > SHORT

/**
 * Asks before a form that was filled in, and not sent since, is left by going back. What it returns listens to `input`
 * and `change` of the fields.
 */
export function useLeaveQuestion() {
  const { onBack, onSent, back } = usePage()
  const filled = new Set<EventTarget | null>()
  onBack(() => {
    if (filled.size <= FEW && ![...filled].some(isLong)) return false
    void confirm({ text: '离开后，填写的内容不会保留，确定离开吗？' }).then(leaves => leaves && back())
    return true
  })
  onSent(() => filled.clear())
  return ({ target }: Event) => void filled.add(target)
}
