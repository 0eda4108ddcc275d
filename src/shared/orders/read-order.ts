import type { Order, OrderItem, OrderStatus } from '@/server/order'
import { words } from '@/session/mall-config'
import { type Fact, facts } from '@/shared/layout/FactList.vue'
import { must } from '@/shared/requests/use-action'
import { cents, formatNumber, signed } from '@/shared/texts/money'
import { dateFormat } from '@/shared/texts/time'
import type { Query } from '@/shell/address'
import type { IconName } from '@/shell/icons'
import type { OrderAction, OrderSummary, OrderView, SoldGoods } from './order-view'

/** An order with its codes as numbers, so that they compare, and its lines under one name. */
export type ReadOrder<Entry extends Order = Order> = Entry & {
  lines: OrderItem[]
  /** How the buyer gets it: by courier, at a store, as a service, or at once as a coupon. */
  kind: 'sent' | 'pickup' | 'service' | 'coupon'
}

/** `kind` is for pages that have one kind of orders only: their lines need not say it. */
export function readOrder<Entry extends Order>(order: Entry, kind?: ReadOrder['kind']): ReadOrder<Entry> {
  must(order?.id, '没有找到订单')
  const bought = (order.order_goods_list || order.detail || [])
    // A line that doesn't say what was bought costs itself alone.
    .filter(({ goods_info }) => goods_info)
  // One mall writes what a piece costs, another what all pieces of the line do: the order's sum tells.
  const prices = bought.reduce((sum, { goods_info }) => sum + cents(goods_info.total_original_price), 0)
  const areSums = prices === cents(order.total_goods_original_price)
  const lines = bought.map(line => {
    const { total_original_price: price } = line.goods_info
    const num = line.goods_info.num || line.num
    return {
      ...line,
      num,
      goods_info: {
        ...line.goods_info,
        num,
        total_original_price: areSums && price && num > 1 ? formatNumber(Number(price) / num) : price,
      },
      diy_refund_status: line.diy_refund_status ?? line.refund_status,
    }
  })
  const known = ({ booking: 'service', e_coupon: 'coupon' } as const)[lines[0]?.sign ?? '']
  return {
    ...order,
    status: order.status as OrderStatus,
    lines,
    kind: kind ?? known ?? (order.is_offline === 1 ? 'pickup' : 'sent'),
  }
}

/** The order that a page was opened for. */
export function orderIn({ orderId }: Query) {
  must(Number(orderId), '没有找到订单')
  return Number(orderId)
}

/** The state of a line whose refund was refused. */
export const REFUSED = 21

/** How far the money for a line has come back. */
export const returns: Record<number, string | undefined> = {
  10: '售后待处理',
  11: '退款已同意',
  12: '退款退货中',
  20: '已退款',
  [REFUSED]: '退款已拒绝',
}

export const soldGoods = ({
  goods_info: { name, pic_url, attr_list, total_original_price, num },
  sign,
  refund_status = 0,
}: Pick<OrderItem, 'goods_info'> & Partial<OrderItem>): SoldGoods => ({
  picture: pic_url,
  name,
  note: (attr_list ?? []).map(({ attr_name }) => attr_name).join(','),
  price: total_original_price,
  num,
  mark: sign === 'booking' ? '预约' : undefined,
  state: returns[refund_status],
})

const isOver = ({ status }: ReadOrder) => [5, 7, 8].includes(status)

/** Everything is in after-sale: nothing else is left to do. A line whose refund was refused goes on like the others. */
export const isReturned = ({ lines }: ReadOrder) =>
  lines.length > 0 && lines.every(line => line.diy_refund_status && line.refund_status !== REFUSED)

/** Paid for a group that still misses people. */
export const isFilling = ({ status, now_group_buy_status, active }: Order) =>
  status === 1 && now_group_buy_status === 1 && active !== undefined
const FILLING = '待分享'

/** Of an order in after-sale its own state says nothing. */
export const stateOf = (order: ReadOrder) =>
  isFilling(order) ? FILLING : isReturned(order) && order.status !== 7 ? '售后申请' : order.status_text

/** Of an order that waits for its payment, or was cancelled, nobody says that it was paid. */
const sumName = ({ status }: ReadOrder) => ({ 0: '需付款', 5: '合计' })[status as number] ?? '实付款'

/** What lists show of an order; the page adds where it leads and what can be done. */
export function summary(order: ReadOrder): Omit<OrderSummary, 'open' | 'actions'> {
  const pieces = order.lines.reduce((all, { num }) => all + (num || 0), 0)
  return {
    head: { name: order.created_at },
    state: isFilling(order) ? FILLING : order.status_text,
    over: isOver(order),
    goods: order.lines.map(soldGoods),
    delivery: { pickup: '门店自提', sent: '快递配送', service: '', coupon: '' }[order.kind] || order.send_type_text,
    sum: { name: `${pieces ? `共${pieces}件 ` : ''}${sumName(order)}`, price: order.total_pay_price },
  }
}

