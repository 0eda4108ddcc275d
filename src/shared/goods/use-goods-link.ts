import { usePage } from '@/shell/use-page'
import { keepReferrer, readShareScene } from './referrer'

/**
 * Reads the link or QR code that led to a product page. Stores the referrer (`pid`) and where it was shared (`source`).
 * `rest`: what else the QR code holds, for pages that need more than the product's id.
 */
export function useGoodsLink() {
  const { query } = usePage()
  const [proId, source, pid, ...rest] = query.scene ? readShareScene(query) : [query.proId, query.source, query.pid]
  keepReferrer(pid, { source })
  return { proId: Number(proId) || 0, pid, rest }
}
