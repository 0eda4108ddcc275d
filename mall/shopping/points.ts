import { findGoods, pointsFor } from '../goods.ts'
import { leftOf } from '../order-book.ts'
import { everyOrder } from '../orders.ts'
import { programme } from '../programmes.ts'

/**
 * What the pages of the goods promise, for all that the buyer has received and keeps; prizes bring nothing more. Gives
 * what each order of a member brings.
 */
export const pointsOfOrders = programme({
  title: '购物赠送',
  kind: 'reward',
  account: 'score',
  orders: everyOrder,
  shares: (order, paid) => {
    const points = order.detail!.map(line => pointsFor(findGoods(line.goods_id)) * leftOf(order, line))
    return paid ? [{ to: order.buyer, amount: points.reduce((sum, each) => sum + each, 0) }] : []
  },
})
