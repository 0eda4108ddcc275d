import { onScopeDispose } from 'vue'
import { storedInTab } from '@/shell/storage'
import { usePage } from '@/shell/use-page'

/** The keys of the open pages: a kind of page that is open twice has its key here twice. */
const openKeys: string[] = []

/**
 * Keeps a page's choices for its reload, until the page closes. `of` says what they belong to, such as the ordered goods:
 * `former` is undefined if that has changed. `afterBack`: also keeps them for the next visit when the user goes back.
 */
export function useKeptChoices<Choices>(key: string, of: string | number, { afterBack = false } = {}) {
  const kept = storedInTab<{ of: string | number; choices: Choices }>(key)
  const { onShow, onUnload } = usePage()
  onUnload(way => (way !== 'back' || !afterBack) && kept.remove())
  // With another page of this kind below, the kept choices are that page's.
  const before = openKeys.includes(key) ? undefined : kept.get()
  openKeys.push(key)
  onScopeDispose(() => openKeys.splice(openKeys.indexOf(key), 1))
  const former = before && before.of === of ? before.choices : undefined
  let newest = former
  const keep = (choices: Choices) => {
    newest = choices
    kept.set({ of, choices })
  }
  // Another page of this kind may have been open over this one, and have removed these choices.
  onShow(() => newest !== undefined && keep(newest))
  return { former, keep }
}
