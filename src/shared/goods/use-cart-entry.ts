import { reactive, toRef } from 'vue'
import { cart } from '@/server/cart'
import type { Sku } from '@/server/goods'
import { get, post, Unanswered } from '@/session/request'
import { isLogin } from '@/session/session'
import { smartParams } from '@/shared/orders/order-data'
import { useLoad } from '@/shared/requests/use-load'
import { toast } from '@/shell/feedback'

/** The way from a goods page into the cart, and how many lines are in there. */
export function useCartEntry(goods_id: number, mchId: () => number = () => 0) {
  const lines = useLoad(async () => (isLogin() ? (await get(cart.list)).list : []))
  const inCart = (attr: number) =>
    lines.data?.reduce((sum, line) => sum + (line.goods_id === goods_id && line.attr_id === attr ? line.num : 0), 0)

  async function add({ id: attr }: Sku, num: number) {
    const { source, sign, name } = smartParams.value
    const context = source && { source: JSON.stringify(source), sign, name }
    const before = inCart(attr)
    try {
      await post(cart.addCart, { goods_id, attr, num, mch_id: mchId(), ...context }, { loading: true })
    } catch (error) {
      if (!(error instanceof Unanswered)) throw error
      // Perhaps it is in there all the same: another tap would add it twice.
      await lines.reload()
      if (before === undefined || before === inCart(attr)) throw error
    }
    toast('购物车加入成功')
    await lines.reload()
  }

  return reactive({ count: toRef(() => lines.data?.length), add })
}
