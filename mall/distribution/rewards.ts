import { DAY, dayText, openedAt } from '../clock.ts'
import { addPastMovements, movements, type Past } from '../ledger.ts'
import type { Member } from '../members.ts'
import { sum, yuan } from '../money.ts'

/** Monthly rewards of the demo member. The further back, the higher. With `waits` the newest isn't settled yet. */
const KINDS = {
  rebuy: { title: '复购奖励', amount: 12.5, waits: false },
  subsidy: { title: '补贴奖励', amount: 8, waits: false },
  team: { title: '团队奖励', amount: 20, waits: false },
  group: { title: '拼团佣金', amount: 8, waits: true },
} as const
export type RewardKind = keyof typeof KINDS

const isGiven = (member: Member) => member.id === 1
/** Days since the last day of a past month. */
const daysAgo = (months: number) => Number(dayText().slice(8)) + 1 + 30 * (months - 1)

addPastMovements(member =>
  Object.values(KINDS).flatMap(({ title, amount, waits }) =>
    (waits ? [2, 3] : [1, 2, 3])
      .filter(() => isGiven(member))
      .map((months): Past => [daysAgo(months), 'income', amount * months, title, 'reward']),
  ),
)

/** A member's rewards of one kind, the newest first. */
export function rewards(member: Member, kind: RewardKind) {
  const { title, amount, waits } = KINDS[kind]
  const paid = movements(member)
    .filter(one => one.account === 'income' && one.title === title)
    .map(({ at, amount }) => ({ at, amount, isSettled: true }))
  const at = openedAt - daysAgo(1) * DAY
  const all = waits && isGiven(member) ? [{ at, amount, isSettled: false }, ...paid] : paid
  return all.map((one, place) => ({ ...one, id: all.length - place, months: place + 1 }))
}

/** Settled, waiting and total rewards. */
export function rewardSums(member: Member, kind: RewardKind) {
  const all = rewards(member, kind)
  const settled = sum(all, one => (one.isSettled ? one.amount : 0))
  const total = sum(all, ({ amount }) => amount)
  return { settled: yuan(settled), waiting: yuan(total - settled), total: yuan(total) }
}
