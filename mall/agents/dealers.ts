import { agent, bonusAgent, courseAgent, type DealerEntries, team_edu } from '../../src/server/programme.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { customersOf, guideOf } from '../family-tree.ts'
import { type Member, members } from '../members.ts'
import { paysOut } from '../programmes.ts'
import { customersPurchases } from '../school/purchases.ts'
import { type ProgrammeKey, rewards, rewardSums } from './rewards.ts'
import { levelsOf, onLevel, orderLog, personOf, rankOf, teamMember, teamOf } from './team.ts'

const RANKS = ['普通会员', '金牌经销商', '钻石经销商']

function infoOf(member: Member, programme: ProgrammeKey) {
  if (!rankOf(member)) refuse('您还不是经销商，推荐好友加入后即可参与')
  const guide = guideOf(member)
  return {
    ...personOf(member, RANKS),
    ...rewardSums(member, programme),
    is_parent: guide ? 1 : 0,
    parent_agent: guide ? personOf(guide, RANKS) : null,
  }
}

const dealing: [ProgrammeKey, DealerEntries][] = [
  ['agent', agent],
  ['merchants_bonus', bonusAgent],
  ['team_edu', team_edu],
]

for (const [programme, entries] of dealing) {
  answer(entries.info, (_, { member }) => infoOf(member, programme))
  answer(entries.log_list, ({ type, page, limit }, { member }) =>
    pageOf(
      rewards(member, programme, type).map(({ order, amount, isSettled }) => ({
        ...orderLog(order),
        status: isSettled ? '已结算' : '未结算',
        price: amount.toFixed(2),
      })),
      page,
      limit,
    ),
  )
  answer(entries.team_list, ({ page, level, flag }, { member }) => {
    const team = Number(flag) ? customersOf(member, Number(flag) === 2 ? 2 : 1) : teamOf(member)
    const rows = onLevel(team, level).map(one => teamMember(one, rewardSums(one, programme).total_price))
    return {
      ...pageOf(rows, page),
      level_list: levelsOf(member, RANKS).map(({ count, ...one }) => ({ ...one, total: count })),
    }
  })
  answer(entries.level_list, () => ({
    list: RANKS.slice(1).map((name, at) => ({
      name,
      detail: ['推荐的好友下单，得团队奖\n成员名单和业绩随时可查', '另得平级奖和越级奖\n每月专属培训'][at]!,
    })),
  }))
}

/** What the course programme pays for the courses that a member's customers have bought. */
const courseRewards = (member: Member) =>
  customersPurchases(member).map(purchase => ({ ...purchase, amount: purchase.paid * 0.1 }))

export const courseSum = (member: Member) =>
  courseRewards(member)
    .reduce((sum, { amount }) => sum + amount, 0)
    .toFixed(2)

paysOut({
  title: '课程代理佣金',
  kind: 'course_agent',
  dues: () =>
    members.flatMap(member =>
      courseRewards(member).map(({ id, amount, at, customer, orderno }) => ({
        to: member.id,
        key: id,
        amount,
        at,
        source: customer,
        note: orderno,
      })),
    ),
})

answer(courseAgent.agent_info, (_, { member }) => {
  if (!rankOf(member)) refuse('您还不是课程代理')
  return {
    info: {
      ...personOf(member, RANKS),
      frozen_price: '0.00',
      is_price: courseSum(member),
      yesterday_price: '0.00',
      total_price: courseSum(member),
    },
  }
})
answer(courseAgent.agent_log_list, ({ type, page, limit }, { member }) =>
  pageOf(
    (Number(type) ? [] : courseRewards(member)).map(({ id, customer, course, paid, amount, created_at, orderno }) => ({
      id,
      nickname: customer.nickname,
      avatar_url: customer.avatar,
      user_id: customer.id,
      created_at,
      status: '已结算',
      course: { name: course.name, price: paid.toFixed(2) },
      price: amount.toFixed(2),
      order_no: orderno,
    })),
    page,
    limit,
  ),
)
