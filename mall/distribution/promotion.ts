import {
  courseDistributionApi,
  distributionApi,
  incomeApi,
  aiGroupBuyApi,
  memberPosterApi,
  type ProgrammeEntry,
  type ProgrammeKey,
  pointsApi,
  userAgentStatus,
  PointsStatus,
  AI_COMMISSION,
} from '../../src/server/distribution.ts'
import { ReviewStatus } from '../../src/server/review-status.ts'
import { MoneyDirection } from '../../src/server/wallet.ts'
import { areaStanding, areaSums } from '../agents/areas.ts'
import { courseAgents } from '../agents/dealers.ts'
import { rewardSums as agentSums } from '../agents/rewards.ts'
import { dividendSum } from '../agents/shareholders.ts'
import { commissionLog } from '../agents/team.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { applicationList } from '../applications.ts'
import { monthText, timeText } from '../clock.ts'
import { awardedIncome, isAgent } from '../cloud-inventory/agents.ts'
import { videoIncome } from '../content/videos.ts'
import { pictures } from '../data/catalogue.ts'
import { holding, type Movement, movements } from '../ledger.ts'
import { maskMobile, type Member } from '../members.ts'
import { sum, yuan } from '../money.ts'
import { picture } from '../pictures.ts'
import { invitationPoster } from '../posters.ts'
import { debtOf, pendingIncome } from '../programmes.ts'
import { customersOf, referrerOf } from '../referrals.ts'
import { courseLog } from '../school/commissions.ts'
import { pointsOfOrders } from '../shopping/points.ts'
import { achievementSums } from './achievements.ts'
import { allCommissions, earnings } from './commissions.ts'
import { courseDistributors } from './course-commissions.ts'
import { rewards, rewardSums } from './rewards.ts'

const applications = applicationList<{ mobile: string }>({
  fault: ({ by, form: { mobile } }) => String(mobile) !== by.mobile && '手机号与您的账号不一致，请填写登录手机号',
})

/** Members with customers are distributors. Others have to apply. */
const isDistributor = (member: Member) =>
  customersOf(member).length > 0 || applications.last(member)?.state === ReviewStatus.approved

answer(incomeApi.info, (_, { member }) => {
  const { today, total, free, withdrawn } = earnings(member)
  const programme = (plugin_name: string, total_price: string, is_display = 1) => ({
    plugin_name,
    total_price,
    is_display,
  })
  /** 1 or 0, as the mall writes `is_display`. */
  const takesPart = Number(isDistributor(member))
  const achievementRewards = achievementSums(member)
  const groupRewards = rewardSums(member, 'group')
  const programmes: Record<ProgrammeKey, ProgrammeEntry> = {
    distribution: programme('分销分红', total),
    agent: programme('经销商分红', agentSums(member, 'agent').total_price, takesPart),
    boss: programme('股东分红', dividendSum(member), takesPart),
    area: programme('区域分红', areaSums(member, 'area').total_price),
    consumption_area: programme('消费区域代理', areaSums(member, 'consumption').total_price),
    team_edu: programme('团队教育奖', agentSums(member, 'team_edu').total_price, takesPart),
    merchants_bonus: programme('招商分红', agentSums(member, 'merchants_bonus').total_price, takesPart),
    course_agent: programme('课程代理', courseAgents.sums(member).total, takesPart),
    stock: programme('云库存奖励', awardedIncome(member), Number(isAgent(member))),
    short_video: programme('短视频分红', videoIncome(member), takesPart),
    achievement: programme('业绩奖励', achievementRewards.total, takesPart),
    ai_group_buy: {
      ...programme('AI智能拼团', groupRewards.total, takesPart),
      ai_frozen_income: groupRewards.waiting,
      ai_payment_income_sum: groupRewards.settled,
    },
    course_distribution: programme('课程分销', courseDistributors.sums(member).total, takesPart),
  }
  const waiting = yuan(pendingIncome(member) + sum([achievementRewards, groupRewards], sums => sums.waiting))
  return {
    total_income: yuan(sum([waiting, free, withdrawn], Number) - debtOf(member)),
    yesterday_income: today,
    income_frozen: waiting,
    income: free,
    total_cash: withdrawn,
    ...programmes,
  }
})

const agreement = '推荐好友购买商品，好友确认收货后，佣金转入可提现金额。退款订单不计佣金。'

