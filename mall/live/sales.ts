import { OrderStatus } from '../../src/server/order.ts'
import { HOUR, now } from '../clock.ts'
import { findGoods } from '../goods.ts'
import { type Member, memberById } from '../members.ts'
import { paidForGoods } from '../order-book.ts'
import { addPastOrders } from '../orders.ts'
import { pastOrder } from '../past-orders.ts'
import { programme } from '../programmes.ts'
import { type Live, lives } from './lives.ts'

/** The anchor's share of sales in their lives. */
export const COMMISSION_RATE = 0.1

const earned = programme({
  title: '直播带货佣金',
  kind: 'live',
  shares({ live, buyer }, paid) {
    const ownerId = live && lives().find(({ id }) => id === live)?.ownerId
    return ownerId && ownerId !== buyer ? [{ to: ownerId, kind: live, amount: paid * COMMISSION_RATE }] : []
  },
})

/** Sales of an anchor, or of one live, without refunded ones; the newest first. */
export const salesOf = (member: Member, live?: Live) =>
  earned(member)
    .filter(({ isLost, kind }) => !isLost && (!live || kind === live.id))
    .map(({ order, amount: commission, isSettled }) => {
      // The first product stands for the whole order.
      const line = order.detail![0]!
      return { order, line, amount: paidForGoods(order), commission, isSettled }
    })

// Past orders; `hours` counts from the live's start.
const pastSales: [live: number, buyer: number, goods: number, status: OrderStatus, hours: number][] = [
  [1, 3, 20, OrderStatus.unsent, 0.3],
  [1, 2, 50, OrderStatus.unsent, 0.1],
  [2, 5, 65, OrderStatus.unsent, 0.5],
  [3, 5, 20, OrderStatus.sent, 1.2],
  [3, 4, 52, OrderStatus.sent, 0.4],
  [6, 4, 12, OrderStatus.done, 1.6],
  [6, 2, 58, OrderStatus.done, 0.8],
  [6, 3, 1, OrderStatus.done, 0.5],
]
addPastOrders(() =>
  pastSales.map(([live, buyer, goods, status, hours]) => {
    const { start } = lives().find(({ id }) => id === live)!
    const ago = now() - start - hours * HOUR
    return Object.assign(pastOrder(memberById(buyer), [findGoods(goods)], status, ago), { live })
  }),
)
