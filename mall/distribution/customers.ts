import {
  Referral,
  type CustomerRecord,
  customerApi,
  type FilterDefinition,
  rankingApi,
} from '../../src/server/customer.ts'
import { CommissionType } from '../../src/server/distribution.ts'
import { isAreaAgent } from '../agents/areas.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { DAY, dayText, minuteText, startOfWeek, now, timeOf, timeText } from '../clock.ts'
import { categories } from '../data/catalogue.ts'
import { departmentOf, findGoods } from '../goods.ts'
import { levels } from '../levels.ts'
import { maskMobile, isLoggedIn, type Member, initialMembers } from '../members.ts'
import { sum, total, yuan } from '../money.ts'
import { paidForGoods } from '../order-book.ts'
import { type KeptOrder, orders } from '../orders.ts'
import { customersOf } from '../referrals.ts'
import { commissions, earnings } from './commissions.ts'

/** A member's paid orders, without those refunded in full. */
export const bought = (member: Member) => orders(member).filter(paidForGoods)
export const spent = (member: Member) => sum(bought(member), paidForGoods)
const today = () => dayText()
const isNew = (member: Member) => timeText(member.joinedAt).startsWith(today())

/** Whether the member's first payment was today. */
const isFirstBuyer = (member: Member) => orders(member).every(({ pay_at }) => !pay_at || pay_at.startsWith(today()))

const recordOf = (member: Member): CustomerRecord => ({
  id: member.id,
  name: member.nickname,
  avatar_url: member.avatar,
  mobile: maskMobile(member.mobile),
  mobile2: member.mobile,
  created_at: timeText(member.joinedAt),
  order_total: bought(member).length,
  order_price_total: yuan(spent(member)),
  total_income: earnings(member).total,
  active_user_team_total: customersOf(member).length,
  loss_user_team_total: 0,
  user_team_order_total: commissions(member).length,
})

const customerCounts = (member: Member) => ({
  level1_zn: '直推客户',
  level2_zn: '间推客户',
  level_team_zn: '团队客户',
  user_direct_total: customersOf(member).length,
  user_indirect_total: customersOf(member, Referral.indirect).length,
  user_team_total: customersOf(member).length + customersOf(member, Referral.indirect).length,
  loss_user_direct_total: 0,
  loss_user_indirect_total: 0,
  loss_user_team_total: 0,
})

/** The members whose data a member may see: their own, and that of their customers on two levels. */
const visibleTo = (member: Member) => [member, ...customersOf(member), ...customersOf(member, Referral.indirect)]

const lastSeenAt = (member: Member) =>
  isLoggedIn(member) ? now() : Math.max(member.joinedAt, ...orders(member).map(order => timeOf(order.created_at)))
const levelNameOf = ({ level }: Member) => levels[level]!.name
const newestFirst = (customers: Member[]) => customers.toSorted((one, other) => other.joinedAt - one.joinedAt)
const referralOf = (level: unknown) => (Number(level) === Referral.indirect ? Referral.indirect : Referral.direct)
/** Only the demo member may read customers' profiles. The mall writes this as 1 or 0. */
const mayReadCustomers = (member: Member) => Number(member === initialMembers[0])

answer(customerApi.overview, ({ level }, { member }) => {
  const customers = customersOf(member, referralOf(level))
  const todaysCommissions = commissions(member).filter(
    ({ kind, order }) => kind === referralOf(level) && order.created_at.startsWith(today()),
  )
  const buyers = customers.filter(({ id }) => todaysCommissions.some(({ order }) => order.buyer === id))
  return {
    authority: mayReadCustomers(member),
    username: member.nickname,
    user_level_name: levelNameOf(member),
    avatar_url: member.avatar,
    ...customerCounts(member),
    level_list: {
      add_counts: customers.filter(isNew).length,
      huoyue_counts: customers.filter(customer => dayText(lastSeenAt(customer)) === today()).length,
      add_order_counts: buyers.length,
      pay_order_counts: buyers.filter(isFirstBuyer).length,
      total_price: total(todaysCommissions, ({ order }) => paidForGoods(order)),
      shouyu_money: total(todaysCommissions, ({ amount }) => amount),
    },
  }
})
answer(customerApi.list, ({ level, page, limit }, { member }) =>
  pageOf(newestFirst(customersOf(member, referralOf(level))).map(recordOf), page, limit),
)
answer(customerApi.newToday, ({ page, limit }, { member }) =>
  pageOf(newestFirst(customersOf(member).filter(isNew)).map(recordOf), page, limit),
)
const goodsIn = (bought: KeptOrder[]) =>
  bought.flatMap(({ detail }) => detail!.map(({ goods_id }) => findGoods(goods_id)))

/** Weeks begin on Monday, so the weekend begins five days later. */
const isOnWeekend = (at: number) => at >= startOfWeek(at) + 5 * DAY

const tagsOf = (bought: KeptOrder[]) => [
  ...(goodsIn(bought).some(({ tags }) => tags.includes('新品')) ? [{ name: '爱尝新' }] : []),
  ...(bought.some(({ created_at }) => isOnWeekend(timeOf(created_at))) ? [{ name: '周末下单' }] : []),
]

