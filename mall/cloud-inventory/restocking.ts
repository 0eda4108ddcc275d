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
/** The cashier finds orders, recharges and restock orders by id alone, so their ids lie far apart. */
let last = 9_000_000

export function placeRestockOrder(member: Member, lines: Line[]): RestockOrder {
  if (!lines.length) refuse('请选择商品')
  for (const { goods, num } of lines) {
    if (!Number.isInteger(num) || num < 1) refuse('请输入正确的补货数量')
    if (!priceFor(member, goods)) refuse('该商品不支持补货')
  }
  const amount = sum(lines, ({ goods, num }) => priceFor(member, goods) * num)
  const placed = { id: ++last, lines, amount, isPaid: false }
  orders(member).push(placed)
  return placed
}

export const findRestockOrder = (member: Member, id: unknown) => orders(member).find(one => one.id === Number(id))

function settle(member: Member, one: RestockOrder) {
  if (one.isPaid) refuse('该补货单已支付')
  one.isPaid = true
  for (const { goods, num } of one.lines) restock(member, goods, num)
}

export function payFromBalance(member: Member, one: RestockOrder) {
  if (one.isPaid) refuse('该补货单已支付')
  move(member, 'balance', -one.amount, '云仓补货', 'order', String(one.id))
  settle(member, one)
}

export const payByApp = (member: Member, one: RestockOrder) => startPayment(one.amount, () => settle(member, one))

/** Undefined when the payment is for something else. */
export function payRestockOrder(ask: PaymentRequest | { union_id: 0 }, { member }: Visit): PaymentPayload | undefined {
  const one = findRestockOrder(member, ask.union_id)
  if (!one || !('pay_type' in ask)) return undefined
  const { pay_type, sms_code, transaction_password } = ask as PaymentRequest
  if (pay_type === 'balance') {
    checkPaymentPassword(member, transaction_password)
    payFromBalance(member, one)
  } else if (pay_type === 'joinpay_fast') {
    checkCardPayment(member, one.id, sms_code)
    settle(member, one)
  } else return payByApp(member, one)
  return { amount: yuan(one.amount), order_no: `YC${one.id}` }
}
