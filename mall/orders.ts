import { randomUUID } from 'node:crypto'
import { type GroupOrder, GroupStatus } from '../src/server/group-buy.ts'
import {
  type MallOrderAsk,
  openRefunds,
  type Order,
  type OrderAsk,
  type OrderExpress,
  type OrderItem,
  OrderStatus,
  ParcelType,
  RefundStatus,
} from '../src/server/order.ts'
import { addresses, addressFor, wholeAddress } from './addresses.ts'
import { onEveryRequest, refuse, sharedList } from './answer.ts'
import { DAY, dayText, now, timeOf, timeText } from './clock.ts'
import { type StockedGoods, takeStock } from './goods.ts'
import { type Account, type Holder, move } from './ledger.ts'
import type { Member } from './members.ts'
import type { Merchant } from './merchants.ts'
import { sum, yuan } from './money.ts'
import { refundOrder } from './order-book.ts'
import { checkShownPrice, grouped, type OrderTerms, SHOPPING_GOLD, splitBySeller, goodsTotal } from './pricing.ts'

/**
 * An order as the mall stores it, one record for buyer and seller. Its lines stand under both names that the client
 * reads. Replies contain the whole record without its functions, so members appear only by id.
 */
export interface KeptOrder extends Order, Partial<Pick<GroupOrder, 'now_group_buy_status' | 'active'>> {
  token: string
  /** The buyer's id. */
  buyer: number
  /** A merchant, a store or a member. */
  seller: () => Holder
  /** Sold by a member and shipped by a supplier, who also handles returns. */
  isSupplied?: boolean
  /** Orders that were placed together share this number, and are paid together. */
  purchase: number
  /** The sides that have deleted the order from their list. */
  hiddenFrom: ('buyer' | 'seller')[]
  /** The account that was charged, unless it was the balance or a payment app. */
  paidFrom?: Account
  /** Points and shopping gold that were spent. */
  spent: [Account, number][]
  /** The share of the price that remains after coupons, from 0 to 1, by goods id. */
  reduced?: Record<number, number>
  /** Returned pieces, by line id. */
  returned: Record<number, number>
  /** Restores the stock. */
  putBack?: (line: OrderItem, num: number) => void
  freeCoupons?: () => void
  /** The contest that the order counts for, and the member who shared it. */
  contest?: { sharer: number; activity: number }
  /** Id of the short video in which it was bought. */
  video?: number
  /** Ids of the courses included. */
  courses?: number[]
  /** Id of the live room in which it was bought. */
  live?: number
  /** Id of the request for help that it donates to. */
  help?: number
  /** Further fields that a programme adds, for the buyer or for the member who sells it. */
  more?: (toSeller: boolean) => object
  /** Bought at a store's counter: received as soon as it is paid. */
  atCounter?: boolean
  /** Delivers at once after the payment, or refuses before any money moves. */
  deliver?: () => void
  /** Why a line can't be refunded any more. */
  final?: (line: OrderItem) => string | false
}

const statusTexts: Record<OrderStatus, string> = {
  [OrderStatus.unpaid]: '待付款',
  [OrderStatus.unsent]: '待发货',
  [OrderStatus.sent]: '待收货',
  [OrderStatus.received]: '待评价',
  [OrderStatus.cancelling]: '申请取消',
  [OrderStatus.cancelled]: '已取消',
  [OrderStatus.inRefund]: '售后中',
  [OrderStatus.refunded]: '售后完成',
  [OrderStatus.done]: '已完成',
}

export function setStatus(order: Order, status: OrderStatus, at = timeText()) {
  order.status = status
  order.status_text = statusTexts[status]
  if (status === OrderStatus.unsent) order.pay_at = at
  if (status === OrderStatus.sent) order.send_at = at
  if (status === OrderStatus.received || status === OrderStatus.done) order.confirm_at ||= at
  if (status === OrderStatus.cancelled) order.cancel_at = at
}

export const isOpenRefund = ({ refund_status }: OrderItem) => openRefunds.includes(refund_status)

/** A refund is open: the goods may not be handed over. */
export const hasOpenRefund = ({ detail }: KeptOrder) => detail!.some(isOpenRefund)

/** Cancels an order and refunds everything. */
export function cancelOrder(order: KeptOrder, title?: string) {
  refundOrder(order, { title })
  setStatus(order, OrderStatus.cancelled)
}

export const TIME_TO_PAY = DAY
/** The id of a district to which nothing is delivered, to try that refusal. */
const OUT_OF_REACH = 511_181

/** All orders, including sales between members. New orders are added to this list. */
export const everyOrder = sharedList<KeptOrder>()

/** Adds orders from before today. */
export const addPastOrders = everyOrder.beginWith

/** Confirms receipt automatically two weeks after shipping. */
export function confirmAutomatically(order: Order) {
  const at = timeOf(order.send_at) + 14 * DAY
  if (order.status === OrderStatus.sent && order.detailExpress && at <= now())
    setStatus(order, OrderStatus.received, timeText(at))
}

