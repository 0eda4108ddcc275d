import { CommissionType } from '../../src/server/distribution.ts'
import { dayText } from '../clock.ts'
import { holding, movements } from '../ledger.ts'
import type { Member } from '../members.ts'
import { sum, yuan } from '../money.ts'
import { programme, sumsOf, upline } from '../programmes.ts'

/** The commission rate for the buyer's referrer. */
export const DIRECT_RATE = 0.1

/** Commissions on the orders of direct and indirect customers. An earning's `kind` is a `CommissionType`. */
const earned = programme({
  title: '好友下单佣金',
  kind: 'commission',
  shares: upline({
    [CommissionType.direct]: { level: 1, rate: DIRECT_RATE },
    [CommissionType.indirect]: { level: 2, rate: 0.05 },
  }),
})

/** All commissions, the newest first, including those lost by a refund. */
export const allCommissions = (member: Member) => earned(member).filter(({ order }) => order.pay_at)
export const commissions = (member: Member) => allCommissions(member).filter(({ isLost }) => !isLost)

/** The sums that the pages show of a member's commissions and income. */
export function earnings(member: Member) {
  const moves = movements(member).filter(({ account }) => account === 'income')
  const sumOf = (counted: typeof moves) => sum(counted, ({ amount }) => amount)
  const { frozen_price: frozen, is_price: settled, yesterday_price: yesterday, total_price } = sumsOf(earned(member))
  return {
    frozen,
    settled,
    yesterday,
    total: total_price,
    /** Today's income from all programmes, less what refunds took back. */
    today: yuan(sumOf(moves.filter(({ kind, at }) => kind !== 'withdraw' && dayText(at) === dayText()))),
    /** The income that can be withdrawn. */
    free: yuan(holding(member, 'income')),
    withdrawn: yuan(-sumOf(moves.filter(({ kind }) => kind === 'withdraw'))),
  }
}