/** The ordered products by department, the most frequent first. */
function interestsOf(bought: KeptOrder[]) {
  const goods = goodsIn(bought)
  return categories
    .map(({ id, name }) => ({
      name,
      list: [...new Set(goods)]
        .filter(product => departmentOf(product) === id)
        .map(product => ({ name: product.name, counts: goods.filter(other => other === product).length }))
        .toSorted((one, other) => other.counts - one.counts),
    }))
    .filter(({ list }) => list.length)
}

answer(customerApi.detail, ({ id }, { member }) => {
  const customer =
    (mayReadCustomers(member) && visibleTo(member).find(visible => visible.id === Number(id))) || refuse('会员不存在')
  const purchases = bought(customer).toSorted((one, other) => other.created_at.localeCompare(one.created_at))
  return {
    avatar_url: customer.avatar,
    name: customer.nickname,
    level_name: levelNameOf(customer),
    mobile: customer.mobile,
    ...customerCounts(customer),
    last_login_at: minuteText(lastSeenAt(customer)),
    buy_power: {
      unit_price: yuan(spent(customer) / Math.max(1, purchases.length)),
      total_orders: purchases.length,
      total_price: yuan(spent(customer)),
      last_time: purchases[0]?.created_at ?? '',
    },
    tag: tagsOf(purchases),
    user_promote_identity: customersOf(customer).length ? [{ name: '分销商', level_name: '金牌' }] : [],
    interest: interestsOf(purchases),
  }
})

/** Whether a time is in the last days before today. Rankings end with yesterday. */
const isInLastDays = (days: number, time: string) => time >= dayText(now() - days * DAY) && time < today()

/** Commissions on the orders of direct customers. */
const commissionsIn = (member: Member, days: number) =>
  commissions(member).filter(
    ({ kind, order }) => kind === CommissionType.direct && isInLastDays(days, order.created_at),
  )
/** Direct customers who joined in the last seven days. */
const newCustomers = (member: Member) =>
  customersOf(member).filter(({ joinedAt }) => isInLastDays(7, timeText(joinedAt)))

/** The member and their customers, ordered by a figure. `figuresOf` adds the figures of a row. */
const ranking = (
  member: Member,
  orderBy: (ranked: Member) => number,
  figuresOf: (ranked: Member) => object,
  isAscending = false,
) => ({
  authority: mayReadCustomers(member),
  list: visibleTo(member)
    .toSorted((one, other) => (orderBy(other) - orderBy(one)) * (isAscending ? -1 : 1))
    .map(ranked => ({
      user_id: ranked.id,
      nickname: ranked.nickname,
      avatar_url: ranked.avatar,
      mobile: ranked.mobile,
      last_login_at: dayText(lastSeenAt(ranked)),
      ...figuresOf(ranked),
    })),
  page: 1,
  page_count: 1,
})

answer(rankingApi.income, (_, { member }) =>
  ranking(
    member,
    ranked => Number(earnings(ranked).total),
    ranked => ({
      user_team_order_price_total: total(customersOf(ranked), spent),
      commission_total: earnings(ranked).total,
    }),
  ),
)
answer(rankingApi.sales, ({ day }, { member }) =>
  ranking(
    member,
    ranked => commissionsIn(ranked, day).length,
    ranked => ({
      user_direct_order_total: commissionsIn(ranked, day).length,
      user_direct_order_price_total: total(commissionsIn(ranked, day), ({ order }) => paidForGoods(order)),
    }),
  ),
)
answer(rankingApi.recommended, ({ sort }, { member }) =>
  ranking(
    member,
    ranked => newCustomers(ranked).length,
    ranked => ({ user_direct_total: newCustomers(ranked).length }),
    sort === 'asc',
  ),
)

const filters: FilterDefinition[] = [
  {
    val: 'order',
    key: '下单情况',
    arrs: [
      { name: '全部', value: 'all' },
      { name: '已下单', value: 'yes' },
      { name: '未下单', value: 'no' },
    ],
  },
  {
    val: 'area',
    key: '所在区域',
    arrs: [{ name: '区域代理', value: 'agent', child_arrs: { 1: '省级', 2: '市级', 3: '区级' } }],
  },
  {
    val: 'team',
    type: 'much',
    arrs: [
      {
        name: '直推人数',
        value: 'direct',
        child_arrs: [
          { name: '1人以上', value: '1' },
          { name: '3人以上', value: '3' },
        ],
      },
      { name: '团队人数', value: 'team', child_arrs: [{ name: '5人以上', value: '5' }] },
    ],
  },
]
answer(rankingApi.filters, () => filters)
answer(rankingApi.filteredCustomers, ({ page, condition }, { member }) => {
  type Chosen = { name: string; val: string } | ''
  const { order, area, team } = JSON.parse(condition || '{}') as { order?: string; area?: Chosen; team?: Chosen }
  const rows = [...customersOf(member), ...customersOf(member, Referral.indirect)]
    .filter(customer => !order || order === 'all' || spent(customer) > 0 === (order === 'yes'))
    .filter(customer => !area || isAreaAgent(customer, Number(area.val)))
    .filter(customer => {
      if (!team) return true
      const indirectCustomers = team.name === 'team' ? customersOf(customer, Referral.indirect) : []
      return customersOf(customer).length + indirectCustomers.length >= Number(team.val)
    })
  return { ...pageOf(rows.map(recordOf), page), page }
})
