import { AwardType } from '../../src/server/programme.ts'
import type { Member } from '../members.ts'
import { programme, sumsOf, upline } from '../programmes.ts'

const rewardProgramme = (title: string, kind: string, kinds: Parameters<typeof upline>[0]) =>
  programme({ title, kind, shares: upline(kinds) })

const { team, peer, leapfrog, marketSubsidy, merchantBonus } = AwardType

/** Programmes that reward the buyer's referrer (level 1) and that member's own referrer (level 2). */
const programmes = {
  agent: rewardProgramme('经销商分红', 'agent', {
    [team]: { level: 1, rate: 0.03 },
    [peer]: { level: 2, rate: 0.02 },
    [leapfrog]: { level: 2, rate: 0.01 },
    [marketSubsidy]: { level: 1, rate: 0.01 },
  }),
  merchants_bonus: rewardProgramme('招商分红', 'merchants_bonus', {
    [team]: { level: 1, rate: 0.02 },
    [peer]: { level: 2, rate: 0.01 },
    [leapfrog]: { level: 2, rate: 0.005 },
    [merchantBonus]: { level: 1, rate: 0.015 },
  }),
  team_edu: rewardProgramme('团队教育奖', 'team_edu', {
    [team]: { level: 1, rate: 0.01 },
    [peer]: { level: 2, rate: 0.005 },
  }),
}
export type DealerKey = keyof typeof programmes

/** The rewards of one kind, newest first, including those cancelled by a refund. */
export const rewards = (member: Member, programme: DealerKey, kind: number | string) =>
  programmes[programme](member).filter(reward => reward.kind === Number(kind) && reward.order.pay_at)

export const rewardSums = (member: Member, programme: DealerKey) => sumsOf(programmes[programme](member))
