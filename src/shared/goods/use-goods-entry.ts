import { isId, isLogin, session } from '@/session/session'
import type { Query } from '@/shell/address'
import { usePage } from '@/shell/use-page'

type Kept = 'mallId' | 'pid' | 'source'

/** Whatever a link brings goes into every later request: only ids are kept, and no login goes to another mall. */
function keep(key: Kept, id: string | undefined) {
  if (isId(id) && !(key === 'mallId' && isLogin())) session[key].set(id!)
}

/** The fields of a mini-program code's `scene`, in the order of its page; the mall that it names is kept. */
export function readShareScene({ scene = '', mall_id }: Query): string[] {
  // "5,2,8" beside a mall id of its own, or "5,2,8&mall_id=3" in one text.
  const [fields = '', mall = ''] = scene.split('&')
  keep('mallId', mall_id ?? mall.split('=')[1])
  return fields.split(',')
}

/** Who sent the shopper, by what and from which mall: every request tells the mall. */
export function keepReferrer(pid: string | undefined, source: string | undefined, mallId?: string) {
  keep('mallId', mallId)
  keep('pid', pid)
  keep('source', source)
}

/** How a shopper came to a goods page: the goods, and who sent them from where, which every request tells the mall. */
export function useGoodsEntry() {
  const { query } = usePage()
  const [proId, source, pid, ...rest] = query.scene ? readShareScene(query) : [query.proId, query.source, query.pid]
  keepReferrer(pid, source)
  return { proId: Number(proId) || 0, pid, rest }
}
