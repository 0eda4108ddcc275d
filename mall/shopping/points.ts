import { meanwhile } from '../answer.ts'
import { opened, timeOf } from '../clock.ts'
import { findGoods, pointsFor } from '../goods.ts'
import { move } from '../ledger.ts'
import { memberById } from '../members.ts'
import { isReceived, leftOf } from '../order-book.ts'
import { everyOrder, type KeptOrder } from '../orders.ts'

const given = new WeakMap<KeptOrder, number>()

/** What the pages of the goods promise, for all that the buyer has received and keeps; prizes bring nothing more. */
const owedFor = (order: KeptOrder) =>
  isReceived(order) && Number(order.total_pay_price)
    ? order.detail!.reduce((sum, line) => sum + pointsFor(findGoods(line.goods_id)) * leftOf(order, line), 0)
    : 0

meanwhile(everyOrder, order => {
  const owed = owedFor(order)
  // What was received before today has brought its points then.
  const before = given.get(order) ?? (owed && timeOf(order.confirm_at) < opened ? owed : 0)
  if (owed !== before)
    move(
      memberById(order.buyer),
      'score',
      owed - before,
      owed > before ? '购物赠送' : '购物赠送扣回',
      'reward',
      order.order_no,
    )
  given.set(order, owed)
})
