import { endedOrders, type Order, type OrderItem, OrderStatus, RefundStatus } from '@/server/order'
import { words } from '@/session/mall-config'
import { type Fact, facts } from '@/shared/layout/FactList.vue'
import { must } from '@/shared/requests/use-action'
import { cents, formatNumber, priceText } from '@/shared/texts/money'
import { dateFormat } from '@/shared/texts/time'
import type { Query } from '@/shell/address'
import type { IconName } from '@/shell/icons'
import type { OrderAction, OrderSummary, OrderView, SoldGoods } from './order-view'

/** An order with its kind, and with its lines under one name. */
export type ReadOrder<Entry extends Order = Order> = Entry & {
  lines: OrderItem[]
  /** By courier, picked up at a store, a service, or a coupon. */
  kind: 'courier' | 'pickup' | 'service' | 'coupon'
}

/** `kind`: for pages with a single kind of order, whose lines may not name it. */
export function readOrder<Entry extends Order>(order: Entry, kind?: ReadOrder['kind']): ReadOrder<Entry> {
  must(order?.id, '没有找到订单')
  // Some malls fill only one of the two lists.
  const items = order.order_goods_list?.length ? order.order_goods_list : (order.detail ?? [])
  // A line without goods is left out.
  const bought = items.filter(({ goods_info }) => goods_info)
  // `total_original_price` is the price of one piece at some malls, of the whole line at others. The order's total tells.
  // Two pieces for ¥20 in all would otherwise read "¥20.00 x2", like ¥40.
  const priceTotal = bought.reduce((sum, { goods_info }) => sum + cents(goods_info.total_original_price), 0)
  const areLineTotals = priceTotal === cents(order.total_goods_original_price)
  const lines = bought.map(line => {
    const { total_original_price: price } = line.goods_info
    const num = line.goods_info.num || line.num
    return {
      ...line,
      num,
      goods_info: {
        ...line.goods_info,
        num,
        total_original_price: areLineTotals && price && num > 1 ? formatNumber(cents(price) / 100 / num) : price,
      },
      diy_refund_status: line.diy_refund_status ?? line.refund_status,
    }
  })
  const kindInLines = ({ booking: 'service', e_coupon: 'coupon' } as const)[lines[0]?.sign ?? '']
  return {
    ...order,
    status: order.status as OrderStatus,
    lines,
    kind: kind ?? kindInLines ?? (order.is_offline === 1 ? 'pickup' : 'courier'),
  }
}

/** The id of the order that a page was opened for. */
export function orderIdIn({ orderId }: Query) {
  must(Number(orderId), '没有找到订单')
  return Number(orderId)
}

/** The texts for the states of a line's refund. */
export const refundTexts: Record<number, string | undefined> = {
  [RefundStatus.requested]: '售后待处理',
  [RefundStatus.approved]: '退款已同意',
  [RefundStatus.awaitingReturn]: '退款退货中',
  [RefundStatus.refunded]: '已退款',
  [RefundStatus.refused]: '退款已拒绝',
}

export const soldGoods = ({
  goods_info: { name, pic_url, attr_list, total_original_price, num },
  refund_status = 0,
}: Pick<OrderItem, 'goods_info'> & Partial<OrderItem>): SoldGoods => ({
  picture: pic_url,
  name,
  note: (attr_list ?? []).map(({ attr_name }) => attr_name).join(','),
  price: total_original_price,
  num,
  state: refundTexts[refund_status],
})

export const isOver = ({ status }: ReadOrder) => endedOrders.includes(status)

/** All lines are refunded or in refund. Refused refunds don't count. */
export const isReturned = ({ lines }: ReadOrder) =>
  lines.length > 0 && lines.every(line => line.diy_refund_status && line.refund_status !== RefundStatus.refused)

/** The state on an order's own page, which also tells that everything is in refund. */
export const stateOf = (order: ReadOrder) =>
  isReturned(order) && order.status !== OrderStatus.refunded ? '售后申请' : order.status_text

/** The name of the total. Unpaid and cancelled orders don't say 实付款. */
const sumName = ({ status }: ReadOrder) =>
  status === OrderStatus.unpaid ? '需付款' : status === OrderStatus.cancelled ? '合计' : '实付款'

/** An order for a list. The page adds the link and the buttons. */
export function summary(order: ReadOrder): Omit<OrderSummary, 'open' | 'actions'> {
  const pieces = order.lines.reduce((total, { num }) => total + (num || 0), 0)
  return {
    head: { name: order.created_at },
    state: order.kind === 'service' && order.status === OrderStatus.unsent ? '待核销' : order.status_text,
    goods: order.lines.map(line => ({ ...soldGoods(line), mark: line.sign === 'booking' ? '预约' : undefined })),
    footnote: { pickup: '门店自提', courier: '快递配送', service: '', coupon: '' }[order.kind] || order.send_type_text,
    sum: { name: `${pieces ? `共${pieces}件 ` : ''}${sumName(order)}`, price: order.total_pay_price },
  }
}

