import type { OrderItem } from '../src/server/order.ts'
import { type Account, transferAmount, type Holder, move } from './ledger.ts'
import { memberById } from './members.ts'
import { cents, total, yuan } from './money.ts'
import type { KeptOrder } from './orders.ts'

/** Points and the like stand for money, but no seller ever sees them. */
const OF_THE_MALL: Account[] = ['score', 'shopping_gold']

/** All pieces of a line, before anything was taken off: it says what one costs. */
export const fullPrice = ({ goods_info, num }: OrderItem) =>
  cents(Number(goods_info.total_original_price) * Number(num)) / 100
/** What a line has cost: a coupon makes only the goods cheaper that it was used for. */
export const linePrice = ({ reduced = {} }: KeptOrder, line: OrderItem) =>
  fullPrice(line) * (reduced[line.goods_id] ?? 1)

/** How many pieces of a line the buyer still has, or waits for. */
export const piecesKept = ({ returned }: KeptOrder, { id, num }: OrderItem) => Number(num) - (returned[id] ?? 0)

/** The part of an order's worth that has come back, from 0 to 1, once `num` more pieces of these lines do. */
function partBack(order: KeptOrder, lines: OrderItem[] = [], num = Infinity) {
  const all = order.detail!
  const pieces = (line: OrderItem) =>
    Number(line.num) - piecesKept(order, line) + (lines.includes(line) ? Math.min(num, piecesKept(order, line)) : 0)
  const share = (of: (line: OrderItem) => number) =>
    all.reduce((back, line) => back + (of(line) * pieces(line)) / Number(line.num), 0) /
    all.reduce((whole, line) => whole + of(line), 0)
  return all.some(line => linePrice(order, line))
    ? share(line => linePrice(order, line))
    : share(line => Number(line.num))
}

/** Notes that have passed over a counter: the mall has never seen them. */
export const CASH = 'cash'

/** Paid, and not cancelled since. */
export const isPaid = ({ pay_at, status }: KeptOrder) => Boolean(pay_at) && status !== 5
export const isReceived = (order: KeptOrder) => isPaid(order) && Boolean(order.confirm_at)

/** What the goods cost that the buyer keeps, without the way to them: programmes reckon from it, never from cash. */
export const paidForGoods = (order: KeptOrder) =>
  isPaid(order) && order.paidFrom !== CASH
    ? Math.round(cents(Number(order.total_pay_price) - Number(order.express_price)) * (1 - partBack(order))) / 100
    : 0

/** What would come back for so many pieces of these lines, and into which account: money from outside into the balance. */
export function refundOf(order: KeptOrder, lines = order.detail!, num?: number): [Account, number][] {
  const [before, after] = [partBack(order), partBack(order, lines, num)]
  const money: [Account, number][] = order.pay_at ? [[order.paidFrom ?? 'balance', Number(order.total_pay_price)]] : []
  return [...money, ...order.spent].map(([account, amount]) => {
    // There are no parts of a point.
    const parts = account === 'score' ? 1 : 100
    const due = (part: number) => Math.floor(Math.round(amount * parts) * part + 1e-6)
    return [account, (due(after) - due(before)) / parts]
  })
}

/** The money among it, as forms show it. */
export const refundAmount = (...of: Parameters<typeof refundOf>) =>
  total(refundOf(...of), ([account, amount]) => (OF_THE_MALL.includes(account) ? 0 : amount))

/** Who has been paid. What a member sells is paid to the mall, which keeps it until the goods are received. */
export const paidSellerOf = (order: KeptOrder): Holder | undefined =>
  'nickname' in order.seller() ? undefined : order.seller()

export interface RefundOptions {
  lines?: OrderItem[]
  /** So many pieces of each line; all unless told. */
  num?: number
  /** The goods stay with the buyer: nothing returns to the shelf. */
  keeps?: boolean
  /** In the buyer's statement, and in the seller's. */
  title?: string
  given?: string
  note?: string
}

/** Gives back what the order took: money, points, goods, and coupons once nothing of it is left. */
export function refundOrder(
  order: KeptOrder,
  {
    lines = order.detail!,
    num = Infinity,
    keeps,
    title = '订单退款',
    given = title,
    note = order.order_no,
  }: RefundOptions = {},
) {
  const buyer = memberById(order.buyer)
  const till = paidSellerOf(order)
  // Money first: a seller may have none, and then nothing else may have moved.
  for (const [account, amount] of refundOf(order, lines, num)) {
    if (!amount || account === CASH) continue
    if (OF_THE_MALL.includes(account)) move(buyer, account, amount, '取消订单退回', 'order', order.order_no)
    else if (till) transferAmount('balance', amount, [till, given], [buyer, title], 'refund', note, account)
    else move(buyer, account, amount, title, 'refund', note)
  }
  for (const line of lines) {
    const pieces = Math.min(num, piecesKept(order, line))
    order.returned[line.id] = (order.returned[line.id] ?? 0) + pieces
    if (!keeps && pieces) order.putBack?.(line, pieces)
  }
  if (order.detail!.every(line => !piecesKept(order, line))) order.freeCoupons?.()
}

/** Some pieces of a line aren't sold after all: their money goes back, and the order stands as if nobody had ordered them. */
export function cancelPieces(order: KeptOrder, line: OrderItem, num: number, title: string) {
  const [[, money], ...spent] = refundOf(order, [line], num) as [[Account, number], ...[Account, number][]]
  const kept = 1 + partBack(order) - partBack(order, [line], num)
  refundOrder(order, { lines: [line], num, title })
  const { goods_info: goods } = line
  const gone = Number(goods.total_original_price) * num
  order.total_goods_original_price = yuan(Number(order.total_goods_original_price) - gone)
  order.total_pay_price = yuan(Number(order.total_pay_price) - money)
  order.spent = order.spent.map(([account, amount], at) => [account, amount - spent[at]![1]])
  for (const relief of ['score_deduction_price', 'coupon_discount_price'] as const)
    order[relief] = yuan(Number(order[relief]) * kept)
  line.num = goods.num = Number(line.num) - num
  delete order.returned[line.id]
}
