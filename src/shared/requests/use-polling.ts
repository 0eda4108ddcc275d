import type { PageOf } from '@/server/endpoint'
import { usePage } from '@/shell/use-page'
import type { Loaded } from './use-load'
import type { PagedList } from './use-paged-list'

/**
 * Every `ms` milliseconds, reloads if `needsReload`, which may ask the mall. A lost network is reported once: later
 * requests run in the background until one is answered.
 */
export function usePolling(
  from: Pick<Loaded<unknown> | PagedList<unknown>, 'loading' | 'failure' | 'reload' | 'reloadQuietly'>,
  ms: number,
  needsReload: () => unknown = () => true,
) {
  usePage().every(ms, async () => {
    const isFinal = from.failure && from.failure.kind !== 'network'
    // Asks twice whether it is loading: that may have begun while `needsReload` ran.
    if (from.loading || isFinal || !(await needsReload()) || from.loading) return undefined
    return from.failure ? from.reloadQuietly() : from.reload()
  })
}

/**
 * Whether a log has changed since it was loaded, by its first page, where new rows appear. A reload would ask for all
 * pages that the member has scrolled through.
 */
export async function hasNewRows<Row>(log: PagedList<Row>, firstPage: Promise<PageOf<Row>>) {
  const reply = await firstPage.catch(() => undefined)
  const first = reply?.list ?? []
  // Without an answer the log reloads, and shows why that fails; with one, it reloads to show no failure any more.
  return !reply || log.failure || JSON.stringify(first) !== JSON.stringify(log.rows.slice(0, first.length))
}