const titles: Partial<Record<OrderStatus, string>> = {
  [OrderStatus.unpaid]: '待付款',
  [OrderStatus.unsent]: '待发货',
  [OrderStatus.sent]: '待收货',
  [OrderStatus.received]: '待评价',
}
/** The title of an order's own page. Orders that have ended have none. */
export const titleOf = ({ status }: ReadOrder) => titles[status] ?? ''

const hints: Partial<Record<OrderStatus, string>> = {
  [OrderStatus.unsent]: '买家已付款',
  [OrderStatus.sent]: '14天后自动收货',
  [OrderStatus.received]: '交易完成',
  [OrderStatus.cancelled]: '订单已取消',
}
const icons: Partial<Record<OrderStatus, IconName>> = {
  [OrderStatus.unpaid]: 'wallet',
  [OrderStatus.unsent]: 'gift',
  [OrderStatus.sent]: 'truck',
  [OrderStatus.received]: 'star',
  [OrderStatus.inRefund]: 'check',
  [OrderStatus.refunded]: 'check',
  [OrderStatus.done]: 'check',
}

const { unsent, sent } = OrderStatus

/** The delivery on an order's page, if the mall sends no text. */
const deliveries = { courier: '快递配送', pickup: '自提', service: '自提', coupon: '' }

/** A line for a time, unless it is missing. Some servers send seconds, others a finished text. */
const timeRow = (name: string, time: string | number | undefined) =>
  facts(time && [name, /^\d+$/.test(`${time}`) ? dateFormat(time) : time])

export interface OrderExtras {
  /** What a line gets beside or instead of its usual fields, such as a state or the button 退款. */
  line: (line: OrderItem) => Partial<SoldGoods>
  actions: OrderAction[]
  /** Shown below the usual facts, such as the buyer's answers to a store's questions. */
  moreFacts?: Fact[]
}

/** An order for its own page. */
export function fullOrder(order: ReadOrder, { line: extrasOf, actions, moreFacts = [] }: OrderExtras): OrderView {
  const { status, lines, name, mobile, address } = order
  const isAllReturned = isReturned(order)
  const awaitsVisit = order.kind === 'service' && (status === unsent || status === sent)
  const goods = lines.map(line => ({
    ...soldGoods(line),
    // `refundTexts` has no text for this refund. Until the order has ended, the order's own state tells enough.
    ...(line.refund_status === RefundStatus.underWay && isOver(order) && { state: '售后中' }),
    ...extrasOf(line),
  }))
  /** Discounts that the mall doesn't list, in cents. Without their row, the amounts wouldn't add up. */
  const otherDiscounts =
    cents(order.total_goods_original_price) +
    cents(order.express_price) -
    cents(order.member_deduction_price_total) -
    cents(order.score_deduction_price) -
    cents(order.coupon_discount_price) -
    cents(order.order_rand_amount) -
    cents(order.total_pay_price)
  return {
    title: titleOf(order),
    state: {
      name: stateOf(order),
      hint:
        (isAllReturned && status !== OrderStatus.cancelled) || (awaitsVisit && status === unsent)
          ? undefined
          : status
            ? hints[status]
            : order.cancel_at && `${order.cancel_at}后关闭订单`,
      icon: awaitsVisit ? 'clock' : order.kind === 'pickup' && status === sent ? 'store' : icons[status],
    },
    to: { name, mobile, address },
    goods,
    facts: [
      { name: '订单编号', value: order.order_no, copy: true },
      ...timeRow('创建时间', order.created_at),
      ...timeRow('支付时间', order.pay_at),
      ...(order.kind === 'service' ? [] : timeRow('发货时间', order.send_at)),
      ...timeRow('确认收货', order.confirm_at),
      ...(status === OrderStatus.cancelled ? timeRow('取消时间', order.cancel_at) : []),
      ...facts(status >= sent && ['配送方式', order.send_type_text || deliveries[order.kind]]),
      ...moreFacts,
      { name: '买家留言', value: order.remark || '无' },
    ],
    amounts: facts(
      ['订单金额', priceText(order.total_goods_original_price)],
      cents(order.member_deduction_price_total) && ['会员抵扣', priceText(order.member_deduction_price_total, '- ')],
      cents(order.score_deduction_price) && [`${words.points}抵扣`, priceText(order.score_deduction_price, '- ')],
      ['优惠券', priceText(order.coupon_discount_price, '- ')],
      ['运费', priceText(order.express_price, '+ ')],
      cents(order.order_rand_amount) > 0 && ['随机立减', priceText(order.order_rand_amount, '- ')],
      order.total_pay_price && otherDiscounts > 0 && ['其他优惠', priceText(otherDiscounts / 100, '- ')],
    ),
    paid: { name: sumName(order), price: order.total_pay_price },
    actions: isAllReturned ? [] : actions,
  }
}
