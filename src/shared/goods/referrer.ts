// A file of its own, since the home page needs this, but not use-goods-link.ts.
import { isId, isLogin, session } from '@/session/session'
import type { Query } from '@/shell/address'

type StoredId = 'mallId' | 'referrer' | 'source'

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

/** Stores the referrer (`pid`), where their link was shared (`source`), and the mall. Every request sends these. */
export function keepReferrer(pid: string | undefined, { source, mall_id }: { source?: string; mall_id?: string } = {}) {
  keep('mallId', mall_id)
  keep('referrer', pid)
  keep('source', source)
}
