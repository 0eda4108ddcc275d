import { dayText } from '../clock.ts'
import { holding, movements } from '../ledger.ts'
import type { Member } from '../members.ts'
import { sum, yuan } from '../money.ts'
import { programme, sumsOf, upline } from '../programmes.ts'

/** The commission rate for the member who invited the buyer. */
export const DIRECT_RATE = 0.1

/** Commissions on the orders of customers, and of their customers. */
const earned = programme({
  title: '好友下单佣金',
  kind: 'commission',
  shares: upline({ 1: { level: 1, rate: DIRECT_RATE }, 2: { level: 2, rate: 0.05 } }),
})

/** All commissions, the newest first, including those lost by a refund. `kind` is the level. */
export const allCommissions = (member: Member) => earned(member).filter(({ order }) => order.pay_at)
export const commissions = (member: Member) => allCommissions(member).filter(({ isLost }) => !isLost)

/** The member's income in sums, as all programme pages show it. */
export function earnings(member: Member) {
  const moves = movements(member).filter(({ account }) => account === 'income')
  const sumOf = (of: typeof moves) => sum(of, ({ amount }) => amount)
  const { frozen_price: frozen, is_price: settled, yesterday_price: yesterday, total_price } = sumsOf(earned(member))
  return {
    frozen,
    settled,
    yesterday,
    total: total_price,
    /** Today's income from all programmes, less what refunds took back. */
    today: yuan(sumOf(moves.filter(({ kind, at }) => kind !== 'withdraw' && dayText(at) === dayText()))),
    free: yuan(holding(member, 'income')),
    withdrawn: yuan(-sumOf(moves.filter(({ kind }) => kind === 'withdraw'))),
  }
}
