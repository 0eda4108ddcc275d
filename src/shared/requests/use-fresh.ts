import { watch } from 'vue'
import type { Options } from '@/session/request'
import { isLogin } from '@/session/session'
import { changeCount, refusals } from '@/shell/changes'
import { usePage } from '@/shell/use-page'
import type { Failure } from './failure'

/** After this time in milliseconds, data of the previous tab or filter is no longer shown while the next one loads. */
export const OLD_DATA_MS = 300

/** For requests whose failure isn't shown. */
export const IN_BACKGROUND: Options = { background: true }

export interface Freshness {
  /** Other people change the data, too: reloads whenever the page shows. */
  live?: boolean
}

/**
 * Reloads when the page shows after a change, after a failure, or after a login if that was missing, and when the mall
 * refuses a change that was sent from the page. Returns a function to call before each request.
 */
export function useFresh(
  state: { loading: boolean; failure?: Failure },
  reload: () => unknown,
  { live = false }: Freshness = {},
) {
  const { isOnTop, onShow } = usePage()
  /** The number of changes sent before the last request; -1 before the first one. */
  let changesBefore = -1
  onShow(() => {
    if (changesBefore < 0) return
    const { failure, loading } = state
    if (failure?.kind === 'login' ? isLogin() : failure || (live && !loading) || changesBefore !== changeCount())
      void reload()
  })
  watch(refusals, () => isOnTop() && changesBefore >= 0 && changesBefore !== changeCount() && void reload())
  return () => (changesBefore = changeCount())
}
