import { OrderStatus } from '../../src/server/order.ts'
import { type ChainOrderRecord, type ChainOrderExtra, chainApi, DeliveryType } from '../../src/server/chain.ts'
import { answer, onEveryRequest, pageOf, refuse } from '../answer.ts'
import { HOUR, MINUTE, now, timeOf, timeText } from '../clock.ts'
import { move } from '../ledger.ts'
import { type Member, memberById } from '../members.ts'
import { isStaffed } from '../merchants.ts'
import { cents } from '../money.ts'
import { isReceived, piecesKept, paidForGoods } from '../order-book.ts'
import {
  findOrder,
  findSale,
  hasOpenRefund,
  isPrivate,
  type KeptOrder,
  addPastOrders,
  pickupCode,
  setStatus,
  ship,
} from '../orders.ts'
import { pastOrder } from '../past-orders.ts'
import { programme } from '../programmes.ts'
import { qrCode } from '../qr.ts'
import { addReview } from '../reviews.ts'
import { couriers } from '../shopping/refunds.ts'
import { type Chain, chains, joined } from './chains.ts'
import { pointInUse } from './points.ts'

const personOf = (id: number) => {
  const { nickname, avatar } = memberById(id)
  return { nickname, avatar_url: avatar }
}
/** The seller sees the buyer's phone number. */
const buyerOf = ({ buyer }: KeptOrder) => ({ ...personOf(buyer), mobile: memberById(buyer).mobile })

/** Turns an order into a chain order. */
export function join(
  order: KeptOrder,
  chain: Chain,
  delivery: DeliveryType,
  point = chain.delivery.open_pick_up ? pointInUse(chain.delivery.pick_up_id) : undefined,
) {
  joined.set(order, { chain, delivery })
  order.isSupplied = Boolean(suppliedIn(order))
  for (const { goods_info } of order.detail!)
    goods_info.attr_list = (goods_info.attr_list ?? []).filter(({ attr_name }) => attr_name !== '默认')
  order.send_type_text = delivery === DeliveryType.courier ? '快递配送' : point ? '客户自提' : '无需物流'
  order.more = (toSeller): { send_type: number; created_at_time: number; plugin_data: ChainOrderExtra[] } => ({
    send_type: delivery,
    created_at_time: timeOf(order.created_at),
    plugin_data: [
      {
        relay: {
          pick_code: toSeller ? undefined : pickupCode(order),
          pickUp: point,
          userinfo: buyerOf(order),
          relayUser: personOf(chain.owner),
        },
      },
    ],
  })
}

/** Orders for pickup can be handed over as soon as they are paid. */
const awaitsPickup = (order: KeptOrder) =>
  joined.get(order)?.delivery === DeliveryType.pickup &&
  (order.status === OrderStatus.unsent || order.status === OrderStatus.sent)

/** When buyers opened their pickup codes. */
const shown = new Map<KeptOrder, number>()

/** The organiser's share for products of the mall. */
const COMMISSION = 0.1

/** The organiser's income from an order once it is received, refunds deducted. */
export function organiserShare(order: KeptOrder) {
  const kept = paidForGoods(order)
  if (!isPrivate(order)) return cents(kept * COMMISSION) / 100
  return kept && cents(kept + Number(order.express_price) - supplyCost(order)) / 100
}

const suppliedIn = (order: KeptOrder) => joined.get(order)!.chain.goods.find(({ supplied }) => supplied)?.supplied

/** The supplier's share of an order, refunds deducted, with the postage. */
const supplyCost = (order: KeptOrder) =>
  order.detail!.reduce(
    (sum, line) => {
      const costs = joined.get(order)!.chain.goods.find(({ goods }) => goods.id === line.goods_id)?.supplied?.costs
      return sum + piecesKept(order, line) * (costs?.get(line.goods_info.attr_list[0]?.attr_name ?? '') ?? 0)
    },
    suppliedIn(order) ? Number(order.express_price) : 0,
  )

const joinedOrders = () => [...joined.keys()]

