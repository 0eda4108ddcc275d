import { watch } from 'vue'
import type { Options } from '@/session/request'
import { isLogin } from '@/session/session'
import { changeCount, refusals } from '@/shell/changes'
import { usePage } from '@/shell/use-page'
import type { Failure } from './failure'

/** Longer than this, and what belongs to another choice doesn't stand in for what is on the way. */
export const SLOW = 300

/** How a question goes out of which the member hears nothing. */
export const UNSEEN: Options = { background: true }

export interface Freshness {
  /** Others change it, too: it is asked for again whenever the page shows. */
  live?: boolean
}

/**
 * Asks again when the page shows after something may have changed, or when the mall has refused what was sent from it,
 * and what failed in any case; a refused visitor only once they are logged in. Returns what notes that a question goes
 * out now.
 */
export function useFresh(
  state: { loading: boolean; failure?: Failure },
  reload: () => unknown,
  { live = false }: Freshness = {},
) {
  const { isOnTop, onShow } = usePage()
  let asked = -1
  onShow(() => {
    if (asked < 0) return
    const { failure, loading } = state
    if (failure?.kind === 'login' ? isLogin() : failure || (live && !loading) || asked !== changeCount()) void reload()
  })
  watch(refusals, () => isOnTop() && asked >= 0 && asked !== changeCount() && void reload())
  return () => (asked = changeCount())
}
