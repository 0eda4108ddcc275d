import { CommissionType } from '../../src/server/distribution.ts'
import {
  Referral,
  type CustomerRecord,
  customerApi,
  type FilterDefinition,
  rankingApi,
} from '../../src/server/customer.ts'
import { isAreaAgent } from '../agents/areas.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { categories } from '../data/catalogue.ts'
import { DAY, dayText, startOfWeek, now, timeOf, timeText } from '../clock.ts'
import { customersOf } from '../referrals.ts'
import { departmentOf, findGoods } from '../goods.ts'
import { levels } from '../levels.ts'
import { maskMobile, isLoggedIn, type Member } from '../members.ts'
import { sum, total, yuan } from '../money.ts'
import { paidForGoods } from '../order-book.ts'
import { type KeptOrder, orders } from '../orders.ts'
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

const lastSeen = (one: Member) =>
  isLoggedIn(one)
    ? timeText()
    : [timeText(one.joinedAt), ...orders(one).map(order => order.created_at)].toSorted().at(-1)!
const levelNameOf = ({ level }: Member) => levels[level]!.name
const newestFirst = (all: Member[]) => all.toSorted((one, other) => other.joinedAt - one.joinedAt)
const levelOf = (level: unknown) => (Number(level) === CommissionType.indirect ? 2 : 1)
const mayReadCustomers = (member: Member) => Number(member.id === 1)

answer(customerApi.overview, ({ level }, { member }) => {
  const mine = customersOf(member, levelOf(level))
  const todaysCommissions = commissions(member).filter(
    ({ kind, order }) => kind === levelOf(level) && order.created_at.startsWith(today()),
  )
  const buyers = mine.filter(({ id }) => todaysCommissions.some(({ order }) => order.buyer === id))
  return {
    authority: mayReadCustomers(member),
    username: member.nickname,
    user_level_name: levelNameOf(member),
    avatar_url: member.avatar,
    ...customerCounts(member),
    level_list: {
      add_counts: mine.filter(isNew).length,
      huoyue_counts: mine.filter(one => lastSeen(one).startsWith(today())).length,
      add_order_counts: buyers.length,
      pay_order_counts: buyers.filter(isFirstBuyer).length,
      total_price: total(todaysCommissions, ({ order }) => paidForGoods(order)),
      shouyu_money: total(todaysCommissions, ({ amount }) => amount),
    },
  }
})
answer(customerApi.list, ({ level, page, limit }, { member }) =>
  pageOf(newestFirst(customersOf(member, levelOf(level))).map(recordOf), page, limit),
)
answer(customerApi.newToday, ({ page, limit }, { member }) =>
  pageOf(newestFirst(customersOf(member).filter(isNew)).map(recordOf), page, limit),
)
const goodsIn = (bought: KeptOrder[]) =>
  bought.flatMap(({ detail }) => detail!.map(({ goods_id }) => findGoods(goods_id)))

const isOnWeekend = (at: number) => at >= startOfWeek(at) + 5 * DAY

const tagsOf = (bought: KeptOrder[]) => [
  ...(goodsIn(bought).some(({ tags }) => tags.includes('新品')) ? [{ name: '爱尝新' }] : []),
  ...(bought.some(({ created_at }) => isOnWeekend(timeOf(created_at))) ? [{ name: '周末下单' }] : []),
]

/** The ordered products by department, the most frequent first. */
function interestsOf(bought: KeptOrder[]) {
  const all = goodsIn(bought)
  return categories
    .map(({ id, name }) => ({
      name,
      list: [...new Set(all)]
        .filter(one => departmentOf(one) === id)
        .map(one => ({ name: one.name, counts: all.filter(other => other === one).length }))
        .toSorted((one, other) => other.counts - one.counts),
    }))
    .filter(({ list }) => list.length)
}

answer(customerApi.detail, ({ id }, { member }) => {
  const found =
    (mayReadCustomers(member) && visibleTo(member).find(one => one.id === Number(id))) || refuse('会员不存在')
  const theirs = bought(found).toSorted((one, other) => other.created_at.localeCompare(one.created_at))
  return {
    avatar_url: found.avatar,
    name: found.nickname,
    level_name: levelNameOf(found),
    mobile: found.mobile,
    ...customerCounts(found),
    last_login_at: lastSeen(found).slice(0, 16),
    buy_power: {
      unit_price: yuan(spent(found) / Math.max(1, theirs.length)),
      total_orders: theirs.length,
      total_price: yuan(spent(found)),
      last_time: theirs[0]?.created_at ?? '',
    },
    tag: tagsOf(theirs),
    user_promote_identity: customersOf(found).length ? [{ name: '分销商', level_name: '金牌' }] : [],
    interest: interestsOf(theirs),
  }
})

/** Whether a day is among the last `days` before today. Rankings end with yesterday. */
const isAmong = (days: number, day: string) => day >= dayText(now() - days * DAY) && day < today()

/** Commissions on the orders of direct customers. */
const commissionsIn = (member: Member, days: number) =>
  commissions(member).filter(({ kind, order }) => kind === CommissionType.direct && isAmong(days, order.created_at))
const newCustomers = (member: Member) => customersOf(member).filter(one => isAmong(7, timeText(one.joinedAt)))

const ranking = (member: Member, of: (one: Member) => number, more: (one: Member) => object, least = false) => ({
  authority: mayReadCustomers(member),
  list: visibleTo(member)
    .toSorted((one, other) => (of(other) - of(one)) * (least ? -1 : 1))
    .map(one => ({
      user_id: one.id,
      nickname: one.nickname,
      avatar_url: one.avatar,
      mobile: one.mobile,
      last_login_at: lastSeen(one).slice(0, 10),
      ...more(one),
    })),
  page: 1,
  page_count: 1,
})

answer(rankingApi.income, (_, { member }) =>
  ranking(
    member,
    one => Number(earnings(one).total),
    one => ({
      user_team_order_price_total: total(customersOf(one), spent),
      commission_total: earnings(one).total,
    }),
  ),
)
answer(rankingApi.sales, ({ day }, { member }) =>
  ranking(
    member,
    one => commissionsIn(one, day).length,
    one => ({
      user_direct_order_total: commissionsIn(one, day).length,
      user_direct_order_price_total: total(commissionsIn(one, day), ({ order }) => paidForGoods(order)),
    }),
  ),
)
answer(rankingApi.recommended, ({ sort }, { member }) =>
  ranking(
    member,
    one => newCustomers(one).length,
    one => ({ user_direct_total: newCustomers(one).length }),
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
    .filter(one => !order || order === 'all' || spent(one) > 0 === (order === 'yes'))
    .filter(one => !area || isAreaAgent(one, Number(area.val)))
    .filter(one => {
      if (!team) return true
      const others = team.name === 'team' ? customersOf(one, 2) : []
      return customersOf(one).length + others.length >= Number(team.val)
    })
  return { ...pageOf(rows.map(recordOf), page), page }
})
