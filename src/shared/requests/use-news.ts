import { usePage } from '@/shell/use-page'
import type { Loaded } from './use-load'
import type { PagedList } from './use-paged-list'

/**
 * Asks again and again while somebody waits for news. That the network is lost is told once: from then on this asks in
 * silence until there is an answer.
 */
export function useNews(
  from: Pick<Loaded<unknown> | PagedList<unknown>, 'loading' | 'failure' | 'reload' | 'look'>,
  ms: number,
  isAwaited: () => unknown = () => true,
) {
  usePage().every(ms, () => {
    if (from.loading || !isAwaited()) return undefined
    if (!from.failure) return from.reload()
    return from.failure.kind === 'network' ? from.look() : undefined
  })
}
