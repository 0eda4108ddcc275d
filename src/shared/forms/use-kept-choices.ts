import { storedInTab } from '@/shell/storage'
import { usePage } from '@/shell/use-page'

/** What was chosen on a page outlives its reload, where it is still about the same (`of`), and goes with the page. */
export function useKeptChoices<Choices>(key: string, of: string | number) {
  const kept = storedInTab<{ of: string | number; choices: Choices }>(key)
  usePage().onUnload(() => kept.remove())
  const before = kept.get()
  return {
    former: before && before.of === of ? before.choices : undefined,
    keep: (choices: Choices) => void kept.set({ of, choices }),
  }
}
