import { onScopeDispose } from 'vue'
import { storedInTab } from '@/shell/storage'
import { usePage } from '@/shell/use-page'

/** An entry for each open page that keeps choices. Pages of the same kind have the same `key`. */
const users = new Set<{ key: string }>()

/**
 * Keeps a page's choices for its reload, until the page closes. Returns the `former` ones, unless they were made for
 * something else: `of` says for what, such as the ordered goods. `newest()` returns those that were kept last, if any.
 * `afterBack`: going back keeps them for the next visit.
 */
export function useKeptChoices<Choices>(key: string, of: string | number = '', { afterBack = false } = {}) {
  const kept = storedInTab<{ of: string | number; choices: Choices }>(key)
  const { onShow, onUnload } = usePage()
  // With another page of this kind below, the kept choices are that page's.
  const isOpenBelow = [...users].some(user => user.key === key)
  const before = isOpenBelow ? undefined : kept.get()
  const user = { key }
  users.add(user)
  onScopeDispose(() => users.delete(user))
  onUnload(way => {
    // A closed page is unmounted a moment later: by then the next one may have opened.
    users.delete(user)
    if (way !== 'back' || !afterBack) kept.remove()
  })
  const former = before && before.of === of ? before.choices : undefined
  let newest = former
  const keep = (choices: Choices) => {
    newest = choices
    kept.set({ of, choices })
  }
  // Another page of this kind may have been open over this one, and have removed these choices.
  onShow(() => newest !== undefined && keep(newest))
  return { former, keep, newest: () => newest }
}
