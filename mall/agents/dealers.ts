import { Referral } from '../../src/server/customer.ts'
import {
  agentApi,
  AwardType,
  bonusAgentApi,
  courseAgentApi,
  type DealerEntries,
  teamAgentApi,
} from '../../src/server/programme.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import type { Member } from '../members.ts'
import { yuan } from '../money.ts'
import { upline } from '../programmes.ts'
import { customersOf, referrerOf } from '../referrals.ts'
import { courseLog, courseProgramme } from '../school/commissions.ts'
import { type DealerKey, rewards, rewardSums } from './rewards.ts'
import { levelsOf, onLevel, commissionLog, personOf, rankOf, teamMember, teamOf } from './team.ts'

const RANKS = ['普通会员', '金牌经销商', '钻石经销商']

function infoOf(member: Member, programme: DealerKey) {
  if (!rankOf(member)) refuse('您还不是经销商，推荐好友加入后即可参与')
  const referrer = referrerOf(member)
  return {
    ...personOf(member, RANKS),
    ...rewardSums(member, programme),
    is_parent: referrer ? 1 : 0,
    parent_agent: referrer ? personOf(referrer, RANKS) : null,
  }
}

const dealerProgrammes: [DealerKey, DealerEntries][] = [
  ['agent', agentApi],
  ['merchants_bonus', bonusAgentApi],
  ['team_edu', teamAgentApi],
]

for (const [programme, entries] of dealerProgrammes) {
  answer(entries.info, (_, { member }) => infoOf(member, programme))
  answer(entries.log, ({ type, page, limit }, { member }) =>
    pageOf(rewards(member, programme, type).map(commissionLog), page, limit),
  )
  answer(entries.team, ({ page, level, flag }, { member }) => {
    const team = Number(flag) ? customersOf(member, flag) : teamOf(member)
    const rows = onLevel(team, level).map(customer => teamMember(customer, rewardSums(customer, programme).total_price))
    return {
      ...pageOf(rows, page),
      level_list: levelsOf(member, RANKS).map(({ count, ...teamLevel }) => ({ ...teamLevel, total: count })),
    }
  })
  answer(entries.levels, () => ({
    list: [
      { name: RANKS[1]!, detail: '推荐的好友下单，得团队奖\n成员名单和业绩随时可查' },
      { name: RANKS[2]!, detail: '另得平级奖和越级奖\n每月专属培训' },
    ],
  }))
}

/** Commissions for courses bought by a member's customers. */
export const courseAgents = courseProgramme({
  title: '课程代理佣金',
  kind: 'course_agent',
  shares: upline({ [Referral.direct]: { level: 1, rate: 0.1 } }),
})

answer(courseAgentApi.info, (_, { member }) => {
  if (!rankOf(member)) refuse('您还不是课程代理')
  const { total, yesterday } = courseAgents.sums(member)
  return {
    info: {
      ...personOf(member, RANKS),
      frozen_price: '0.00',
      is_price: total,
      yesterday_price: yesterday,
      total_price: total,
    },
  }
})
answer(courseAgentApi.log, ({ type, page, limit }, { member }) =>
  pageOf(
    // Courses bring no other rewards.
    (Number(type) === AwardType.team ? courseAgents.commissions(member) : []).map(commission => ({
      ...courseLog(commission),
      course: { name: commission.course.name, price: yuan(commission.paid) },
    })),
    page,
    limit,
  ),
)