function infoOf(member: Member) {
  if (!isDistributor(member)) {
    const { state: status, reason } = applications.last(member) ?? { state: undefined, reason: '' }
    const isWaiting = status === ReviewStatus.inReview
    const standing = { is_apply: isWaiting ? 0 : 1, status: status ?? 0, reason, protocol: agreement }
    refuse(isWaiting ? '您的申请正在审核中' : '您还不是分销商', 1, standing)
  }
  const { frozen, settled, yesterday, total } = earnings(member)
  const referrer = referrerOf(member)
  const lastReward = (kind: 'rebuy' | 'subsidy' | 'team') => yuan(rewards(member, kind)[0]?.amount ?? 0)
  return {
    info: {
      user_id: member.id,
      nickname: member.nickname,
      avatar_url: member.avatar,
      level_name: '金牌分销商',
      parent_name: referrer?.nickname ?? '平台',
      parent_avatar_url: referrer?.avatar ?? picture('logo.webp'),
      parent_level_name: referrer ? '金牌分销商' : '',
      mobile: referrer ? maskMobile(referrer.mobile) : '',
      is_show_distribution_level: 1,
      is_rebuy: 1,
      is_subsidy: 1,
      is_team: 1,
      frozen_price: frozen,
      is_price: settled,
      yesterday_price: yesterday,
      total_income: total,
      rebuy_total_price: rewardSums(member, 'rebuy').total,
      rebuy_last_price: lastReward('rebuy'),
      subsidy_total_price: rewardSums(member, 'subsidy').total,
      subsidy_last_price: lastReward('subsidy'),
      team_total_price: rewardSums(member, 'team').total,
      team_last_price: lastReward('team'),
    },
    protocol: agreement,
  }
}

answer(distributionApi.info, (_, { member }) => infoOf(member))
answer(courseDistributionApi.info, (_, { member }) => {
  const { info, protocol } = infoOf(member)
  const { total, yesterday } = courseDistributors.sums(member)
  const sums = { frozen_price: '0.00', is_price: total, yesterday_price: yesterday, total_income: total }
  return { info: { ...info, ...sums, is_rebuy: 0, is_subsidy: 0, is_team: 0 }, protocol }
})

answer(distributionApi.log, ({ level, page, limit }, { member }) => {
  const rows = allCommissions(member).filter(({ kind }) => !Number(level) || kind === Number(level))
  return pageOf(
    rows.map(commission => ({ ...commissionLog(commission), commission_type: commission.kind })),
    page,
    limit,
  )
})
answer(courseDistributionApi.log, ({ level, page, limit }, { member }) =>
  pageOf(
    courseDistributors
      .commissions(member)
      .filter(commission => !Number(level) || commission.level === Number(level))
      .map(commission => ({
        ...courseLog(commission),
        course_name: commission.course.name,
        course_price: yuan(commission.paid),
        commission_type: commission.level,
      })),
    page,
    limit,
  ),
)

answer(distributionApi.apply, ({ realname, mobile }, visit) => {
  if (!realname || !/^1\d{10}$/.test(mobile)) refuse('请填写正确的资料')
  if (isDistributor(visit.member)) refuse('您已是分销商')
  if (applications.last(visit.member)?.state === ReviewStatus.inReview) refuse('您已提交过申请')
  applications.send(visit.member, { mobile })
  visit.msg = '申请已提交，请等待审核'
  return null
})

answer(distributionApi.levels, () => ({
  list: [
    { name: '普通分销商', detail: '直推佣金 10%\n间推佣金 5%' },
    { name: '金牌分销商', detail: '直推佣金 10%\n间推佣金 5%\n每月复购奖励' },
  ],
}))

for (const [entry, kind] of [
  [distributionApi.rebuyRewards, 'rebuy'],
  [distributionApi.subsidies, 'subsidy'],
  [distributionApi.teamRewards, 'team'],
] as const)
  answer(entry, ({ page }, { member }) =>
    pageOf(
      rewards(member, kind).map(({ id, at, amount, months }) => ({
        id,
        month: monthText(at),
        price: yuan(amount),
        created_at: timeText(at),
        // Made up to match the reward.
        total_order_price: yuan(amount * 100),
        total_order_goods_num: 4 * months,
        team_new_count: months,
      })),
      page,
    ),
  )

