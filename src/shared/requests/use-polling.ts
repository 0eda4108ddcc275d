import { usePage } from '@/shell/use-page'
import type { Loaded } from './use-load'
import type { PagedList } from './use-paged-list'

/**
 * Reloads every `ms` milliseconds while `isAwaited`. A lost network is reported once: later requests run in the background
 * until one is answered.
 */
export function usePolling(
  from: Pick<Loaded<unknown> | PagedList<unknown>, 'loading' | 'failure' | 'reload' | 'reloadQuietly'>,
  ms: number,
  isAwaited: () => unknown = () => true,
) {
  usePage().every(ms, () => {
    if (from.loading || !isAwaited()) return undefined
    if (!from.failure) return from.reload()
    return from.failure.kind === 'network' ? from.reloadQuietly() : undefined
  })
}
