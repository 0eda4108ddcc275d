import { usePage } from '@/shell/use-page'
import { keepReferrer, readShareScene } from './referrer'

/**
 * Reads the link to a product page, and stores the referrer (`pid`) and where the link was shared (`source`). `rest`:
 * further fields of a mini-program code.
 */
export function useGoodsEntry() {
  const { query } = usePage()
  const [proId, source, pid, ...rest] = query.scene ? readShareScene(query) : [query.proId, query.source, query.pid]
  keepReferrer(pid, { source })
  return { proId: Number(proId) || 0, pid, rest }
}
