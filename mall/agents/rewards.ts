import type { Member } from '../members.ts'
import { programme, sumsOf, upline } from '../programmes.ts'

const rewardProgramme = (title: string, kind: string, kinds: Parameters<typeof upline>[0]) =>
  programme({ title, kind, shares: upline(kinds) })

/** Programmes that reward members for purchases of their team. Keys are the mall's numbers of the rewards. */
const programmes = {
  agent: rewardProgramme('经销商分红', 'agent', {
    0: { level: 1, rate: 0.03 },
    1: { level: 2, rate: 0.02 },
    2: { level: 2, rate: 0.01 },
    3: { level: 1, rate: 0.01 },
  }),
  merchants_bonus: rewardProgramme('招商分红', 'merchants_bonus', {
    0: { level: 1, rate: 0.02 },
    1: { level: 2, rate: 0.01 },
    2: { level: 2, rate: 0.005 },
    7: { level: 1, rate: 0.015 },
  }),
  team_edu: rewardProgramme('团队教育奖', 'team_edu', { 0: { level: 1, rate: 0.01 }, 1: { level: 2, rate: 0.005 } }),
}
export type DealerKey = keyof typeof programmes

/** The rewards of one kind, newest first, including those cancelled by a refund. */
export const rewards = (member: Member, programme: DealerKey, kind: number | string) =>
  programmes[programme](member).filter(one => one.kind === Number(kind) && one.order.pay_at)

export const rewardSums = (member: Member, programme: DealerKey) => sumsOf(programmes[programme](member))
