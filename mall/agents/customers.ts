import { teamCustomerApi } from '../../src/server/customer.ts'
import { teamAgentApi } from '../../src/server/programme.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { timeText } from '../clock.ts'
import { bought, spent } from '../distribution/customers.ts'
import { maskMobile, type Member } from '../members.ts'
import { total, yuan } from '../money.ts'
import { paidForGoods } from '../order-book.ts'
import { shopOrders } from '../orders.ts'
import { customersOf } from '../referrals.ts'
import { levelsOf, orderLog, personOf, rankOf, teamOf } from './team.ts'

const RANKS = ['门店代理', '县级代理', '市级代理', '省级代理']

answer(teamCustomerApi.info, (_, { member }) => ({
  team_level: levelsOf(member, RANKS).toReversed(),
  team_commission: rankOf(member) ? { rate: 10 } : null,
}))
answer(teamCustomerApi.list, ({ flag, page, limit }, { member }) =>
  pageOf(
    customersOf(member, flag).map(customer => ({
      children: {
        id: customer.id,
        nickname: customer.nickname,
        avatar_url: customer.avatar,
        mobile: maskMobile(customer.mobile),
      },
      created_at: timeText(customer.joinedAt),
      order_count: bought(customer).length,
      team_user_count: teamOf(customer).length,
      total_price: yuan(spent(customer)),
      team_total_price: total(teamOf(customer), spent),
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
  const teamOrders = countedOrders(teamOf(member))
  /** Numbers of orders: each direct customer with their own customers is a branch. */
  const branches = customersOf(member).map(customer => countedOrders([customer, ...customersOf(customer)]).length)
  const ordersOfSmallerBranches = teamOrders.length - Math.max(...branches)
  return {
    ...personOf(member, RANKS),
    mobile: maskMobile(member.mobile),
    team_price: teamOrders.length,
    elite_price: ordersOfSmallerBranches,
    equal_condition: Math.round((ordersOfSmallerBranches / Math.max(1, teamOrders.length)) * 100),
    ...pageOf(
      teamOrders.map(order => ({ ...orderLog(order), status: order.status_text, indicators_num: 1 })),
      page,
    ),
  }
})
