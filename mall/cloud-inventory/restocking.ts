import type { PaymentPayload, PaymentRequest } from '../../src/server/payment.ts'
import { perMember, refuse, type Visit } from '../answer.ts'
import type { StockedGoods } from '../goods.ts'
import { checkPaymentPassword, move } from '../ledger.ts'
import type { Member } from '../members.ts'
import { sum, yuan } from '../money.ts'
import { startPayment } from '../payment-app.ts'
import { checkCardPayment } from '../shopping/bank-cards.ts'
import { priceFor, restock } from './agents.ts'

interface Line {
  goods: StockedGoods
  num: number
}
interface RestockOrder {
  id: number
  lines: Line[]
  amount: number
  isPaid: boolean
}

const orders = perMember((): RestockOrder[] => [])
/** The cashier knows only an id, so the ids of orders, recharges and restock orders lie far apart. */
let lastId = 9_000_000

export function placeRestockOrder(member: Member, lines: Line[]): RestockOrder {
  if (!lines.length) refuse('请选择商品')
  for (const { goods, num } of lines) {
    if (!Number.isInteger(num) || num < 1) refuse('请输入正确的补货数量')
    if (!priceFor(member, goods)) refuse('该商品不支持补货')
  }
  const amount = sum(lines, ({ goods, num }) => priceFor(member, goods) * num)
  const order = { id: ++lastId, lines, amount, isPaid: false }
  orders(member).push(order)
  return order
}

export const findRestockOrder = (member: Member, id: unknown) => orders(member).find(order => order.id === Number(id))

function settle(member: Member, order: RestockOrder) {
  if (order.isPaid) refuse('该补货单已支付')
  order.isPaid = true
  for (const { goods, num } of order.lines) restock(member, goods, num)
}

export function payFromBalance(member: Member, order: RestockOrder) {
  if (order.isPaid) refuse('该补货单已支付')
  move(member, 'balance', -order.amount, '云仓补货', 'order', String(order.id))
  settle(member, order)
}

export const payByApp = (member: Member, order: RestockOrder) => startPayment(order.amount, () => settle(member, order))

/** Pays a restock order. Undefined when the payment is for something else. */
export function payRestockOrder(ask: PaymentRequest | { union_id: 0 }, { member }: Visit): PaymentPayload | undefined {
  const order = findRestockOrder(member, ask.union_id)
  if (!order || !('pay_type' in ask)) return undefined
  const { pay_type, sms_code, transaction_password } = ask as PaymentRequest
  if (pay_type === 'balance') {
    checkPaymentPassword(member, transaction_password)
    payFromBalance(member, order)
  } else if (pay_type === 'joinpay_fast') {
    checkCardPayment(member, order.id, sms_code)
    settle(member, order)
  } else return payByApp(member, order)
  return { amount: yuan(order.amount), order_no: `YC${order.id}` }
}
