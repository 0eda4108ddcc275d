import { BookingPlace } from '../src/server/booking.ts'
import { OrderStatus, SUPPLY_CHAIN } from '../src/server/order.ts'
import { answeredFor } from './booking/services.ts'
import { DAY, dayText, HOUR, MINUTE, now, openedAt, timeOf, timeText } from './clock.ts'
import { findGoods, stock, type StockedGoods } from './goods.ts'
import { type Holder, addPastMovements, type Past, addPastSales } from './ledger.ts'
import { storeOf } from './local-stores/stores.ts'
import { type Member, memberById, initialMembers } from './members.ts'
import { merchantOf } from './merchants.ts'
import { sum } from './money.ts'
import { paidSellerOf } from './order-book.ts'
import { everyOrder, type KeptOrder, newOrder, onePieceOf, addPastOrders, setStatus, ship } from './orders.ts'

interface PastOrderOptions {
  /** By default the merchant of the goods. */
  seller?: Holder
  /** By default the price of the goods. */
  price?: string
  address?: string
  /** Not shipped: a pickup or a service. */
  byHand?: boolean
  /** Seconds between the order and each event. */
  sent?: number
  received?: number
  cancelled?: number
  /** Paid before it was cancelled. */
  isRefunded?: boolean
}

const homes = [
  '文三路 100 号 2 幢 501 室',
  '学院路 28 号 7 幢 1202 室',
  '古墩路 656 号 3 幢 804 室',
  '保俶北路 16 号 1 幢 302 室',
  '天目山路 238 号 9 幢 601 室',
  '文二西路 780 号 5 幢 1503 室',
  '余杭塘路 515 号 12 幢 203 室',
  '翠苑街 6 号 4 幢 405 室',
].map(place => `浙江省 杭州市 西湖区 ${place}`)

/** Replaces goods by others from the same shelf, so that members don't all have the same orders. */
export function similarGoods(member: Member, goods: StockedGoods[], shelf: StockedGoods[]) {
  const sold = shelf.filter(({ soldOnly, isOffShelf }) => !soldOnly && !isOffShelf)
  return goods.map(product => sold[(sold.indexOf(product) + (member.id - 1) * 5) % sold.length]!)
}
/** Spreads the members' past orders over time. */
export const orderDelay = ({ id }: Member) => (id - 1) * 47 * MINUTE

/** Creates a past order with the given state. */
export function pastOrder(
  member: Member,
  goods: StockedGoods[],
  status: OrderStatus,
  ago: number,
  {
    seller = merchantOf(goods[0]!),
    price,
    address = homes[(member.id - 1) % homes.length]!,
    byHand,
    sent = 9 * HOUR,
    received = 3 * DAY,
    cancelled = 30 * MINUTE,
    isRefunded,
  }: PastOrderOptions = {},
): KeptOrder {
  const lines = onePieceOf(goods).map(line => ({ ...line, unit_price: price ?? line.unit_price }))
  const total = sum(lines, ({ unit_price }) => unit_price)
  const { nickname: name, mobile } = member
  const order = newOrder(member, { seller, lines, name, mobile, address, remark: '', full: total, total })
  const at = (later: number) => timeText(Math.min(now(), now() - ago + later))
  order.created_at = at(0)
  order.cancel_at = timeText(now() - ago + DAY)
  if (status && (status !== OrderStatus.cancelled || isRefunded)) setStatus(order, OrderStatus.unsent, at(2 * MINUTE))
  if (status === OrderStatus.cancelled) setStatus(order, OrderStatus.cancelled, at(cancelled))
  else if (status > OrderStatus.unsent) {
    if (byHand) setStatus(order, OrderStatus.sent, order.pay_at)
    else ship(order, at(sent))
    if (status > OrderStatus.sent) setStatus(order, status, at(received))
  }
  return order
}

/** The id of a service that a store sells. */
const SERVICE = 881

/** One order in each state for every initial member. */
function firstOrders(member: Member): KeptOrder[] {
  const buy = (ids: number[], status: OrderStatus, ago: number) => {
    const usual = ids.map(findGoods)
    const shelf = stock.filter(product => merchantOf(product) === merchantOf(usual[0]!))
    return pastOrder(member, similarGoods(member, usual, shelf), status, ago + orderDelay(member))
  }
  const { unpaid, unsent, sent, received, cancelled, done } = OrderStatus
  const first = [
    buy([1, 12], sent, 2 * DAY),
    buy([29], unpaid, 12 * MINUTE),
    buy([49], unsent, 5 * HOUR),
    buy([58], received, 6 * DAY),
    // The same bag for all members, since friends who buy the same goods earn a rebate.
    pastOrder(member, [findGoods(17)], done, 21 * DAY + orderDelay(member)),
    buy([62], cancelled, 12 * DAY),
  ]
  // A booking, and goods from the supply chain.
  const booking = pastOrder(member, [findGoods(SERVICE)], unsent, 26 * HOUR + orderDelay(member), {
    seller: storeOf(SERVICE),
  })
  const order_form = { goods_list: [{ form: answeredFor(dayText(now() + 2 * DAY)) }] }
  Object.assign(booking, {
    is_offline: 1,
    send_type: BookingPlace.atStore,
    send_type_text: '到店',
    status_text: '待核销',
    order_form,
  })
  Object.assign(booking.detail![0]!, { sign: 'booking' })
  const supplied = buy([37], received, 9 * DAY)
  supplied.order_source = SUPPLY_CHAIN
  // Every kind of record has one with the id 1, which tests and samples open.
  if (member.id === 1) first[4]!.detail![0]!.id = 1
  return [...first, booking, supplied]
}
addPastOrders(() => initialMembers.flatMap(firstOrders))

/** Payment and refund of a past order, in the ledger of one side. */
function paymentOf(order: KeptOrder, sign: 1 | -1, title: string, other: Holder): Past[] {
  const { pay_at, cancel_at, status, total_pay_price, order_no } = order
  const row = (at: string, amount: number, ...words: [title: string, kind: string]): Past[] =>
    pay_at && amount && timeOf(at) < openedAt
      ? [[(openedAt - timeOf(at)) / DAY, 'balance', amount, ...words, other, order_no]]
      : []
  const amount = Number(total_pay_price) * sign
  return [
    ...row(pay_at, amount, title, 'order'),
    ...(status === OrderStatus.cancelled ? row(cancel_at, -amount, '订单退款', 'refund') : []),
  ]
}
addPastMovements(({ id }) =>
  everyOrder()
    .filter(({ buyer }) => buyer === id)
    .flatMap(order => paymentOf(order, -1, '购物支付', order.seller())),
)
addPastSales(seller =>
  everyOrder()
    .filter(order => paidSellerOf(order) === seller)
    .flatMap(order => paymentOf(order, 1, '订单收入', memberById(order.buyer))),
)
