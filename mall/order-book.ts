import { type OrderItem, OrderStatus } from '../src/server/order.ts'
import { type Account, transferAmount, type Holder, move } from './ledger.ts'
import { memberById } from './members.ts'
import { cents, total, yuan } from './money.ts'
import type { KeptOrder } from './orders.ts'

/** Accounts that reduce the price at the mall's expense: refunds of these don't involve the seller. */
const OF_THE_MALL: Account[] = ['score', 'shopping_gold']

/** The price of a line before discounts. */
export const fullPrice = ({ goods_info, num }: OrderItem) =>
  cents(Number(goods_info.total_original_price) * Number(num)) / 100
/** The price of a line after coupons, which reduce only the goods they apply to. */
export const linePrice = ({ reduced = {} }: KeptOrder, line: OrderItem) =>
  fullPrice(line) * (reduced[line.goods_id] ?? 1)

/** The pieces of a line that haven't been returned. */
export const piecesKept = ({ returned }: KeptOrder, { id, num }: OrderItem) => Number(num) - (returned[id] ?? 0)

/** The refunded share of an order, from 0 to 1, after `num` more pieces of these lines are returned. */
function refundedShare(order: KeptOrder, lines: OrderItem[] = [], num = Infinity) {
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

/** Paid in cash at a counter; no money went through the mall. */
export const CASH = 'cash'

export const isPaid = ({ pay_at, status }: KeptOrder) => Boolean(pay_at) && status !== OrderStatus.cancelled
export const isReceived = (order: KeptOrder) => isPaid(order) && Boolean(order.confirm_at)

/**
 * The price of the goods that weren't returned, without postage. Programmes calculate their shares from it. Cash
 * doesn't count.
 */
export const paidForGoods = (order: KeptOrder) =>
  isPaid(order) && order.paidFrom !== CASH
    ? Math.round(cents(Number(order.total_pay_price) - Number(order.express_price)) * (1 - refundedShare(order))) / 100
    : 0

/** The refund for some pieces of these lines, by account. Money from outside the mall goes into the balance. */
export function refundOf(order: KeptOrder, lines = order.detail!, num?: number): [Account, number][] {
  const [before, after] = [refundedShare(order), refundedShare(order, lines, num)]
  const money: [Account, number][] = order.pay_at ? [[order.paidFrom ?? 'balance', Number(order.total_pay_price)]] : []
  return [...money, ...order.spent].map(([account, amount]) => {
    // Points are whole.
    const parts = account === 'score' ? 1 : 100
    // The addend makes up for rounding errors, as in 0.29 * 100.
    const due = (part: number) => Math.floor(Math.round(amount * parts) * part + 1e-6)
    return [account, (due(after) - due(before)) / parts]
  })
}

/** The money in a refund, as text. */
export const refundAmount = (...of: Parameters<typeof refundOf>) =>
  total(refundOf(...of), ([account, amount]) => (OF_THE_MALL.includes(account) ? 0 : amount))

/** The seller who received the money. For sales between members the mall holds it until the goods are received. */
export const paidSellerOf = (order: KeptOrder): Holder | undefined =>
  'nickname' in order.seller() ? undefined : order.seller()

export interface RefundOptions {
  lines?: OrderItem[]
  /** Pieces of each line; by default all. */
  num?: number
  /** The goods aren't returned, so the stock stays as it is. */
  keeps?: boolean
  /** Titles in the buyer's and in the seller's ledger. */
  title?: string
  given?: string
  note?: string
}

/** Refunds money and points, restores the stock, and returns the coupons once all pieces are refunded. */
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
  const paidSeller = paidSellerOf(order)
  // Money first: the refund may fail when the seller has too little, and then nothing else may have changed.
  for (const [account, amount] of refundOf(order, lines, num)) {
    if (!amount || account === CASH) continue
    if (OF_THE_MALL.includes(account)) move(buyer, account, amount, '取消订单退回', 'order', order.order_no)
    else if (paidSeller) transferAmount('balance', amount, [paidSeller, given], [buyer, title], 'refund', note, account)
    else move(buyer, account, amount, title, 'refund', note)
  }
  for (const line of lines) {
    const pieces = Math.min(num, piecesKept(order, line))
    order.returned[line.id] = (order.returned[line.id] ?? 0) + pieces
    if (!keeps && pieces) order.putBack?.(line, pieces)
  }
  if (order.detail!.every(line => !piecesKept(order, line))) order.freeCoupons?.()
}

/** Removes pieces from an order and refunds them, as if they had never been ordered. */
export function cancelPieces(order: KeptOrder, line: OrderItem, num: number, title: string) {
  const [[, money], ...spent] = refundOf(order, [line], num) as [[Account, number], ...[Account, number][]]
  /** The share of the order that stays after this. */
  const remaining = 1 + refundedShare(order) - refundedShare(order, [line], num)
  refundOrder(order, { lines: [line], num, title })
  const { goods_info: goods } = line
  const gone = Number(goods.total_original_price) * num
  order.total_goods_original_price = yuan(Number(order.total_goods_original_price) - gone)
  order.total_pay_price = yuan(Number(order.total_pay_price) - money)
  order.spent = order.spent.map(([account, amount], at) => [account, amount - spent[at]![1]])
  for (const relief of ['score_deduction_price', 'coupon_discount_price'] as const)
    order[relief] = yuan(Number(order[relief]) * remaining)
  line.num = goods.num = Number(line.num) - num
  delete order.returned[line.id]
}
