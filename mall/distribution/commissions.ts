import { customersOf } from '../family-tree.ts'
import { collectIncome } from '../income.ts'
import { holding, move, movements } from '../ledger.ts'
import type { Member } from '../members.ts'
import { allOrders, type KeptOrder } from '../orders.ts'

/** What a member earns with an order of a customer, and of a customer's customer. */
const RATES = { 1: 0.1, 2: 0.05 } as const

export interface Commission {
  order: KeptOrder
  customer: Member
  level: 1 | 2
  amount: number
  /** The customer has the goods: the money can be taken out. */
  isSettled: boolean
}

const PAID = [1, 2, 3, 8]
const RECEIVED = [3, 8]
const SETTLED = 'commission'

/** Every commission, the newest first. What has been settled since the last look is paid into the member's income, with
 * what other programmes owe. */
export function commissions(member: Member): Commission[] {
  collectIncome(member)
  const all = ([1, 2] as const).flatMap(level =>
    customersOf(member, level).flatMap(customer =>
      allOrders()
        .filter(order => order.buyer === customer.id && PAID.includes(order.status))
        .map(order => ({
          order,
          customer,
          level,
          amount: Math.round(Number(order.total_pay_price) * RATES[level] * 100) / 100,
          isSettled: RECEIVED.includes(order.status),
        })),
    ),
  )
  for (const { order, customer, amount, isSettled } of all) {
    const isPaid = movements(member).some(({ kind, note }) => kind === SETTLED && note === order.order_no)
    if (isSettled && amount && !isPaid)
      move(member, 'income', amount, '好友下单佣金', SETTLED, order.order_no, customer.nickname)
  }
  return all.toSorted((one, other) => other.order.created_at.localeCompare(one.order.created_at))
}

const yuan = (amount: number) => amount.toFixed(2)
const isToday = (at: number) => at * 1000 >= new Date().setHours(0, 0, 0, 0)

/** The sums that every page of the programmes shows. */
export function earnings(member: Member) {
  const frozen = commissions(member).reduce((sum, one) => sum + (one.isSettled ? 0 : one.amount), 0)
  const moves = movements(member).filter(({ account }) => account === 'income')
  const total = (of: typeof moves) => of.reduce((sum, { amount }) => sum + amount, 0)
  const settled = total(moves.filter(({ kind }) => kind === SETTLED))
  return {
    frozen: yuan(frozen),
    settled: yuan(settled),
    today: yuan(total(moves.filter(({ kind, at }) => kind === SETTLED && isToday(at)))),
    total: yuan(settled + frozen),
    free: yuan(holding(member, 'income')),
    withdrawn: yuan(-total(moves.filter(({ kind }) => kind === 'withdraw'))),
  }
}
