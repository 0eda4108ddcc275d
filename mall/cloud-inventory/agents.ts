import { perMember, refuse } from '../answer.ts'
import { DAY, now } from '../clock.ts'
import { stock, type StockedGoods } from '../goods.ts'
import { transferAmount, holding, addPastMovements, move, type Movement, movements, type Past } from '../ledger.ts'
import { type Member, members, initialMembers } from '../members.ts'
import { cents, sum, total, yuan } from '../money.ts'
import { picture } from '../pictures.ts'

/** Agents pay `rate` of the retail price. */
export const levels = [
  { name: '省级代理', level: 1, is_use: 1, rate: 0.5 },
  { name: '市级代理', level: 2, is_use: 1, rate: 0.6 },
  { name: '县级代理', level: 3, is_use: 1, rate: 0.7 },
  { name: '体验代理', level: 4, is_use: 0, rate: 0.9 },
]
export const levelOf = (level: unknown) => levels.find(one => one.level === Number(level)) ?? refuse('请选择代理等级')

export interface Agent {
  level: number
  /** The agent that this one buys from; undefined: the mall. */
  above?: Member
  /** Unix time in seconds. */
  since: number
}

const FIRST: Record<number, [level: number, above?: number]> = { 1: [1], 2: [2, 1], 3: [3, 1], 5: [3, 2] }

const places = perMember<{ agent?: Agent }>(member => {
  const [level, above] = (initialMembers.includes(member) && FIRST[member.id]) || []
  if (!level) return {}
  return { agent: { level, above: initialMembers.find(({ id }) => id === above), since: member.joinedAt } }
})
export const isAgent = (member: Member) => Boolean(places(member).agent)
export const agentOf = (member: Member) => places(member).agent ?? refuse('您还不是云仓代理')
export const appoint = (member: Member, level: number, above: Member) =>
  void (places(member).agent = { level, above, since: now() })
export const agentsBelow = (member: Member) => members.filter(one => places(one).agent?.above === member)

/** The nearest first. */
export function agentsAbove(member: Member): Member[] {
  const above = places(member).agent?.above
  return above ? [above, ...agentsAbove(above)] : []
}

export const assortment = stock.slice(0, 12)
/** Can't be restocked. */
const givenOnly = assortment[11]!
export const cloudGoods = (id: unknown) => assortment.find(goods => goods.id === Number(id)) ?? refuse('商品不存在')
export const cloudCard = ({ id, name, pictures }: StockedGoods) => ({
  goods_id: id,
  cover_pic: picture(pictures[0]!),
  goods_name: name,
})
export const priceFor = (member: Member, goods: StockedGoods) =>
  goods === givenOnly ? 0 : cents(goods.price * levelOf(agentOf(member).level).rate) / 100

const UNITS = 'cloud_goods_'
const unitsOf = ({ id }: StockedGoods) => `${UNITS}${id}`
export const FUND = 'cloud_fund'
export const held = (member: Member, goods: StockedGoods) => holding(member, unitsOf(goods))
export const heldInAll = (member: Member) => assortment.reduce((all, goods) => all + held(member, goods), 0)

/** Reasons of stock changes: the title, and `changes_type` for the receiving and for the giving agent. */
const REASONS = {
  cloud_fill: ['补货', 100, 202],
  cloud_give: ['配货', 101, 201],
  cloud_gift: ['补货赠送', 104, 204],
  cloud_sale: ['会员买货', 100, 200],
  cloud_pick_up: ['提货', 100, 203],
} as const
type Reason = keyof typeof REASONS

/** Moves units between agents. Undefined stands for the mall or a buyer. */
export function moveUnits(reason: Reason, goods: StockedGoods, num: number, from?: Member, to?: Member) {
  if (!Number.isInteger(num) || num < 1) refuse('请输入正确的数量')
  if (from && held(from, goods) < num) refuse('云库存不足')
  const [title] = REASONS[reason]
  if (from && to) transferAmount(unitsOf(goods), num, [from, title], [to, title], reason)
  else if (from) move(from, unitsOf(goods), -num, title, reason)
  else if (to) move(to, unitsOf(goods), num, title, reason)
}

export const unitMoves = (member: Member) =>
  movements(member)
    .filter(({ account }) => account.startsWith(UNITS))
    .map(one => {
      const [text, received, given] = REASONS[one.kind as Reason]
      const goods = cloudGoods(one.account.slice(UNITS.length))
      return { ...one, text, goods, changes_type: one.amount > 0 ? received : given }
    })

/** `changes_type` of incomes. */
const INCOMES = { cloud_sale: 102, cloud_fill: 105, cloud_award: 106 } as const
const OUT = 200
export const AWARD_RATE = 0.02

