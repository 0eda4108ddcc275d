import { storedInTab } from '@/shell/storage'
import { usePage } from '@/shell/use-page'

/**
 * Keeps a page's choices for its reload, until the page closes. `of` says what they belong to, such as the ordered goods:
 * `former` is undefined if that has changed.
 */
export function useKeptChoices<Choices>(key: string, of: string | number) {
  const kept = storedInTab<{ of: string | number; choices: Choices }>(key)
  usePage().onUnload(() => kept.remove())
  const before = kept.get()
  return {
    former: before && before.of === of ? before.choices : undefined,
    keep: (choices: Choices) => void kept.set({ of, choices }),
  }
}