const INCOME_KINDS: Record<string, string> = { commission: '分销佣金', reward: '奖励', withdraw: '提现' }
const incomeKindOf = ({ kind }: Movement) => (INCOME_KINDS[kind] ? kind : 'reward')

/** "2026-12" from the client's "2026/12/01". */
const monthOf = (date: string) => date.replace('/', '-').slice(0, 7)

answer(incomeApi.list, ({ page, limit, date, from_type }, { member }) => {
  const month = date && monthOf(date)
  const rows = movements(member)
    .filter(movement => movement.account === 'income' && (!from_type || incomeKindOf(movement) === from_type))
    .toSorted((one, other) => other.at - one.at)
    .filter(({ at }) => !month || monthText(at) === month)
    .map(({ id, title, source, note, amount, at }) => ({
      id,
      desc: `${title}（${[source, note && `订单${note}`].filter(Boolean).join('，')}）`,
      type: amount > 0 ? MoneyDirection.received : MoneyDirection.spent,
      money: yuan(Math.abs(amount)),
      created_at: timeText(at),
    }))
  return { ...pageOf(rows, page, limit), form_type: INCOME_KINDS }
})

answer(incomeApi.total, ({ date }, { member }) => {
  const month = monthOf(date)
  const movementsOfMonth = movements(member).filter(
    ({ account, at }) => account === 'income' && monthText(at) === month,
  )
  // Commissions lost by refunds reduce the income, and returned withdrawals reduce the withdrawn amount.
  const withdrawn = sum(movementsOfMonth, ({ kind, amount }) => (kind === 'withdraw' ? amount : 0))
  const earned = sum(movementsOfMonth, ({ kind, amount }) => (kind === 'withdraw' ? 0 : amount))
  return { add: yuan(earned), sub: yuan(-withdrawn) }
})

const pointMovements = (member: Member) => movements(member).filter(({ account }) => account === 'score')

answer(pointsApi.info, (_, { member }) => {
  const pointsOf = (isCounted: (movement: Movement) => boolean) =>
    sum(pointMovements(member), movement => (isCounted(movement) ? movement.amount : 0))
  // Points returned with an order don't count as used, nor do points that a refund took back.
  const use_score = -pointsOf(
    ({ amount, kind }) => kind === 'order' || (amount < 0 && kind !== 'reward' && kind !== 'expired'),
  )
  const left = holding(member, 'score')
  const total_score = left + use_score - pointsOf(({ kind }) => kind === 'expired')
  const { avatar, nickname, id } = member
  return { avatar_url: avatar, nickname, user_id: id, total_score, score: left, use_score }
})
answer(pointsApi.log, ({ page, status }, { member }) => {
  if (Number(status) === PointsStatus.pending) {
    const pendingPoints = pointsOfOrders(member).filter(({ isSettled, isLost }) => !isSettled && !isLost)
    return pageOf(
      pendingPoints.map(({ amount, order: { id, created_at } }) => ({ id, score: amount, created_at })),
      page,
    )
  }
  const isWanted = ({ amount, kind }: Movement) =>
    Number(status) === PointsStatus.expired ? kind === 'expired' : amount > 0 && kind !== 'order'
  const rows = pointMovements(member)
    .filter(isWanted)
    .map(({ id, amount, at }) => ({ id, score: Math.abs(amount), created_at: timeText(at) }))
  return pageOf(rows, page)
})

answer(aiGroupBuyApi.incomeLog, ({ page, limit }, { member }) =>
  pageOf(
    rewards(member, 'group').map(({ id, amount, at, isSettled }) => ({
      id,
      money: yuan(amount),
      changes_dir: MoneyDirection.received,
      changes_type: AI_COMMISSION,
      is_settle: Number(isSettled),
      changes_desc: isSettled ? '拼团佣金' : '拼团待结算',
      created_at: at,
    })),
    page,
    limit,
  ),
)

answer(memberPosterApi.designs, () => ({
  list: pictures.posters.map((name, index) => ({ id: index + 1, share_url: picture(name) })),
}))
answer(memberPosterApi.poster, ({ id }, visit) =>
  invitationPoster(pictures.posters[Number(id) - 1] ?? refuse('海报不存在'), visit),
)

answer(userAgentStatus, (_, { member }) => areaStanding(member))
