import { achievementApi } from '../../src/server/achievement.ts'
import { firstReferralAt, orderLog, teamOf } from '../agents/team.ts'
import { answer, pageOf } from '../answer.ts'
import { DAY, dayText, now, timeOf, timeText } from '../clock.ts'
import { maskMobile, type Member, members } from '../members.ts'
import { sum, total, yuan } from '../money.ts'
import { isReceived, paidForGoods } from '../order-book.ts'
import { shopOrders, type KeptOrder } from '../orders.ts'
import { payDues } from '../programmes.ts'

/** The reward in per cent of a month's sales, which must be at least `LEAST` yuan. */
const PERCENT = 2
const LEAST = 500

const monthOf = ({ confirm_at }: KeptOrder) => confirm_at.slice(0, 7)
/** The start of the next month. */
const endOf = (month: string) => timeOf(`${dayText(timeOf(`${month}-01`) + 31 * DAY).slice(0, 7)}-01`)
const worthOf = (orders: KeptOrder[]) => sum(orders, paidForGoods)

/** A member's monthly rewards, the newest first. Each is paid once its month is over. */
function grantsOf(member: Member) {
  const team = teamOf(member)
  const people = new Set([member, ...team].map(({ id }) => id))
  const counted = shopOrders().filter(order => people.has(order.buyer) && isReceived(order) && paidForGoods(order))
  return [...new Set(counted.map(monthOf))]
    .toSorted()
    .toReversed()
    .map(month => {
      const orders = counted.filter(order => monthOf(order) === month)
      const at = endOf(month)
      const amount = Math.round(worthOf(orders) * PERCENT) / 100
      return { id: Number(month.replace('-', '')), at, isSettled: at <= now(), amount, team, orders }
    })
    .filter(({ at, orders }) => firstReferralAt(member) < at && worthOf(orders) >= LEAST)
}
type Grant = ReturnType<typeof grantsOf>[number]

const boughtBy = ({ orders }: Grant, { id }: Member) => orders.filter(({ buyer }) => buyer === id)
const grantOf = (member: Member, id: number | string) => grantsOf(member).find(one => one.id === Number(id))

payDues({
  title: '业绩奖励',
  kind: 'reward',
  dues: () =>
    members.flatMap(member =>
      grantsOf(member)
        .filter(({ isSettled }) => isSettled)
        .map(({ id, at, amount }) => ({ to: member.id, key: id, at, amount })),
    ),
})

/** Settled, waiting and total rewards. */
export function achievementSums(member: Member) {
  const sumOf = (isCounted: (one: Grant) => boolean) =>
    total(grantsOf(member), one => (isCounted(one) ? one.amount : 0))
  return { settled: sumOf(one => one.isSettled), waiting: sumOf(one => !one.isSettled), total: sumOf(() => true) }
}

answer(achievementApi.info, (_, { member }) => {
  const { waiting, settled, total } = achievementSums(member)
  return {
    id: member.id,
    avatar_url: member.avatar,
    nickname: member.nickname,
    achievement_time: '每月1日至月末',
    no_settle: waiting,
    settled,
    sum_settle: total,
    rule_right: '每月按个人与团队已完成订单计算业绩。\n奖励在次月发放。',
  }
})
answer(achievementApi.grants, ({ type, page, limit }, { member }) =>
  pageOf(
    grantsOf(member)
      .map(grant => {
        const own = worthOf(boughtBy(grant, member))
        return {
          grant_id: grant.id,
          personal_achievement: yuan(own),
          team_achievement: yuan(worthOf(grant.orders) - own),
          award_proportion: PERCENT,
          award_money: yuan(grant.amount),
          created_at: timeText(grant.at),
          is_settlement: Number(grant.isSettled),
        }
      })
      .filter(one => !Number(type) || one.is_settlement === Number(type) - 1),
    page,
    limit,
  ),
)
answer(achievementApi.teamSettlements, ({ page, grant_id }, { member }) => {
  const grant = grantOf(member, grant_id)
  const rows = (grant?.team ?? []).map(one => ({
    id: one.id,
    user_id: one.id,
    nickname: one.nickname,
    avatar_url: one.avatar,
    mobile: maskMobile(one.mobile),
    personal_achievement: yuan(worthOf(boughtBy(grant!, one))),
  }))
  return pageOf(
    rows.filter(one => Number(one.personal_achievement)),
    page,
  )
})
answer(achievementApi.ownSettlements, ({ page, grant_id }, { member }) => {
  const grant = grantOf(member, grant_id)
  const { id: user_id, nickname, avatar: avatar_url } = member
  return pageOf(
    (grant ? boughtBy(grant, member) : []).map(order => {
      const { id, created_at, goods_name: name, order_no } = orderLog(order)
      return { id, user_id, nickname, avatar_url, created_at, price: yuan(paidForGoods(order)), name, order_no }
    }),
    page,
  )
})
answer(achievementApi.settings, () => ({ enable_rules: 1, rule_rights: `个人与团队当月业绩满 ${LEAST} 元` }))
