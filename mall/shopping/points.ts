import { findGoods, pointsFor } from '../goods.ts'
import { piecesKept } from '../order-book.ts'
import { everyOrder } from '../orders.ts'
import { programme } from '../programmes.ts'

/** Points for products that the buyer has received and keeps. Prizes give none. Lists them by order. */
export const pointsOfOrders = programme({
  title: '购物赠送',
  kind: 'reward',
  account: 'score',
  orders: everyOrder,
  shares: (order, paid) => {
    const points = order.detail!.map(line => pointsFor(findGoods(line.goods_id)) * piecesKept(order, line))
    return paid ? [{ to: order.buyer, amount: points.reduce((sum, linePoints) => sum + linePoints, 0) }] : []
  },
})
