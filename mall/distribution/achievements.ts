import { achievementApi } from '../../src/server/achievement.ts'
import { firstReferralAt, orderLog, teamOf } from '../agents/team.ts'
import { answer, pageOf } from '../answer.ts'
import { DAY, monthText, now, timeOf, timeText } from '../clock.ts'
import { maskMobile, type Member, members } from '../members.ts'
import { sum, total, yuan } from '../money.ts'
import { isReceived, paidForGoods } from '../order-book.ts'
import { shopOrders, type KeptOrder } from '../orders.ts'
import { payDues } from '../programmes.ts'

/** The reward in per cent of a month's sales. */
const REWARD_PERCENT = 2
/** The sales of a month, in yuan, that a reward needs. */
const MINIMUM_SALES = 500

const monthOf = ({ confirm_at }: KeptOrder) => monthText(timeOf(confirm_at))
/** The start of the next month. */
const endOf = (month: string) => timeOf(`${monthText(timeOf(`${month}-01`) + 31 * DAY)}-01`)
const salesOf = (orders: KeptOrder[]) => sum(orders, paidForGoods)

/** A member's monthly rewards, the newest first. Each is paid once its month is over. */
function rewardsOf(member: Member) {
  const team = teamOf(member)
  const buyerIds = new Set([member, ...team].map(({ id }) => id))
  const countedOrders = shopOrders().filter(
    order => buyerIds.has(order.buyer) && isReceived(order) && paidForGoods(order),
  )
  return [...new Set(countedOrders.map(monthOf))]
    .toSorted()
    .toReversed()
    .map(month => {
      const orders = countedOrders.filter(order => monthOf(order) === month)
      const at = endOf(month)
      const amount = Math.round(salesOf(orders) * REWARD_PERCENT) / 100
      return { id: Number(month.replace('-', '')), at, isSettled: at <= now(), amount, team, orders }
    })
    .filter(({ at, orders }) => firstReferralAt(member) < at && salesOf(orders) >= MINIMUM_SALES)
}
type Reward = ReturnType<typeof rewardsOf>[number]

const boughtBy = ({ orders }: Reward, { id }: Member) => orders.filter(({ buyer }) => buyer === id)
const rewardOf = (member: Member, id: number | string) => rewardsOf(member).find(reward => reward.id === Number(id))

payDues({
  title: '业绩奖励',
  kind: 'reward',
  dues: () =>
    members.flatMap(member =>
      rewardsOf(member)
        .filter(({ isSettled }) => isSettled)
        .map(({ id, at, amount }) => ({ to: member.id, key: id, at, amount })),
    ),
})

export function achievementSums(member: Member) {
  const sumOf = (isCounted: (reward: Reward) => boolean) =>
    total(rewardsOf(member), reward => (isCounted(reward) ? reward.amount : 0))
  return {
    settled: sumOf(({ isSettled }) => isSettled),
    waiting: sumOf(({ isSettled }) => !isSettled),
    total: sumOf(() => true),
  }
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
answer(achievementApi.rewards, ({ type, page, limit }, { member }) =>
  pageOf(
    rewardsOf(member)
      .map(reward => {
        const ownSales = salesOf(boughtBy(reward, member))
        return {
          grant_id: reward.id,
          personal_achievement: yuan(ownSales),
          team_achievement: yuan(salesOf(reward.orders) - ownSales),
          award_proportion: REWARD_PERCENT,
          award_money: yuan(reward.amount),
          created_at: timeText(reward.at),
          is_settlement: Number(reward.isSettled),
        }
      })
      // `type` 0: all; 1: waiting; 2: settled.
      .filter(({ is_settlement }) => !Number(type) || is_settlement === Number(type) - 1),
    page,
    limit,
  ),
)
answer(achievementApi.teamSettlements, ({ page, grant_id }, { member }) => {
  const reward = rewardOf(member, grant_id)
  const rows = (reward?.team ?? []).map(customer => ({
    id: customer.id,
    user_id: customer.id,
    nickname: customer.nickname,
    avatar_url: customer.avatar,
    mobile: maskMobile(customer.mobile),
    personal_achievement: yuan(salesOf(boughtBy(reward!, customer))),
  }))
  return pageOf(
    rows.filter(({ personal_achievement }) => Number(personal_achievement)),
    page,
  )
})
answer(achievementApi.ownSettlements, ({ page, grant_id }, { member }) => {
  const reward = rewardOf(member, grant_id)
  const { id: user_id, nickname, avatar: avatar_url } = member
  return pageOf(
    (reward ? boughtBy(reward, member) : []).map(order => {
      const { id, created_at, goods_name: name, order_no } = orderLog(order)
      return { id, user_id, nickname, avatar_url, created_at, price: yuan(paidForGoods(order)), name, order_no }
    }),
    page,
  )
})
answer(achievementApi.settings, () => ({ enable_rules: 1, rule_rights: `个人与团队当月业绩满 ${MINIMUM_SALES} 元` }))
