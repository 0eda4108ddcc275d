import { confirm } from '@/shell/feedback'
import { usePage } from '@/shell/use-page'

/** So many fields are typed again without regret. */
const FEW = 2
/** And so is a text of so many letters. */
const SHORT = 40
const isLong = (field: EventTarget | null) => ((field as HTMLInputElement | null)?.value?.length ?? 0) > SHORT

/**
 * Asks before a form that was filled in is left by going back. `note` listens to `input` and `change` of its fields;
 * `forget` follows when all was sent.
 */
export function useLeaveQuestion() {
  const { onBack, back } = usePage()
  const filled = new Set<EventTarget | null>()
  onBack(() => {
    if (filled.size <= FEW && ![...filled].some(isLong)) return false
    void confirm({ text: '离开后，填写的内容不会保留，确定离开吗？' }).then(leaves => leaves && back())
    return true
  })
  return { note: ({ target }: Event) => void filled.add(target), forget: () => filled.clear() }
}
