import type { Buyer, DeskLine, DeskOrder } from '@/server/merchant'
import { endedOrders, openRefunds, OrderStatus } from '@/server/order'
import { words } from '@/session/mall-config'
import { facts } from '@/shared/layout/FactList.vue'
import type { SoldGoods } from '@/shared/orders/order-view'
import { refundTexts } from '@/shared/orders/read-order'
import { readEach } from '@/shared/requests/as-rows'
import { formatNumber, priceText, sum } from '@/shared/texts/money'

const goodsOf = ({ unit_price, goods_info: { name, pic_url, num, attr_list } }: DeskLine): SoldGoods => ({
  picture: pic_url,
  name,
  // All attributes, since whoever packs the goods has to know each one.
  note: (attr_list ?? []).map(({ attr_name }) => attr_name).join(' '),
  price: unit_price,
  num,
})

type Lines = Pick<DeskOrder, 'detail'>

/** The goods of a refund request. */
export const refundGoods = ({ detail }: Lines) => readEach(detail, goodsOf)

/** The goods of an order. Refunded ones carry their state, so that they aren't packed. */
export const orderGoods = ({ detail }: Lines) =>
  readEach(detail, line => ({ ...goodsOf(line), state: refundTexts[line.refund_status ?? 0] }))

/** Nothing may be shipped until open refunds are settled. */
export const hasOpenRefund = ({ detail }: Lines) =>
  (detail || []).some(({ refund_status = 0 }) => openRefunds.includes(refund_status))

export const buyerOf = (buyer?: Buyer) => ({
  name: buyer?.nickname,
  picture: buyer?.avatar_url,
  note: [`ID：${buyer?.id ?? 0}`, `手机号：${buyer?.mobile ?? ''}`],
})

/** The order's total. Some malls leave it out of the list: then the totals of the lines are added. */
export function totalOf({ total_pay_price, detail }: DeskOrder) {
  const linesTotal = sum(detail || [], ({ total_price }) => total_price)
  return total_pay_price ?? (linesTotal ? formatNumber(linesTotal) : undefined)
}

const states: Record<OrderStatus, string> = {
  [OrderStatus.unpaid]: '待付款',
  [OrderStatus.unsent]: '待发货',
  [OrderStatus.sent]: '已发货',
  [OrderStatus.received]: '待评价',
  [OrderStatus.cancelling]: '取消待处理',
  [OrderStatus.cancelled]: '已取消',
  [OrderStatus.inRefund]: '售后申请中',
  [OrderStatus.refunded]: '售后完成',
  [OrderStatus.done]: '已完成',
}

export const stateOf = ({ status }: DeskOrder) => ({
  state: states[status] ?? '',
  over: endedOrders.includes(status),
})

export const parcelFacts = ({ express, express_no }: { express?: string; express_no?: string }) => [
  { name: '快递公司', value: express || '暂时无法显示快递公司' },
  { name: '快递单号', value: express_no || '暂时无法显示快递单号' },
]

/** The amount paid and the deductions, for the page of an order. */
export const amountsOf = (
  order: Partial<Pick<DeskOrder, 'score_deduction_price' | 'coupon_discount_price' | 'total_pay_price'>>,
  totalName = '实际支付：',
) => ({
  amounts: facts(
    [`${words.points}抵扣`, priceText(order.score_deduction_price || 0, '-')],
    ['优惠券', priceText(order.coupon_discount_price || 0, '-')],
  ),
  // Left out if the mall sends none: 0.00 would say that nothing was paid.
  paid: { name: totalName, price: order.total_pay_price },
})