onEveryRequest(joinedOrders, order => {
  // Demo sellers hand over a minute after the buyer has opened the pickup code.
  if (awaitsPickup(order) && !isStaffed(order.seller()) && now() - (shown.get(order) ?? Infinity) > MINUTE)
    setStatus(order, OrderStatus.received)
  // Self-sold products can't be reviewed, so their orders are complete.
  if (order.status === OrderStatus.received && isPrivate(order)) setStatus(order, OrderStatus.done)
})

for (const [title, isOwn] of [
  ['接龙货款', true],
  ['接龙帮卖佣金', false],
] as const)
  programme({
    title,
    kind: 'relay',
    orders: () => joinedOrders().filter(order => isPrivate(order) === isOwn),
    shares: order => [{ to: joined.get(order)!.chain.owner, amount: organiserShare(order) }],
  })

/** What suppliers have been paid so far, by order. */
const passedOn = new Map<KeptOrder, number>()
onEveryRequest(joinedOrders, order => {
  const supplier = suppliedIn(order)?.by
  const cost = isReceived(order) ? supplyCost(order) : 0
  const rest = cents(cost - (passedOn.get(order) ?? 0)) / 100
  const organiser = memberById(joined.get(order)!.chain.owner).nickname
  if (supplier && rest) move(supplier, 'balance', rest, '团供货货款', 'order', order.order_no, organiser)
  passedOn.set(order, cost)
})

function shownTo(member: Member, order: KeptOrder): ChainOrderRecord {
  const { chain, delivery } = joined.get(order)!
  const sells = order.seller() === member
  return {
    ...order,
    token: sells ? undefined : order.token,
    mch_id: 0,
    send_type: delivery,
    sale_status: hasOpenRefund(order) ? 1 : 0,
    total_goods_price: order.total_goods_original_price,
    created_at_time: timeOf(order.created_at),
    user: sells ? buyerOf(order) : personOf(chain.owner),
    relayOrder: isPrivate(order)
      ? { relay_type: chain.goods[0]!.type, delivery_type: delivery, pick_code: sells ? undefined : pickupCode(order) }
      : [],
  }
}

answer(chainApi.orders, ({ status, delivery_type, is_relay_user, page, limit }, { member }) => {
  const isIts = (order: KeptOrder) => (Number(is_relay_user) ? order.seller() === member : order.buyer === member.id)
  const found = joinedOrders()
    .filter(isIts)
    .filter(one => status === undefined || one.status === Number(status))
    .filter(one => !delivery_type || joined.get(one)!.delivery === Number(delivery_type))
    .toSorted((one, other) => other.created_at.localeCompare(one.created_at) || other.id - one.id)
  return pageOf(
    found.map(order => shownTo(member, order)),
    page,
    limit,
  )
})

answer(chainApi.confirm, ({ order_id }, visit) => {
  const mine = findOrder(visit.member, order_id)
  if (mine.status !== OrderStatus.sent || joined.get(mine)?.delivery !== DeliveryType.courier)
    refuse('订单当前不能确认收货')
  setStatus(mine, isPrivate(mine) ? OrderStatus.done : OrderStatus.received)
  visit.msg = '确认收货成功'
  return null
})

answer(chainApi.pickupCode, ({ id }, { member }) => {
  const mine = findOrder(member, id)
  if (!awaitsPickup(mine)) refuse('商品还不能提取')
  if (!shown.has(mine)) shown.set(mine, now())
  return qrCode(JSON.stringify({ pickCode: pickupCode(mine) }))
})

answer(chainApi.review, ({ order_id, commentData }, visit) => {
  const mine = findOrder(visit.member, order_id)
  if (mine.status !== OrderStatus.received || isPrivate(mine)) refuse('订单当前不能评价')
  const { order_detail_id, grade_level, content, pic_list } = JSON.parse(commentData) as {
    order_detail_id: number
    grade_level: number
    content: string
    pic_list: string[]
  }
  const line = mine.detail!.find(({ id }) => id === Number(order_detail_id)) ?? refuse('订单商品不存在')
  addReview(visit.member, line.goods_id, { score: grade_level, content, pic_url: pic_list })
  setStatus(mine, OrderStatus.done)
  visit.msg = '评论成功'
  return null
})