export const fundMoves = (member: Member) =>
  movements(member)
    .filter(({ account }) => account === FUND)
    .map((one, at, all) => ({
      ...one,
      changes_type: INCOMES[one.kind as keyof typeof INCOMES] ?? OUT,
      isSettled: one.amount < 0 || one.at < now() - 7 * DAY,
      /** The price of the goods. An award is booked right after it, and so stands before it in this list. */
      price: one.kind === 'cloud_award' ? all[at + 1]!.amount : one.amount,
    }))
export type FundMovement = ReturnType<typeof fundMoves>[number]

export const sumOf = (moves: readonly Movement[]) => sum(moves, ({ amount }) => amount)
export const frozen = (member: Member) => sumOf(fundMoves(member).filter(({ isSettled }) => !isSettled))
export const settled = (member: Member) => sumOf(fundMoves(member).filter(({ isSettled }) => isSettled))

/** What an agent earns by a sale: the price, and for a restock also the mall's award. */
const incomeOf = (goods: StockedGoods, paid: number, isFill: boolean) =>
  isFill
    ? ([
        [paid, '补货货款', 'cloud_fill', goods.name],
        [cents(paid * AWARD_RATE) / 100, '补货奖励', 'cloud_award', goods.name],
      ] as const)
    : ([[paid, '会员买货货款', 'cloud_sale', goods.name]] as const)

/** Delivers a paid restock order: from the nearest agent above with enough units, else from the mall. */
export function restock(member: Member, goods: StockedGoods, num: number) {
  const from = agentsAbove(member).find(above => held(above, goods) >= num)
  moveUnits('cloud_fill', goods, num, from, member)
  if (!from) return
  for (const [amount, title, kind, note] of incomeOf(goods, priceFor(member, goods) * num, true))
    move(from, FUND, amount, title, kind, note, member)
}

export const earned = (member: Member) => yuan(sumOf(fundMoves(member).filter(({ amount }) => amount > 0)))

/** The mall's awards for restocks of agents below. */
export const awarded = (member: Member) =>
  total(fundMoves(member), ({ kind, amount }) => (kind === 'cloud_award' ? amount : 0))

/** Past changes. Agents by member id; 0 or none: the mall, or a buyer. */
const TRADES: [daysAgo: number, reason: Reason, goods: number, num: number, from?: number, to?: number][] = [
  [98, 'cloud_fill', 0, 60, 0, 1],
  [97, 'cloud_fill', 1, 40, 0, 1],
  [96, 'cloud_fill', 2, 50, 0, 1],
  [95, 'cloud_fill', 3, 30, 0, 1],
  [70, 'cloud_fill', 0, 10, 1, 2],
  [60, 'cloud_fill', 4, 40, 0, 1],
  [41, 'cloud_pick_up', 0, 2, 1],
  [40, 'cloud_give', 0, 5, 1, 3],
  [33, 'cloud_gift', 2, 2, 0, 1],
  [24, 'cloud_fill', 1, 8, 1, 2],
  [20, 'cloud_fill', 0, 3, 2, 5],
  [12, 'cloud_fill', 3, 4, 1, 3],
  [10, 'cloud_fill', 0, 20, 0, 1],
  [5, 'cloud_give', 2, 6, 1, 2],
  [3, 'cloud_fill', 4, 2, 1, 3],
  [2, 'cloud_pick_up', 1, 1, 1],
  ...[82, 68, 51, 37, 25, 9, 4, 1].map((ago, at): (typeof TRADES)[number] => [
    ago,
    'cloud_sale',
    at % 5,
    1 + (at % 2),
    1,
  ]),
]

addPastMovements(member => {
  const who = (id?: number) => (id ? initialMembers[id - 1] : undefined)
  const past = TRADES.flatMap(([ago, reason, at, num, from, to]): Past[] => {
    const goods = assortment[at]!
    const [title] = REASONS[reason]
    if (to === member.id) return [[ago, unitsOf(goods), num, title, reason, who(from)]]
    if (from !== member.id) return []
    const buyer = to ?? (ago % 7) + 2
    const units: Past = [ago, unitsOf(goods), -num, title, reason, who(to)]
    if (reason !== 'cloud_fill' && reason !== 'cloud_sale') return [units]
    const price = to ? goods.price * levelOf(FIRST[to]![0]).rate : goods.price
    const paid = cents(price * num) / 100
    return [
      units,
      ...incomeOf(goods, paid, Boolean(to)).map(([amount, name, kind, note]): Past => [
        ago,
        FUND,
        amount,
        name,
        kind,
        who(buyer),
        note,
      ]),
    ]
  })
  if (member.id === 1) past.push([20, FUND, -500, '提现', 'cloud_out'], [20, 'balance', 500, '云仓收益', 'convert'])
  return past
})
