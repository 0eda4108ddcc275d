import { Unanswered } from '@/session/request'
import { useSendOnce } from '@/shared/requests/use-send-once'
import type { Loading } from '@/shared/requests/use-load'
import { toast } from '@/shell/feedback'

interface Line {
  goods_id: number
  attr_id: number
  num: number
}

/**
 * Adds products to the cart that has these lines, then reloads the lines in the background. If the answer is lost, the
 * cart tells whether the products arrived, before they are sent again.
 */
export function usePutIntoCart(lines: Loading<Line[]>, done = '购物车加入成功') {
  const sendOnce = useSendOnce()
  /** The reload after the last addition. */
  let cartReload: Promise<void> | undefined

  return async ({ goods_id, attr }: { goods_id: number; attr: number }, put: () => Promise<unknown>) => {
    const count = () =>
      (lines.data ?? []).reduce(
        (sum, line) => sum + (line.goods_id === goods_id && line.attr_id === attr ? line.num : 0),
        0,
      )
    await cartReload
    // The count has to include earlier additions. After a lost answer they would be taken for this one.
    if (lines.data === undefined || lines.failure) await lines.reload()
    const before = count()
    async function isThere() {
      await lines.reload()
      if (lines.failure?.kind === 'network') throw new Unanswered(lines.failure)
      return count() > before
    }
    await sendOnce({ send: put, hasArrived: isThere, arrivedText: done })
    toast(done)
    cartReload = lines.reload()
    // In an object, since the caller's `await` would also wait for a bare promise.
    return { cartReload }
  }
}
