import { dayText } from '../clock.ts'
import { holding, movements } from '../ledger.ts'
import type { Member } from '../members.ts'
import { sum, yuan } from '../money.ts'
import { programme, sumsOf, upline } from '../programmes.ts'

/** The share of whoever brought the buyer. */
export const DIRECT_RATE = 0.1

/** What a member earns with an order of a customer, and of a customer's customer. */
const earned = programme({
  title: '好友下单佣金',
  kind: 'commission',
  shares: upline({ 1: { level: 1, rate: DIRECT_RATE }, 2: { level: 2, rate: 0.05 } }),
})

/** Every commission, the newest first; the kind is the level. Those that went back with their order are there, too. */
export const allCommissions = (member: Member) => earned(member).filter(({ order }) => order.pay_at)
export const commissions = (member: Member) => allCommissions(member).filter(({ isLost }) => !isLost)

/** The sums that every page of the programmes shows. */
export function earnings(member: Member) {
  const moves = movements(member).filter(({ account }) => account === 'income')
  const sumOf = (of: typeof moves) => sum(of, ({ amount }) => amount)
  const { frozen_price: frozen, is_price: settled, yesterday_price: yesterday, total_price } = sumsOf(earned(member))
  return {
    frozen,
    settled,
    yesterday,
    total: total_price,
    /** What all programmes have brought today, or taken back. */
    today: yuan(sumOf(moves.filter(({ kind, at }) => kind !== 'withdraw' && dayText(at) === dayText()))),
    free: yuan(holding(member, 'income')),
    withdrawn: yuan(-sumOf(moves.filter(({ kind }) => kind === 'withdraw'))),
  }
}