onEveryRequest(everyOrder, order => {
  if (order.status === OrderStatus.unpaid && order.cancel_at < timeText()) cancelOrder(order)
  if (!hasOpenRefund(order)) confirmAutomatically(order)
})

/** Orders from the mall and its merchants, without sales between members. Programmes reward only these. */
export const shopOrders = () => everyOrder().filter(order => !isPrivate(order))
export const isPrivate = ({ seller }: KeptOrder) => 'nickname' in seller()

const boughtBy = ({ id }: Member) =>
  everyOrder().filter(({ buyer, hiddenFrom }) => buyer === id && !hiddenFrom.includes('buyer'))

/** A member's orders, without purchases from other members. */
export const orders = (member: Member) => boughtBy(member).filter(order => !isPrivate(order))

/** Orders that a member can ask a refund for. Sales between members have none, unless a supplier stands behind them. */
export const refundableOrders = (member: Member) =>
  boughtBy(member).filter(order => !isPrivate(order) || order.isSupplied)

/** A seller's orders. Group orders appear once the group is full. */
export const soldBy = (by: Holder) =>
  everyOrder().filter(
    ({ seller, now_group_buy_status }) => seller() === by && now_group_buy_status !== GroupStatus.open,
  )

/** Removes an order that failed, such as one whose payment was refused at the counter. */
export function removeOrder(order: KeptOrder) {
  cancelOrder(order)
  everyOrder().splice(everyOrder().indexOf(order), 1)
}

/** Places an order for each seller, reduces the stock, and spends coupons and points. All orders are paid together. */
export function placeOrder(
  member: Member,
  ask: OrderAsk & Partial<Pick<MallOrderAsk, 'pk_info'>> & { list: { remark?: string }[] },
  terms: OrderTerms = {},
): KeptOrder[] {
  // Creates past orders first, so that they have the lower ids.
  const all = everyOrder()
  const { pickup, reaches = ({ district_id }) => Number(district_id) !== OUT_OF_REACH } = terms
  const address = addressFor(addresses(member), ask.user_address_id)
  if (!pickup && !address) refuse('请添加收货地址!')
  // The address may have been deleted on another phone: don't use the default one in its place.
  if (!pickup && Number(ask.user_address_id) && address!.id !== Number(ask.user_address_id))
    refuse('收货地址已不存在，请重新选择')
  if (!pickup && !address!.detail) refuse('请先完善收货地址')
  if (!pickup && !reaches(address!)) refuse('收货地址超出配送范围')
  const parts = splitBySeller(member, ask, terms)
  for (const { goods } of parts.flatMap(({ lines }) => lines))
    if (goods.soldOnly && !terms.sellsApart) refuse(goods.soldOnly)
  for (const { shown } of parts)
    for (const { coupon } of shown.same_goods_list) if (coupon?.coupon_error) refuse(coupon.coupon_error)
  checkShownPrice(member, parts, terms)

  const placed = parts.map(({ seller, lines, coupons, full, points, gold, shown }) => {
    const discounted = sum(shown.same_goods_list, ({ total_price }) => total_price)
    const order = newOrder(member, {
      seller,
      lines: shown.same_goods_list.flatMap(({ goods_id, goods_list }) =>
        goods_list.map(line => ({ ...line, goods_id })),
      ),
      name: address?.name ?? member.nickname,
      mobile: address?.mobile ?? member.mobile,
      address: pickup ?? wholeAddress(address!),
      remark: ask.list[0]?.remark ?? '',
      full,
      total: Number(shown.total_price),
    })
    order.express_price = shown.express_price
    order.score_deduction_price = shown.score.deduction_price
    order.coupon_discount_price = yuan(full - discounted)
    order.reduced = Object.fromEntries(
      shown.same_goods_list.map(({ goods_id, goods_list, total_price }) => [
        goods_id,
        Number(total_price) / (goodsTotal(goods_list) || 1),
      ]),
    )
    for (const { goods, sku, num } of lines) takeStock(goods, sku, num)
    for (const coupon of coupons) coupon.is_use = 1
    order.spent = (
      [
        ['score', points],
        [SHOPPING_GOLD.code, gold],
      ] as [Account, number][]
    ).filter(([, amount]) => amount)
    for (const [account, amount] of order.spent) move(member, account, -amount, '购物抵扣', 'order', order.order_no)
    // Lines of the same goods stand together in the order, as in its form.
    const bought = grouped(lines, ({ id }) => id).flat()
    order.putBack = (line, num) => {
      const { goods, sku } = bought[order.detail!.indexOf(line)]!
      takeStock(goods, sku, -num)
    }
    order.freeCoupons = () => {
      for (const coupon of coupons) coupon.is_use = 0
    }
    if (ask.pk_info)
      order.contest = { sharer: Number(ask.pk_info.share_user_id), activity: Number(ask.pk_info.activity_id) }
    return order
  })
  if (placed.length > 1) {
    const purchase = ++count
    for (const order of placed) order.purchase = purchase
  }
  all.unshift(...placed)
  return placed
}

interface NewOrder {
  seller: Holder
  lines: {
    goods_id: number
    name: string
    num: number
    unit_price: string
    goods_attr: { pic_url: string }
    attr_list: { attr_name: string }[]
    sign?: string
  }[]
  name: string
  mobile: string
  address: string
  remark: string
  full: number
  total: number
}

