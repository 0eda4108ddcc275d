import {
  contestApi,
  type ContestCustomer,
  ContestStatus,
  ContestType,
  IndividualEntry,
  PerformanceType,
  TeamEntry,
} from '../../src/server/contest.ts'
import { answer, onEveryRequest, pageOf, refuse, sharedList, type Visit } from '../answer.ts'
import { MINUTE, now, timeText } from '../clock.ts'
import { stock } from '../goods.ts'
import { checkPaymentPassword, move } from '../ledger.ts'
import { memberById, initialMembers } from '../members.ts'
import { yuan } from '../money.ts'
import { paidForGoods } from '../order-book.ts'
import { startPayment } from '../payment-app.ts'
import { picture } from '../pictures.ts'
import { buyAsOther } from '../shopping/cashier.ts'
import {
  checkGoal,
  checkOpen,
  customersFor,
  entries,
  entryOf,
  feeOf,
  figureOf,
  figureText,
  findPeriod,
  newEntry,
  type Period,
  periods,
  personOf,
  participantsIn,
  salesFor,
  recordOf,
  individualEntryState,
  teamEntryState,
  statusOf,
  teamOfMember,
} from './contest-book.ts'
import { findTeam } from './contest-teams.ts'

const idOf = (visit: Visit) => (visit.guest ? undefined : visit.member.id)
answer(contestApi.banners, () => ({
  style: 1,
  height: 300,
  banners: [
    { picUrl: picture('banner-teams.webp'), url: '/plugins2/pk/nextActivityPk', openType: 'navigate' },
    {
      picUrl: picture('banner-help.webp'),
      url: `/plugins2/pk/toHelp?pk_share_user_id=4&pk_activity_id=3&pk_activity_type=1&pk_help_name=${encodeURIComponent(memberById(4).nickname)}`,
      openType: 'navigate',
    },
  ],
}))

const rules = (kind: string, more: string) => `<p>1. ${kind}按期举办，报名并支付报名经费后即可参加。</p>
<p>2. 拉新赛统计活动期间通过你的助力链接注册的新会员；业绩赛统计活动期间好友通过你的助力链接购买并保留的商品金额。</p>
<p>3. 退款、取消的订单不计入成绩，自己购买的也不计入。</p>
<p>4. ${more}</p>`
answer(contestApi.rules, () => ({
  person: rules('个人PK', '活动结束后按排名发放奖品，由商城客服与获奖会员联系。'),
  team: rules('战队PK', '战队成绩为全体队员成绩之和；奖品由商城客服与队长联系后发放。'),
}))

answer(contestApi.list, ({ activity_type, page, limit }) =>
  pageOf(periods.filter(({ type }) => type === Number(activity_type)).map(recordOf), page, limit),
)

const ranked = (period: Period) =>
  participantsIn(period)
    .map(entry => ({ entry, figure: figureOf(entry.member, period) }))
    .toSorted((a, b) => b.figure - a.figure || a.entry.at - b.entry.at)

answer(contestApi.participants, ({ activity_id }, visit) => {
  const period = findPeriod(activity_id)
  return {
    activity: recordOf(period),
    activity_apply_status: individualEntryState(period, idOf(visit)),
    list: ranked(period).map(({ entry: { member }, figure }) => ({
      ...personOf(memberById(member)),
      user_id: member,
      ranking: member === idOf(visit) ? 1 : 0,
      performance_type: period.measure,
      performance: figureText(figure, period),
    })),
  }
})

answer(contestApi.detail, ({ activity_id }, visit) => {
  const period = findPeriod(activity_id)
  return { ...recordOf(period), activity_apply_status: individualEntryState(period, idOf(visit)) }
})
answer(contestApi.teamContest, ({ id }, visit) => {
  const period = findPeriod(id)
  return { ...recordOf(period), activity_apply_status: teamEntryState(period, idOf(visit)) }
})

answer(contestApi.own, ({ limit }, { member }) =>
  pageOf(
    entries()
      .filter(entry => entry.member === member.id && entry.paidAt && !entry.team)
      .map(({ period, goal, at }) => ({
        activity_id: period.id,
        activity_name: period.name,
        activity_status: statusOf(period),
        user_id: member.id,
        performance_type: period.measure,
        performance_goal: goal,
        performance_rank: ranked(period).findIndex(({ entry }) => entry.member === member.id) + 1,
        begin_time: recordOf(period).begin_time,
        end_time: recordOf(period).end_time,
        price: yuan(period.price),
        created_at: timeText(at),
      })),
    1,
    limit,
  ),
)

