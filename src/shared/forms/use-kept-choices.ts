import { storedInTab } from '@/shell/storage'
import { usePage } from '@/shell/use-page'

/**
 * Keeps a page's choices for its reload, until the page closes. `of` says what they belong to, such as the ordered goods:
 * `former` is undefined if that has changed. `afterBack`: also keeps them for the next visit when the user goes back.
 */
export function useKeptChoices<Choices>(key: string, of: string | number, { afterBack = false } = {}) {
  const kept = storedInTab<{ of: string | number; choices: Choices }>(key)
  const { onShow, onUnload } = usePage()
  onUnload(way => (way !== 'back' || !afterBack) && kept.remove())
  const before = kept.get()
  const former = before && before.of === of ? before.choices : undefined
  let newest = former
  const keep = (choices: Choices) => {
    newest = choices
    kept.set({ of, choices })
  }
  // Another page of this kind was open over this one, and has removed these choices.
  onShow(() => newest !== undefined && keep(newest))
  return { former, keep }
}
