import { watch } from 'vue'
import { Unanswered } from '@/session/request'
import type { Loading } from '@/shared/requests/use-load'
import { useSendOnce } from '@/shared/requests/use-send-once'
import { cover } from '@/shell/cover'
import { toast } from '@/shell/feedback'
import { runOnShow } from '@/shell/stack'
import { usePage } from '@/shell/use-page'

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
  /** The last addition without an answer, by SKU: its quantity, and how many pieces the cart had before. */
  const unanswered = new Map<number, { num: number; before: number }>()
  const { isOnTop, onHide } = usePage()
  // Who adds the product again after another page, such as the cart, wants one more.
  onHide(() => unanswered.clear())
  /** What was added since the lines were loaded. */
  let added: Line[] = []
  watch(
    () => lines.data,
    () => (added = []),
    { flush: 'sync' },
  )

  return async (
    { goods_id, attr, num }: { goods_id: number; attr: number; num: number },
    put: () => Promise<unknown>,
  ) => {
    const count = () =>
      [...(lines.data ?? []), ...added].reduce(
        (sum, line) => sum + (line.goods_id === goods_id && line.attr_id === attr ? line.num : 0),
        0,
      )
    /** Nothing can be tapped meanwhile: an order would lack this product. */
    const look = () => lines.reload().finally(isOnTop() ? cover() : undefined)
    // Without the cart, what was in it before would be taken for this addition after a lost answer.
    if (lines.data === undefined || lines.failure) await look()
    const last = unanswered.get(attr)
    // Another quantity is another addition.
    const mayHaveArrived = last?.num === num
    const sendOnce = useSendOnce({ mayHaveArrived })
    const before = mayHaveArrived ? last.before : count()
    async function hasArrived() {
      await look()
      if (lines.failure?.kind === 'network') throw new Unanswered(lines.failure)
      return count() > before
    }
    try {
      await sendOnce({ send: put, hasArrived, arrivedText: done })
    } catch (error) {
      if (error instanceof Unanswered) unanswered.set(attr, { num, before })
      throw error
    }
    unanswered.delete(attr)
    added.push({ goods_id, attr_id: attr, num })
    toast(done)
    // The member has gone back meanwhile. The page in front may be the cart, loaded before this addition.
    if (!isOnTop()) runOnShow()
    // In an object, since the caller's `await` would also wait for a bare promise.
    return { cartReload: lines.reload() }
  }
}