answer(chainApi.couriers, () => ({ list: couriers.map((name, at) => ({ name, code: `courier-${at + 1}` })) }))

const saleOf = (member: Member, id: number) => {
  const sale = findSale(member, id)
  return sale && joined.has(sale) ? sale : refuse('订单不存在')
}

answer(chainApi.send, ({ order_id, express_no, express, express_code }, visit) => {
  const sale = saleOf(visit.member, order_id)
  if (sale.status !== OrderStatus.unsent || joined.get(sale)!.delivery !== DeliveryType.courier)
    refuse('订单当前不能发货')
  if (!/^[A-Za-z0-9-]{6,30}$/.test(String(express_no).trim())) refuse('请输入正确的快递单号')
  if (!couriers.includes(express)) refuse('请选择快递公司')
  ship(sale, timeText(), { express_no: String(express_no).trim(), express, express_code })
  visit.msg = '发货成功'
  return null
})

answer(chainApi.handOver, ({ id, pick_code }, visit) => {
  const sale = saleOf(visit.member, id)
  if (!awaitsPickup(sale)) refuse('订单当前不能核销')
  if (String(pick_code).trim() !== pickupCode(sale)) refuse('提货码不正确')
  setStatus(sale, OrderStatus.done)
  visit.msg = '核销成功'
  return null
})

// Suppliers who ship each order do it after a minute.
onEveryRequest(joinedOrders, order => {
  const isTheirs =
    order.status === OrderStatus.unsent &&
    !hasOpenRefund(order) &&
    joined.get(order)!.delivery === DeliveryType.courier &&
    suppliedIn(order)
  if (isTheirs && now() - timeOf(order.pay_at) > MINUTE) ship(order)
})

/** Past orders: the first member has one in each state. */
addPastOrders(() => {
  const buy = (
    buyer: number,
    chainId: number,
    nth: number,
    delivery: DeliveryType,
    status: OrderStatus,
    ago: number,
  ) => {
    const chain = chains().find(({ id }) => id === chainId)!
    const point = delivery === DeliveryType.pickup ? pointInUse(chain.delivery.pick_up_id) : undefined
    const address = point && [point.province, point.city, point.county, point.address].join(' ')
    const options = { seller: memberById(chain.owner), address, byHand: Boolean(point) }
    const times = { sent: HOUR, received: 2 * HOUR, cancelled: HOUR }
    const order = pastOrder(memberById(buyer), [chain.goods[nth]!.goods], status, ago, { ...options, ...times })
    join(order, chain, delivery, point)
    return order
  }
  const { courier, pickup } = DeliveryType
  const { cancelled, done, sent, unpaid, unsent } = OrderStatus
  return [
    buy(1, 1, 1, pickup, unpaid, 6 * MINUTE),
    buy(1, 3, 1, courier, unsent, 50 * MINUTE),
    buy(1, 1, 0, pickup, sent, 2 * HOUR),
    buy(1, 3, 0, courier, sent, 2.5 * HOUR),
    buy(1, 3, 1, courier, cancelled, 2.8 * HOUR),
    buy(3, 2, 0, courier, unsent, 40 * MINUTE),
    buy(5, 2, 1, pickup, sent, 3 * HOUR),
    buy(6, 2, 0, pickup, unsent, 9 * HOUR),
    buy(4, 2, 1, pickup, done, 3 * HOUR),
    buy(7, 2, 0, pickup, done, 25 * HOUR),
    buy(1, 3, 0, courier, done, 2.9 * HOUR),
    buy(4, 1, 0, pickup, sent, 70 * MINUTE),
    buy(7, 1, 2, courier, unsent, 3 * HOUR),
    buy(8, 3, 1, courier, unsent, HOUR),
  ]
})
