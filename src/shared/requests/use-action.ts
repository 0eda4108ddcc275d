import { onScopeDispose, ref } from 'vue'
import { Refused, showError } from '@/session/request'
import { changeCount, refusals } from '@/shell/changes'
// Drops the second tap of a double tap if another button lies under the finger by then.
import '@/shell/double-tap'
import type { Stored } from '@/shell/storage'
import { isRefusal } from './refusals'

/** Ends an action and shows `text` unless `condition` holds. */
export function must(condition: unknown, text: string): asserts condition {
  if (!condition) throw new Refused({ code: 1, msg: text, data: null })
}

/** Focuses the field that a refusal is about. Loaded on demand, since only forms need it. */
const showFieldOf = ({ msg }: Refused) =>
  import('@/shared/forms/show-field').then(({ showField }) => showField(msg)).catch(() => {})

/** Stores what the next page needs. Ends the action when the browser's storage is full. */
export const mustKeep = <Value>(place: Stored<Value>, value: Value) =>
  must(place.set(value), '手机存储空间不足，请清理后再试')

/** Ends an action at the first empty value and shows its text. */
export function mustFill<Key extends string>(values: Record<Key, unknown>, words: readonly [Key, string][]) {
  for (const [key, text] of words) must(values[key], text)
}

export interface Action<Args extends unknown[]> {
  (...args: Args): Promise<void>
  /** From the tap until the action has ended. */
  readonly busy: boolean
}

/** Runs after a tap. Ignores further taps until it has ended, and shows why it failed. */
export function useAction<Args extends unknown[]>(run: (...args: Args) => unknown): Action<Args> {
  const busy = ref(false)
  let isClosed = false
  onScopeDispose(() => (isClosed = true))
  const action = async (...args: Args) => {
    if (busy.value || isClosed) return
    busy.value = true
    const changesBefore = changeCount()
    try {
      await run(...args)
    } catch (error) {
      showError(error)
      if (isRefusal(error)) void showFieldOf(error)
      // The mall has refused a change. The page may show an old state, so it loads again.
      if (isRefusal(error) && changeCount() !== changesBefore) refusals.value++
    } finally {
      busy.value = false
    }
  }
  return Object.defineProperty(action, 'busy', { get: () => busy.value }) as Action<Args>
}
