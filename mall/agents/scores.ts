import { Referral } from '../../src/server/customer.ts'
import { scoreLevelApi } from '../../src/server/score-level.ts'
import { answer, pageOf, perMember, refuse } from '../answer.ts'
import { DAY, now, timeOf, timeText } from '../clock.ts'
import { spent } from '../distribution/customers.ts'
import { type Member, memberById, initialMembers } from '../members.ts'
import { cents, sum, yuan } from '../money.ts'
import { isReceived, paidForGoods } from '../order-book.ts'
import { type KeptOrder, orders } from '../orders.ts'
import { type Earning, programme, upline } from '../programmes.ts'
import { customersOf } from '../referrals.ts'
import { teamMember, teamOf } from './team.ts'

/** `rates` are the shares of purchases by direct and by indirect customers. */
const levels = [
  { id: 1, name: 'LV1', upgrade_score_val: 50, rates: [0.01, 0.005] },
  { id: 2, name: 'LV2', upgrade_score_val: 120, rates: [0.02, 0.01] },
  { id: 3, name: 'LV3', upgrade_score_val: 300, rates: [0.03, 0.015] },
]

/** Received orders. Each yuan gives one point of score. */
const purchases = (member: Member) =>
  orders(member)
    .filter(order => isReceived(order) && paidForGoods(order))
    .map(order => {
      const { id, order_no, created_at } = order
      return {
        id,
        money: yuan(paidForGoods(order)),
        score_val: Math.floor(paidForGoods(order)),
        order_no,
        created_at,
      }
    })
    .toSorted((one, other) => other.created_at.localeCompare(one.created_at))

/** The time a level lasts. */
const MONTH = 30 * DAY

/** Newest first. The demo member's last level ended yesterday. */
const exchanges = perMember(member =>
  (member === initialMembers[0] ? [31, 62] : []).map((days, index) => ({
    id: 2 - index,
    exchange_level: 2,
    score_val: 120,
    created_at: timeText(now() - days * DAY),
  })),
)
const scoreOf = (member: Member) =>
  sum(purchases(member), ({ score_val }) => score_val) - sum(exchanges(member), ({ score_val }) => score_val)

const levelOf = (member: Member, at = now()) =>
  exchanges(member).find(({ created_at }) => timeOf(created_at) <= at && at < timeOf(created_at) + MONTH)
    ?.exchange_level ?? 0

/** The direct and the indirect referrer, each with the whole price. Their levels decide their shares of it. */
const referrers = upline({
  [Referral.direct]: { level: 1, rate: 1 },
  [Referral.indirect]: { level: 2, rate: 1 },
})
const shares = (order: KeptOrder, paid: number) =>
  referrers(order, paid).map(({ to, kind = 1, amount }) => {
    const level = levels.find(({ id }) => id === levelOf(memberById(to), timeOf(order.created_at)))
    return { to, kind, amount: amount * (level?.rates[kind - 1] ?? 0) }
  })
const commissions = programme({ title: '智赋分销', kind: 'wisdom', shares })
/** Each commission also gives as many points, rounded up. */
const points = programme({
  account: 'score',
  title: '智赋分销奖励',
  kind: 'reward',
  shares: (order, paid) =>
    shares(order, paid).map(share => ({ ...share, amount: Math.ceil(cents(share.amount) / 100) })),
})

/** Commissions and points by day. */
function settlements(member: Member) {
  const settled = (earnings: Earning[]) => earnings.filter(({ isSettled }) => isSettled)
  const settledCommissions = settled(commissions(member))
  const direct = settledCommissions.filter(({ kind }) => kind === Referral.direct)
  const indirect = settledCommissions.filter(({ kind }) => kind === Referral.indirect)
  const settledPoints = settled(points(member))
  const dayOf = ({ order }: Earning) => order.confirm_at.slice(0, 10)
  return [...new Set(settledPoints.map(dayOf))]
    .toSorted()
    .toReversed()
    .map(day => {
      const sumOfDay = (earnings: Earning[]) => sum(earnings, earning => (dayOf(earning) === day ? earning.amount : 0))
      const times = settledPoints.map(({ order }) => order.confirm_at).filter(time => time.startsWith(day))
      return {
        last: times.toSorted().at(-1)!,
        direct: sumOfDay(direct),
        indirect: sumOfDay(indirect),
        points: sumOfDay(settledPoints),
      }
    })
}

answer(scoreLevelApi.info, (_, { member }) => {
  const settled = settlements(member)
  return {
    info: {
      user_id: member.id,
      nickname: member.nickname,
      avatar_url: member.avatar,
      level: levelOf(member),
      // Returning goods after an exchange can make the score negative. Later purchases make up for it.
      usable_score_val: Math.max(0, scoreOf(member)),
      total_childs: teamOf(member).length,
      total_direct_childs: customersOf(member).length,
      total_indirect_childs: customersOf(member, Referral.indirect).length,
      total_price: sum(settled, ({ direct, indirect }) => direct + indirect),
      total_direct_price: sum(settled, ({ direct }) => direct),
      total_indirect_price: sum(settled, ({ indirect }) => indirect),
      total_exchange: exchanges(member).length,
      total_consume: sum(purchases(member), ({ money }) => money),
      reward_score: sum(settled, ({ points }) => points),
    },
    setting: { app_share_title: '购物得分值，分值换等级' },
  }
})

const offers = (member: Member) => levels.filter(({ upgrade_score_val }) => upgrade_score_val <= scoreOf(member))

answer(scoreLevelApi.offer, (_, { member }) => {
  const level_list = offers(member)
  const highest = level_list.at(-1)
  return { highest_level: highest?.id ?? 0, highest_score_val: highest?.upgrade_score_val ?? 0, level_list }
})
answer(scoreLevelApi.exchange, ({ id }, visit) => {
  const { member } = visit
  if (!id) refuse('请选择您要转换的等级')
  if (levelOf(member)) refuse('您本月已兑换过等级')
  const level = offers(member).find(offer => offer.id === Number(id)) ?? refuse('您的分值不足')
  exchanges(member).unshift({
    id: exchanges(member).length + 1,
    exchange_level: level.id,
    score_val: level.upgrade_score_val,
    created_at: timeText(),
  })
  visit.msg = '兑换成功'
  return null
})

answer(scoreLevelApi.exchanges, ({ page }, { member }) => pageOf(exchanges(member), page))
answer(scoreLevelApi.purchases, ({ page }, { member }) => pageOf(purchases(member), page))
answer(scoreLevelApi.commissions, ({ page, flag }, { member }) =>
  pageOf(
    settlements(member)
      .filter(({ direct, indirect }) =>
        Number(flag) === Referral.direct ? direct : Number(flag) === Referral.indirect ? indirect : true,
      )
      .map(({ last, direct, indirect, points }) => ({
        total_direct_price: yuan(direct),
        total_indirect_price: yuan(indirect),
        reward_score: points,
        created_at: last,
      })),
    page,
  ),
)
answer(scoreLevelApi.recommended, ({ page, flag }, { member }) =>
  pageOf(
    customersOf(member, flag).map(customer => teamMember(customer, yuan(spent(customer)))),
    page,
  ),
)
