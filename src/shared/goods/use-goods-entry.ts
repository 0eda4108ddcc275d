import { isId, isLogin, session } from '@/session/session'
import type { Query } from '@/shell/address'
import { usePage } from '@/shell/use-page'

type StoredId = 'mallId' | 'pid' | 'source'

/** Stores an id from a link, which every later request sends. A logged-in member stays with their mall. */
function keep(key: StoredId, id: string | undefined) {
  if (isId(id) && !(key === 'mallId' && isLogin())) session[key].set(id!)
}

/** The fields of a mini-program code's `scene`, in an order that depends on the page. Stores the mall's id. */
export function readShareScene({ scene = '', mall_id }: Query): string[] {
  // The scene is "5,2,8" beside a separate `mall_id`, or "5,2,8&mall_id=3" with the mall's id in it.
  const [fields = '', mall = ''] = scene.split('&')
  keep('mallId', mall_id ?? mall.split('=')[1])
  return fields.split(',')
}

/** Stores the referrer, the source and the mall, which every request sends. */
export function keepReferrer(pid: string | undefined, source: string | undefined, mallId?: string) {
  keep('mallId', mallId)
  keep('pid', pid)
  keep('source', source)
}

/** The product id from a product page's link. Stores the referrer and the source. */
export function useGoodsEntry() {
  const { query } = usePage()
  const [proId, source, pid, ...rest] = query.scene ? readShareScene(query) : [query.proId, query.source, query.pid]
  keepReferrer(pid, source)
  return { proId: Number(proId) || 0, pid, rest }
}
