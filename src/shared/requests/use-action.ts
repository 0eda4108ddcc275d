import { onScopeDispose, ref } from 'vue'
import { Refused, tell } from '@/session/request'
import { changeCount, refusals } from '@/shell/changes'
import '@/shell/double-tap'
import type { Stored } from '@/shell/storage'
import { isFinalNo } from './is-final-no'

/** Ends an action with a word to the user unless `condition` holds. */
export function must(condition: unknown, text: string): asserts condition {
  if (!condition) throw new Refused({ code: 1, msg: text, data: null })
}

/** The field that a refusal is about, the page's own or the mall's, is shown. Only forms need this, so it comes later. */
const showFieldOf = ({ msg }: Refused) =>
  import('@/shared/forms/show-field').then(({ showField }) => showField(msg)).catch(() => {})

/** Keeps what the next page needs; a full phone ends the action. */
export const mustKeep = <Value>(place: Stored<Value>, value: Value) =>
  must(place.set(value), '手机存储空间不足，请清理后再试')

/** Ends an action at the first value that is empty, with the word for it. */
export function mustFill<Key extends string>(values: Record<Key, unknown>, words: readonly [Key, string][]) {
  for (const [key, text] of words) must(values[key], text)
}

export interface Action<Args extends unknown[]> {
  (...args: Args): Promise<void>
  /** From the tap until the whole chain has ended. */
  readonly busy: boolean
}

/** What a tap does: once at a time, free again after any failure, and the user hears why. */
export function useAction<Args extends unknown[]>(run: (...args: Args) => unknown): Action<Args> {
  const busy = ref(false)
  let gone = false
  onScopeDispose(() => (gone = true))
  const action = async (...args: Args) => {
    if (busy.value || gone) return
    busy.value = true
    const before = changeCount()
    try {
      await run(...args)
    } catch (error) {
      tell(error)
      if (isFinalNo(error)) void showFieldOf(error)
      if (isFinalNo(error) && changeCount() !== before) refusals.value++
    } finally {
      busy.value = false
    }
  }
  return Object.defineProperty(action, 'busy', { get: () => busy.value }) as Action<Args>
}
