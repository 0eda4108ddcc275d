import { teamCustomerApi } from '../../src/server/customer.ts'
import { teamAgentApi } from '../../src/server/programme.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { timeText } from '../clock.ts'
import { bought, spent } from '../distribution/customers.ts'
import { customersOf } from '../referrals.ts'
import { maskMobile, type Member } from '../members.ts'
import { total, yuan } from '../money.ts'
import { paidForGoods } from '../order-book.ts'
import { shopOrders } from '../orders.ts'
import { areaStanding } from './areas.ts'
import { levelsOf, orderLog, personOf, rankOf, teamOf } from './team.ts'

const RANKS = ['门店代理', '县级代理', '市级代理', '省级代理']

answer(teamCustomerApi.info, (_, { member }) => ({
  team_level: levelsOf(member, RANKS).toReversed(),
  team_commission: rankOf(member) ? { rate: 10 } : null,
}))
const TYPES: ((member: Member) => unknown)[] = [
  () => true,
  rankOf,
  one => teamOf(one).length > 1,
  one => areaStanding(one).is_area_agent,
]
answer(teamCustomerApi.list, ({ flag, type, page, limit }, { member }) =>
  pageOf(
    customersOf(member, flag)
      .filter(TYPES[Number(type)] ?? TYPES[0]!)
      .map(one => ({
        children: { id: one.id, nickname: one.nickname, avatar_url: one.avatar, mobile: maskMobile(one.mobile) },
        created_at: timeText(one.joinedAt),
        order_count: bought(one).length,
        team_user_count: teamOf(one).length,
        total_price: yuan(spent(one)),
        team_total_price: total(teamOf(one), spent),
      })),
    page,
    limit,
  ),
)

/** Orders that count for a team, newest first. */
const countedOrders = (team: Member[]) =>
  shopOrders()
    .filter(order => paidForGoods(order) && team.some(({ id }) => id === order.buyer))
    .toSorted((one, other) => other.created_at.localeCompare(one.created_at))

answer(teamAgentApi.achievement, ({ page }, { member }) => {
  if (!rankOf(member)) refuse('您还没有团队业绩')
  const all = countedOrders(teamOf(member))
  const branches = customersOf(member).map(one => countedOrders([one, ...customersOf(one)]).length)
  const others = all.length - Math.max(...branches)
  return {
    ...personOf(member, RANKS),
    mobile: maskMobile(member.mobile),
    team_price: all.length,
    elite_price: others,
    equal_condition: Math.round((others / Math.max(1, all.length)) * 100),
    ...pageOf(
      all.map(order => ({ ...orderLog(order), status: order.status_text, indicators_num: 1 })),
      page,
    ),
  }
})
