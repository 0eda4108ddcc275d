import { usePage } from '@/shell/use-page'
import { keepReferrer, readShareScene } from './referrer'

/** The product id from a product page's link. Stores the referrer and the source. */
export function useGoodsEntry() {
  const { query } = usePage()
  const [proId, source, pid, ...rest] = query.scene ? readShareScene(query) : [query.proId, query.source, query.pid]
  keepReferrer(pid, source)
  return { proId: Number(proId) || 0, pid, rest }
}