const titles = ['待付款', '待发货', '待收货', '待评价']
const hints: Partial<Record<OrderStatus, string>> = {
  1: '买家已付款',
  2: '发货14天后自动收货',
  3: '交易完成',
  5: '订单已取消',
}
const icons: Partial<Record<OrderStatus, IconName>> = {
  0: 'wallet',
  1: 'gift',
  2: 'truck',
  3: 'star',
  6: 'check',
  7: 'check',
  8: 'check',
}

/** The steps of each kind of order, with the state that each leads to. */
const ways = {
  sent: { 下单: 0, 付款: 1, 发货: 2, 收货: 3, 评价: 8 },
  pickup: { 下单: 0, 付款: 1, 取货: 3, 评价: 8 },
  service: { 下单: 0, 付款: 1, 服务: 3, 评价: 8 },
  coupon: { 下单: 0, 付款: 1, 激活: 8 },
}

function progressOf({ kind, status }: ReadOrder) {
  if (![0, 1, 2, 3, 8].includes(status)) return undefined
  const steps = Object.entries(ways[kind])
  return { steps: steps.map(([name]) => name), at: steps.findLastIndex(([, state]) => state <= status) }
}

/** What an order's own page says where the mall has no word for it. A coupon is delivered to nobody. */
const deliveries = { sent: '快递配送', pickup: '自提', service: '自提', coupon: '' }

/** A time that has come; some servers write seconds, others what they want to be read. */
const when = (name: string, at: string | number | undefined) =>
  facts([name, /^\d+$/.test(`${at}`) ? dateFormat(at) : at, at && at !== '0'])

export interface OrderExtras {
  /** What can be done with one of the goods. */
  line: (line: OrderItem) => Partial<SoldGoods>
  actions: OrderAction[]
  /** What the buyer was asked. */
  answers?: Fact[]
}

/** What the page of an order shows. */
export function fullOrder(order: ReadOrder, { line: more, actions, answers = [] }: OrderExtras): OrderView {
  const { status, lines, name, mobile, address } = order
  const isBack = isReturned(order)
  const awaitsVisit = order.kind === 'service' && [1, 2].includes(status)
  const goods = lines.map(line => ({
    ...soldGoods(line),
    ...(line.refund_status === 1 && isOver(order) && { state: '售后中' }),
    ...more(line),
  }))
  /** What else made it cheaper, such as a full basket: without it the sum can't be followed. */
  const others =
    cents(order.total_goods_original_price) +
    cents(order.express_price) -
    cents(order.member_deduction_price_total) -
    cents(order.score_deduction_price) -
    cents(order.coupon_discount_price) -
    cents(order.order_rand_amount) -
    cents(order.total_pay_price)
  return {
    title: isFilling(order) ? FILLING : (titles[status] ?? ''),
    state: {
      name: stateOf(order),
      hint:
        isBack && status !== 5
          ? undefined
          : awaitsVisit
            ? '等待服务'
            : isFilling(order)
              ? '人满后发货，快邀请好友吧'
              : order.kind === 'pickup' && status === 2
                ? '商品已备好，请到店自提'
                : status
                  ? hints[status]
                  : order.cancel_at && order.cancel_at !== '0'
                    ? `${dateFormat(order.cancel_at)} 后关闭订单`
                    : undefined,
      icon: awaitsVisit ? 'clock' : order.kind === 'pickup' && status === 2 ? 'store' : icons[status],
    },
    progress: isBack ? undefined : progressOf(order),
    to: { name, mobile, address },
    goods,
    facts: [
      { name: '订单编号', value: order.order_no, copy: true },
      ...when('创建时间', order.created_at),
      ...when('支付时间', order.pay_at),
      ...(order.kind === 'sent' ? when('发货时间', order.send_at) : []),
      ...when('确认收货', order.confirm_at),
      ...(status === 5 ? when('取消时间', order.cancel_at) : []),
      ...facts(['配送方式', order.send_type_text || deliveries[order.kind], status >= 2]),
      ...answers,
      { name: '买家留言', value: order.remark || '无' },
    ],
    amounts: facts(
      ['订单金额', signed('', order.total_goods_original_price)],
      ['会员抵扣', signed('- ', order.member_deduction_price_total), cents(order.member_deduction_price_total)],
      [`${words.points}抵扣`, signed('- ', order.score_deduction_price), cents(order.score_deduction_price)],
      ['优惠券', signed('- ', order.coupon_discount_price)],
      ['运费', signed('+ ', order.express_price)],
      ['随机立减', signed('- ', order.order_rand_amount), cents(order.order_rand_amount) > 0],
      ['其他优惠', signed('- ', others / 100), order.total_pay_price && others > 0],
    ),
    paid: { name: sumName(order), price: order.total_pay_price },
    actions: isBack ? [] : actions,
  }
}
