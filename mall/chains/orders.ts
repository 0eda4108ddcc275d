import { type ChainOrderRecord, type ChainOrderExtra, chainApi, DeliveryType } from '../../src/server/chain.ts'
import { OrderStatus } from '../../src/server/order.ts'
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
import { realAttributes } from './chain-goods.ts'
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
  order.isSupplied = Boolean(supplyTermsOf(order))
  for (const { goods_info } of order.detail!) goods_info.attr_list = realAttributes(goods_info.attr_list)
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
const codesOpenedAt = new Map<KeptOrder, number>()

/** The organiser's share of the price, for products of the mall. */
const COMMISSION_RATE = 0.1

/** The organiser's income from an order once it is received, refunds deducted. */
export function organiserShare(order: KeptOrder) {
  const paid = paidForGoods(order)
  if (!isPrivate(order)) return cents(paid * COMMISSION_RATE) / 100
  return paid && cents(paid + Number(order.express_price) - supplyCost(order)) / 100
}

/** The supplier's terms, if a supplier provides the products of the order's chain. */
const supplyTermsOf = (order: KeptOrder) => joined.get(order)!.chain.goods.find(({ supplied }) => supplied)?.supplied

/** The supplier's share of an order, refunds deducted, with the postage. */
const supplyCost = (order: KeptOrder) =>
  order.detail!.reduce(
    (sum, line) => {
      const costs = joined.get(order)!.chain.goods.find(({ goods }) => goods.id === line.goods_id)?.supplied?.costs
      return sum + piecesKept(order, line) * (costs?.get(line.goods_info.attr_list[0]?.attr_name ?? '') ?? 0)
    },
    supplyTermsOf(order) ? Number(order.express_price) : 0,
  )

const joinedOrders = () => [...joined.keys()]

