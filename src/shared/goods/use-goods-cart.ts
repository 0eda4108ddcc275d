import { reactive, toRef } from 'vue'
import { cartApi } from '@/server/cart'
import type { Sku } from '@/server/goods'
import { askMall } from '@/session/request'
import { isLogin } from '@/session/session'
import { usePutIntoCart } from '@/shared/cart/use-put-into-cart'
import type { PurchaseContext } from '@/shared/orders/order-data'
import { useLoad } from '@/shared/requests/use-load'

/**
 * Adds products to the cart from a product page, and counts the cart's lines. `context`: what led the shopper there.
 */
export function useGoodsCart(
  goods_id: number,
  mchId: () => number = () => 0,
  context: () => PurchaseContext = () => ({}),
) {
  const lines = useLoad(async () => (isLogin() ? (await askMall(cartApi.list)).list : []))
  const putIntoCart = usePutIntoCart(lines)

  async function add({ id: attr }: Sku, num: number) {
    const { source, sign, name } = context()
    const origin = source && { source: JSON.stringify(source), sign, name }
    const line = { goods_id, attr, num, mch_id: mchId(), ...origin }
    // When no answer comes, `putIntoCart` looks for the line in the cart.
    await putIntoCart(line, () => askMall(cartApi.add, line, { loading: true }))
  }

  return reactive({ count: toRef(() => lines.data?.length), add })
}
