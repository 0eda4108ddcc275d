import { DAY, dayText, now, timeText } from '../clock.ts'
import { customersOf } from '../family-tree.ts'
import { stock } from '../goods.ts'
import { collectIncome } from '../income.ts'
import { holding, move, movements } from '../ledger.ts'
import type { Member } from '../members.ts'
import { allOrders } from '../orders.ts'

/** What a member earns with an order of a customer, and of a customer's customer. */
const RATES = { 1: 0.1, 2: 0.05 } as const

export interface Commission {
  /** What the customer has bought, for how much, and when. */
  order: { id: number; order_no: string; created_at: string; goods: string; paid: number }
  customer: Member
  level: 1 | 2
  amount: number
  /** The customer has the goods: the money can be taken out. */
  isSettled: boolean
}

const PAID = [1, 2, 3, 8]
const RECEIVED = [3, 8]
const SETTLED = 'commission'

const round = (amount: number) => Math.round(amount * 100) / 100
const secondsOf = (time: string) => Date.parse(`${time.replace(' ', 'T')}+08:00`) / 1000

/** Commissions of orders that are still there; those that have been settled since the last look are paid now. */
function ofOrders(member: Member, customer: Member, level: 1 | 2): Commission[] {
  const bought = allOrders().filter(({ buyer, status }) => buyer === customer.id && PAID.includes(status))
  return bought.map(({ id, order_no, created_at, confirm_at, total_pay_price, detail, status }) => {
    const paid = Number(total_pay_price)
    const amount = round(paid * RATES[level])
    const isSettled = RECEIVED.includes(status)
    const isPaid = movements(member).some(({ kind, note }) => kind === SETTLED && note === order_no)
    if (isSettled && amount && !isPaid)
      move(member, 'income', amount, '好友下单佣金', SETTLED, order_no, customer.nickname).at = secondsOf(confirm_at)
    const goods = detail?.[0]?.goods_info.name ?? ''
    return { order: { id, order_no, created_at, goods, paid }, customer, level, amount, isSettled }
  })
}

/** Of older orders only the ledger knows. */
const ofLedger = (member: Member, customer: Member, level: 1 | 2): Commission[] =>
  movements(member)
    .filter(({ kind, note, source }) => kind === SETTLED && !note && source === customer.nickname)
    .map(({ id, amount, at }) => ({
      order: {
        id: -id,
        order_no: `OV${at}${id}`,
        created_at: timeText(at),
        goods: stock[id % stock.length]!.name,
        paid: round(amount / RATES[level]),
      },
      customer,
      level,
      amount,
      isSettled: true,
    }))

/** Every commission, the newest first. */
export function commissions(member: Member): Commission[] {
  collectIncome(member)
  return ([1, 2] as const)
    .flatMap(level =>
      customersOf(member, level).flatMap(customer => [
        ...ofOrders(member, customer, level),
        ...ofLedger(member, customer, level),
      ]),
    )
    .toSorted((one, other) => other.order.created_at.localeCompare(one.order.created_at))
}

const yuan = (amount: number) => amount.toFixed(2)

/** The sums that every page of the programmes shows. */
export function earnings(member: Member) {
  const frozen = commissions(member).reduce((sum, one) => sum + (one.isSettled ? 0 : one.amount), 0)
  const moves = movements(member).filter(({ account }) => account === 'income')
  const total = (of: typeof moves) => of.reduce((sum, { amount }) => sum + amount, 0)
  const settled = total(moves.filter(({ kind }) => kind === SETTLED))
  const on = (at: number) => dayText(at)
  return {
    frozen: yuan(frozen),
    settled: yuan(settled),
    yesterday: yuan(total(moves.filter(({ kind, at }) => kind === SETTLED && on(at) === on(now() - DAY)))),
    total: yuan(settled + frozen),
    /** What any programme has brought today. */
    today: yuan(total(moves.filter(({ amount, at }) => amount > 0 && on(at) === on(now())))),
    free: yuan(holding(member, 'income')),
    withdrawn: yuan(-total(moves.filter(({ kind }) => kind === 'withdraw'))),
  }
}