onEveryRequest(joinedOrders, order => {
  // Demo sellers hand over a minute after the buyer has opened the pickup code.
  if (awaitsPickup(order) && !isStaffed(order.seller()) && now() - (codesOpenedAt.get(order) ?? Infinity) > MINUTE)
    setStatus(order, OrderStatus.done)
  if (order.status !== OrderStatus.received || !isPrivate(order)) return
  // What a member sells can't be reviewed, but a supplier's products can still be returned.
  if (order.isSupplied) order.status_text = '已收货'
  else setStatus(order, OrderStatus.done)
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
const paidToSupplier = new Map<KeptOrder, number>()
onEveryRequest(joinedOrders, order => {
  const supplier = supplyTermsOf(order)?.supplier
  const cost = isReceived(order) ? supplyCost(order) : 0
  const due = cents(cost - (paidToSupplier.get(order) ?? 0)) / 100
  const organiser = memberById(joined.get(order)!.chain.owner).nickname
  if (supplier && due) move(supplier, 'balance', due, '团供货货款', 'order', order.order_no, organiser)
  paidToSupplier.set(order, cost)
})

function recordFor(member: Member, order: KeptOrder): ChainOrderRecord {
  const { chain, delivery } = joined.get(order)!
  const isSeller = order.seller() === member
  return {
    ...order,
    token: isSeller ? undefined : order.token,
    mch_id: 0,
    send_type: delivery,
    sale_status: hasOpenRefund(order) ? 1 : 0,
    total_goods_price: order.total_goods_original_price,
    created_at_time: timeOf(order.created_at),
    user: isSeller ? buyerOf(order) : personOf(chain.owner),
    relayOrder: isPrivate(order)
      ? {
          relay_type: chain.goods[0]!.type,
          delivery_type: delivery,
          pick_code: isSeller ? undefined : pickupCode(order),
        }
      : [],
  }
}

answer(chainApi.orders, ({ status, delivery_type, is_relay_user, page, limit }, { member }) => {
  const belongsToMember = (order: KeptOrder) =>
    Number(is_relay_user) ? order.seller() === member : order.buyer === member.id
  const orders = joinedOrders()
    .filter(belongsToMember)
    .filter(order => status === undefined || order.status === Number(status))
    .filter(order => !delivery_type || joined.get(order)!.delivery === Number(delivery_type))
    .toSorted((a, b) => b.created_at.localeCompare(a.created_at) || b.id - a.id)
  return pageOf(
    orders.map(order => recordFor(member, order)),
    page,
    limit,
  )
})

answer(chainApi.confirm, ({ order_id }, visit) => {
  const order = findOrder(visit.member, order_id)
  if (order.status !== OrderStatus.sent || joined.get(order)?.delivery !== DeliveryType.courier)
    refuse('订单当前不能确认收货')
  setStatus(order, OrderStatus.received)
  visit.msg = '确认收货成功'
  return null
})

answer(chainApi.pickupCode, ({ id }, { member }) => {
  const order = findOrder(member, id)
  if (!awaitsPickup(order)) refuse('商品还不能提取')
  if (!codesOpenedAt.has(order)) codesOpenedAt.set(order, now())
  return qrCode(JSON.stringify({ pickCode: pickupCode(order) }))
})

answer(chainApi.review, ({ order_id, commentData }, visit) => {
  const order = findOrder(visit.member, order_id)
  if (order.status !== OrderStatus.received || isPrivate(order)) refuse('订单当前不能评价')
  const { order_detail_id, grade_level, content, pic_list } = JSON.parse(commentData) as {
    order_detail_id: number
    grade_level: number
    content: string
    pic_list: string[]
  }
  const line = order.detail!.find(({ id }) => id === Number(order_detail_id)) ?? refuse('订单商品不存在')
  addReview(visit.member, line.goods_id, { score: grade_level, content, pic_url: pic_list })
  setStatus(order, OrderStatus.done)
  visit.msg = '评论成功'
  return null
})

answer(chainApi.couriers, () => ({ list: couriers.map((name, index) => ({ name, code: `courier-${index + 1}` })) }))

const saleOf = (member: Member, id: number) => {
  const sale = findSale(member, id)
  return sale && joined.has(sale) ? sale : refuse('订单不存在')
}

answer(chainApi.send, ({ order_id, express_no, express, express_code }, visit) => {
  const sale = saleOf(visit.member, order_id)
  if (sale.status !== OrderStatus.unsent || joined.get(sale)!.delivery !== DeliveryType.courier)
    refuse('订单当前不能发货')
  if (hasOpenRefund(sale)) refuse('买家已申请售后，请等待处理')
  if (!/^[A-Za-z0-9-]{6,30}$/.test(String(express_no).trim())) refuse('请输入正确的快递单号')
  if (!couriers.includes(express)) refuse('请选择快递公司')
  ship(sale, timeText(), { express_no: String(express_no).trim(), express, express_code })
  visit.msg = '发货成功'
  return null
})

answer(chainApi.handOver, ({ id, pick_code }, visit) => {
  const sale = saleOf(visit.member, id)
  if (!awaitsPickup(sale)) refuse('订单当前不能核销')
  if (hasOpenRefund(sale)) refuse('订单售后中，暂不能核销')
  if (String(pick_code).trim() !== pickupCode(sale)) refuse('提货码不正确')
  setStatus(sale, OrderStatus.done)
  visit.msg = '核销成功'
  return null
})

// Suppliers who ship each order do it after a minute.
onEveryRequest(joinedOrders, order => {
  const isSupplierToShip =
    order.status === OrderStatus.unsent &&
    !hasOpenRefund(order) &&
    joined.get(order)!.delivery === DeliveryType.courier &&
    supplyTermsOf(order)
  if (isSupplierToShip && now() - timeOf(order.pay_at) > MINUTE) ship(order)
})

/** Past orders: the first member has one in each state. */
addPastOrders(() => {
  interface PastChainOrder {
    /** The member's id. */
    buyer: number
    chainId: number
    /** The product's index in the chain. */
    product: number
    delivery: DeliveryType
    status: OrderStatus
    /** In seconds. */
    ago: number
  }
  const buy = ({ buyer, chainId, product, delivery, status, ago }: PastChainOrder) => {
    const chain = chains().find(({ id }) => id === chainId)!
    const point = delivery === DeliveryType.pickup ? pointInUse(chain.delivery.pick_up_id) : undefined
    const address = point && [point.province, point.city, point.county, point.address].join(' ')
    const options = { seller: memberById(chain.owner), address, byHand: Boolean(point) }
    const times = { sent: HOUR, received: 2 * HOUR, cancelled: HOUR }
    const order = pastOrder(memberById(buyer), [chain.goods[product]!.goods], status, ago, { ...options, ...times })
    join(order, chain, delivery, point)
    return order
  }
  const { courier, pickup } = DeliveryType
  const { cancelled, done, sent, unpaid, unsent } = OrderStatus
  return [
    { buyer: 1, chainId: 1, product: 1, delivery: pickup, status: unpaid, ago: 6 * MINUTE },
    { buyer: 1, chainId: 3, product: 1, delivery: courier, status: unsent, ago: 50 * MINUTE },
    { buyer: 1, chainId: 1, product: 0, delivery: pickup, status: sent, ago: 2 * HOUR },
    { buyer: 1, chainId: 3, product: 0, delivery: courier, status: sent, ago: 2.5 * HOUR },
    { buyer: 1, chainId: 3, product: 1, delivery: courier, status: cancelled, ago: 2.8 * HOUR },
    { buyer: 3, chainId: 2, product: 0, delivery: courier, status: unsent, ago: 40 * MINUTE },
    { buyer: 5, chainId: 2, product: 1, delivery: pickup, status: sent, ago: 3 * HOUR },
    { buyer: 6, chainId: 2, product: 0, delivery: pickup, status: unsent, ago: 9 * HOUR },
    { buyer: 4, chainId: 2, product: 1, delivery: pickup, status: done, ago: 3 * HOUR },
    { buyer: 7, chainId: 2, product: 0, delivery: pickup, status: done, ago: 25 * HOUR },
    { buyer: 1, chainId: 3, product: 0, delivery: courier, status: done, ago: 2.9 * HOUR },
    { buyer: 4, chainId: 1, product: 0, delivery: pickup, status: sent, ago: 70 * MINUTE },
    { buyer: 7, chainId: 1, product: 2, delivery: courier, status: unsent, ago: 3 * HOUR },
    { buyer: 8, chainId: 3, product: 1, delivery: courier, status: unsent, ago: HOUR },
  ].map(buy)
})
