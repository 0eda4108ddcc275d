import { DAY, dayText, now } from '../clock.ts'
import { customersOf } from '../family-tree.ts'
import { collectIncome, paysIncome } from '../income.ts'
import type { Member } from '../members.ts'
import { allOrders, type KeptOrder } from '../orders.ts'

interface Kind {
  /** Whose orders count: the member's customers', or those of their customers. */
  level: 1 | 2
  rate: number
}

/** Programmes that reward members for what their team buys: their kinds of rewards by the mall's numbers. */
export const programmes = {
  agent: {
    name: '经销商分红',
    kinds: { 0: share(1, 0.03), 1: share(2, 0.02), 2: share(2, 0.01), 3: share(1, 0.01) },
  },
  merchants_bonus: {
    name: '招商分红',
    kinds: { 0: share(1, 0.02), 1: share(2, 0.01), 2: share(2, 0.005), 7: share(1, 0.015) },
  },
  team_edu: { name: '团队教育奖', kinds: { 0: share(1, 0.01), 1: share(2, 0.005) } },
  wisdom: { name: '智赋分销', kinds: { 1: share(1, 0.02), 2: share(2, 0.01) } },
} satisfies Record<string, { name: string; kinds: Record<number, Kind> }>
export type ProgrammeKey = keyof typeof programmes

function share(level: 1 | 2, rate: number): Kind {
  return { level, rate }
}

export interface Reward {
  order: KeptOrder
  amount: number
  /** The customer has the goods. */
  isSettled: boolean
}

const PAID = [1, 2, 3, 8]
const RECEIVED = [3, 8]

/** The rewards of one kind, the newest first. */
export function rewards(member: Member, programme: ProgrammeKey, kind: number | string): Reward[] {
  const { level, rate } = (programmes[programme].kinds as Record<string, Kind>)[kind] ?? share(1, 0)
  const team = customersOf(member, level).map(({ id }) => id)
  return allOrders()
    .filter(({ buyer, status }) => team.includes(buyer) && PAID.includes(status))
    .map(order => ({
      order,
      amount: Math.round(Number(order.total_pay_price) * rate * 100) / 100,
      isSettled: RECEIVED.includes(order.status),
    }))
    .filter(({ amount }) => amount)
    .toSorted((one, other) => other.order.created_at.localeCompare(one.order.created_at))
}

export const yesterday = () => dayText(now() - DAY)

const all = (member: Member, programme: ProgrammeKey) =>
  Object.keys(programmes[programme].kinds).flatMap(kind =>
    rewards(member, programme, kind).map(reward => ({
      ...reward,
      key: `${kind} ${reward.order.order_no}`,
      on: reward.order.confirm_at,
    })),
  )

for (const [kind, { name }] of Object.entries(programmes))
  paysIncome({
    title: name,
    kind,
    due: member => all(member, kind as ProgrammeKey).filter(({ isSettled }) => isSettled),
    waiting: member =>
      all(member, kind as ProgrammeKey).reduce((sum, { isSettled, amount }) => sum + (isSettled ? 0 : amount), 0),
  })

/** What a programme has brought a member. */
export function rewardSums(member: Member, programme: ProgrammeKey) {
  collectIncome(member)
  const total = (isCounted: (reward: Reward) => boolean) =>
    all(member, programme)
      .reduce((sum, reward) => sum + (isCounted(reward) ? reward.amount : 0), 0)
      .toFixed(2)
  return {
    frozen_price: total(({ isSettled }) => !isSettled),
    is_price: total(({ isSettled }) => isSettled),
    yesterday_price: total(({ order }) => order.created_at.startsWith(yesterday())),
    total_price: total(() => true),
  }
}
