import type { CartItem } from '@/server/cart'
import { Unanswered } from '@/session/request'
import type { Loading } from '@/shared/requests/use-load'
import { toast } from '@/shell/feedback'

/**
 * Puts goods into the cart that has these lines, which the page then asks for again. Without an answer they may be in
 * there: another tap would add more.
 */
export async function putIntoCart(
  lines: Loading<CartItem[] | undefined>,
  { goods_id, attr }: { goods_id: number; attr: number },
  put: () => Promise<unknown>,
) {
  const count = () =>
    lines.data?.reduce((sum, line) => sum + (line.goods_id === goods_id && line.attr_id === attr ? line.num : 0), 0)
  const before = count()
  try {
    await put()
  } catch (error) {
    if (!(error instanceof Unanswered)) throw error
    await lines.reload()
    if (before === undefined || before === count()) throw error
  }
  toast('购物车加入成功')
}
