import { DAY, dayText, openedAt } from '../clock.ts'
import { addPastMovements, movements, type Past } from '../ledger.ts'
import { initialMembers, type Member } from '../members.ts'
import { sum, yuan } from '../money.ts'

/**
 * Monthly rewards of the demo member. `amount` is last month's reward; earlier ones were higher. With `isPending` last
 * month's reward isn't settled yet.
 */
const KINDS = {
  rebuy: { title: '复购奖励', amount: 12.5, isPending: false },
  subsidy: { title: '补贴奖励', amount: 8, isPending: false },
  team: { title: '团队奖励', amount: 20, isPending: false },
  group: { title: '拼团佣金', amount: 8, isPending: true },
} as const
export type RewardKind = keyof typeof KINDS

const isRewarded = (member: Member) => member === initialMembers[0]
/** Days since the reward of a past month. 1 is last month. */
const daysAgo = (months: number) => {
  const dayOfMonth = Number(dayText().slice('2026-12-'.length))
  return dayOfMonth + 1 + 30 * (months - 1)
}

addPastMovements(member =>
  Object.values(KINDS).flatMap(({ title, amount, isPending }) =>
    // Counted back from last month, 1.
    (isPending ? [2, 3] : [1, 2, 3])
      .filter(() => isRewarded(member))
      .map((months): Past => [daysAgo(months), 'income', amount * months, title, 'reward']),
  ),
)

/** A member's rewards of one kind, the newest first. `months` counts back from 1, the newest. */
export function rewards(member: Member, kind: RewardKind) {
  const { title, amount, isPending } = KINDS[kind]
  const paid = movements(member)
    .filter(movement => movement.account === 'income' && movement.title === title)
    .map(({ at, amount }) => ({ at, amount, isSettled: true }))
  const at = openedAt - daysAgo(1) * DAY
  const given = isPending && isRewarded(member) ? [{ at, amount, isSettled: false }, ...paid] : paid
  return given.map((reward, index) => ({ ...reward, id: given.length - index, months: index + 1 }))
}

export function rewardSums(member: Member, kind: RewardKind) {
  const given = rewards(member, kind)
  const settled = sum(given, ({ isSettled, amount }) => (isSettled ? amount : 0))
  const total = sum(given, ({ amount }) => amount)
  return { settled: yuan(settled), waiting: yuan(total - settled), total: yuan(total) }
}