answer(contestApi.join, ({ activity_id, performance_goal }, { member }) => {
  const period = findPeriod(activity_id)
  checkOpen(period, ContestType.individual)
  checkGoal(performance_goal, period)
  const entryState = individualEntryState(period, member.id)
  if (entryState !== IndividualEntry.open) refuse(entryState === IndividualEntry.joined ? '您已报名' : '活动人数已满')
  // An unpaid entry is used again.
  let entry = entryOf(member.id, period)
  if (!entry) entries().unshift((entry = newEntry(period, member.id, '')))
  entry.goal = String(performance_goal)
  return feeOf(entry)
})

answer(contestApi.passwordStatus, (_, { member }) => ({
  pay_password_status: 1,
  user_transaction_password: Boolean(member.paymentPassword),
}))

answer(contestApi.pay, ({ order_no, pay_type, transaction_password }, { member }) => {
  const entry =
    entries().find(entry => entry.orderNo === String(order_no) && entry.member === member.id) ?? refuse('订单不存在')
  const check = () => {
    if (entry.paidAt) refuse('报名经费已支付')
    if (statusOf(entry.period) === ContestStatus.ended) refuse('活动已结束')
    if (entry.team && teamOfMember(member.id, entry.period)) refuse('您已加入其他战队')
    const isFull = entry.team
      ? teamEntryState(entry.period, member.id) === TeamEntry.full
      : individualEntryState(entry.period, member.id) === IndividualEntry.full
    if (isFull) refuse('活动名额已满')
  }
  const enter = () => {
    entry.paidAt = now()
    if (entry.team) entry.team.sentAt = now()
  }
  const amount = entry.period.price
  check()
  if (pay_type === 'balance') {
    checkPaymentPassword(member, transaction_password)
    move(member, 'balance', -amount, '挑战赛报名经费', 'pk', entry.orderNo)
    enter()
    return {}
  }
  if (pay_type !== 'wechat') refuse('请选择支付方式')
  return startPayment(amount, () => {
    check()
    enter()
  })
})

const periodOfResults = ({ activity_id, team_id }: { activity_id?: number; team_id?: number }) =>
  team_id ? findTeam(team_id).period : findPeriod(activity_id ?? 0)

const results = (period: Period, userId: number | string, list: ContestCustomer[]) => {
  const user = memberById(userId)
  return { share_user: personOf(user), share_user_performance: [figureText(figureOf(user.id, period), period)], list }
}

answer(contestApi.invited, ({ user_id, ...ask }) => {
  const period = periodOfResults(ask)
  return results(
    period,
    user_id,
    customersFor(Number(user_id), period).map(customer => ({
      ...personOf(customer),
      created_at: timeText(customer.joinedAt),
    })),
  )
})
answer(contestApi.achievements, ({ user_id, ...ask }) => {
  const period = periodOfResults(ask)
  return results(
    period,
    user_id,
    salesFor(Number(user_id), period).map(order => ({
      ...personOf(memberById(order.buyer)),
      created_at: order.pay_at,
      money: yuan(paidForGoods(order)),
    })),
  )
})

const MOST_HELPERS = 3
/** A shared help link. Some sample members buy through it, one a minute. */
interface SharedLink {
  by: number
  period: Period
  at: number
  helpers: number[]
}
const sharedLinks = sharedList((): SharedLink[] => [])

answer(contestApi.reportShare, ({ url }, { member }) => {
  const query = new URLSearchParams(String(url).split('?')[1])
  const period = periods.find(({ id }) => id === Number(query.get('pk_activity_id')))
  if (period && !sharedLinks().some(link => link.by === member.id && link.period === period))
    sharedLinks().push({ by: member.id, period, at: now(), helpers: [] })
  return null
})
answer(contestApi.reportVisit, () => null)

onEveryRequest(sharedLinks, link => {
  const { by, period, helpers } = link
  const takesPart = period.type === ContestType.individual ? entryOf(by, period)?.paidAt : teamOfMember(by, period)
  const isOpen = statusOf(period) === ContestStatus.running && period.measure === PerformanceType.sales
  if (helpers.length >= MOST_HELPERS || now() - link.at < MINUTE || !isOpen || !takesPart) return
  link.at = now()
  const order = buyAsOther(stock[(by * 7 + helpers.length * 11) % stock.length]!.id, [2, by, ...helpers], {
    price: sku => sku.price,
    pickup: '浙江省 杭州市 西湖区 学院路 8 号',
  })
  // When no link could buy, the attempt counts all the same.
  helpers.push(order?.buyer ?? initialMembers.length)
  if (order) order.contest = { sharer: by, activity: period.id }
})