/** Ids of orders, purchases and lines, unique in the mall. */
let count = 0
/** Lines below 10 are free for samples. */
let lineCount = 9

const shopOf = ({ id, name, logo }: Merchant): Order['store_data'] => ({
  id,
  mch_id: id,
  name,
  logo_img: logo,
  type: 'mch',
})

/** An unpaid order. Programmes with their own order forms use this, too. */
export function newOrder(member: Member, { seller, lines, full, total, ...rest }: NewOrder): KeptOrder {
  const id = ++count
  const items = lines.map((line): OrderItem => ({
    id: ++lineCount,
    goods_id: line.goods_id,
    num: line.num,
    goods_info: {
      name: line.name,
      pic_url: line.goods_attr.pic_url,
      attr_list: line.attr_list,
      total_original_price: yuan(line.unit_price),
      num: line.num,
    },
    refund_status: RefundStatus.none,
    diy_refund_status: 0,
    sign: line.sign ?? '',
  }))
  return {
    ...rest,
    id,
    token: randomUUID(),
    buyer: member.id,
    seller: () => seller,
    purchase: id,
    hiddenFrom: [],
    order_no: `D${dayText().replaceAll('-', '')}${String(member.id).padStart(3, '0')}${String(id).padStart(5, '0')}`,
    status: OrderStatus.unpaid,
    status_text: statusTexts[OrderStatus.unpaid],
    created_at: timeText(),
    pay_at: '',
    send_at: '',
    confirm_at: '',
    cancel_at: timeText(now() + TIME_TO_PAY),
    is_offline: 0,
    send_type_text: '快递配送',
    total_goods_original_price: yuan(full),
    member_deduction_price_total: '0.00',
    score_deduction_price: '0.00',
    coupon_discount_price: '0.00',
    express_price: '0.00',
    order_rand_amount: '0.00',
    total_pay_price: yuan(total),
    order_source: '',
    store_data: 'brands' in seller ? shopOf(seller as Merchant) : undefined,
    detail: items,
    order_goods_list: items,
    spent: [],
    returned: {},
  }
}

export const findOrder = (member: Member, id: number | string): KeptOrder =>
  boughtBy(member).find(order => order.id === Number(id)) ?? refuse('订单不存在')

/** A sale between members. */
export const findSale = (member: Member, id: number | string): KeptOrder | undefined =>
  everyOrder().find(order => order.id === Number(id) && order.seller() === member)

/** The unpaid orders for a number, which names an order or a purchase. */
export function findUnpaid(member: Member, id: number | string): KeptOrder[] {
  const own = boughtBy(member).filter(order => [order.id, order.purchase].includes(Number(id)))
  if (!own.length) refuse('订单不存在')
  const open = own.filter(({ status }) => status === OrderStatus.unpaid)
  if (own.some(order => !order.pay_at && order.now_group_buy_status === GroupStatus.complete))
    refuse('该团已满员，订单已取消，没有扣款')
  // Of a purchase, one order may have been cancelled on another phone: the cashier shows the sum of all.
  return open.length === own.length ? open : refuse('订单已支付或已取消')
}

/** The code to show for picking up goods. It can't be derived from the order number. */
export const pickupCode = ({ token }: KeptOrder) => String(parseInt(token.slice(0, 8), 16)).padStart(10, '0')

/** Order lines with one piece of each. */
export const onePieceOf = (goods: StockedGoods[]) =>
  goods.map(({ id, name, skus }) => {
    const { price, pic_url, attr_list } = skus[0]!
    return { goods_id: id, name, num: 1, unit_price: price, goods_attr: { pic_url }, attr_list }
  })

/** Shipping and receipt times by tracking number, also for parcels without an order. */
export const parcels = new Map<string, Pick<KeptOrder, 'send_at' | 'confirm_at'>>()

/** Local stores deliver by bicycle, without a courier. */
const BY_BICYCLE = {
  send_type: ParcelType.other,
  express: '',
  express_no: '',
  express_code: '',
  express_content: '店员骑车送来，大约 30 分钟，请留意电话',
}

/** Bought in a group that isn't full, or never was. */
export const isUnfinishedGroup = ({ now_group_buy_status: status }: KeptOrder) =>
  status === GroupStatus.open || status === GroupStatus.failed

/** Ships an order. */
export function ship(
  order: KeptOrder,
  at = timeText(),
  parcel: Partial<OrderExpress> = 'latitude' in order.seller() ? BY_BICYCLE : {},
) {
  if (isUnfinishedGroup(order)) refuse('拼团还未完成，暂不能发货')
  setStatus(order, OrderStatus.sent, at)
  order.detailExpress = [
    {
      id: order.id,
      send_type: ParcelType.courier,
      express_no: `XD${order.order_no.slice(1)}`,
      express_code: 'XD',
      express: '迅达快递',
      mobile: order.mobile,
      express_content: '',
      ...parcel,
    },
  ]
  parcels.set(order.detailExpress[0]!.express_no, order)
}
