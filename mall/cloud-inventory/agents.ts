import { perMember, refuse } from '../answer.ts'
import { DAY, now } from '../clock.ts'
import { stock, type StockedGoods } from '../goods.ts'
import { transferAmount, holding, addPastMovements, move, type Movement, movements, type Past } from '../ledger.ts'
import { type Member, members, initialMembers } from '../members.ts'
import { cents, sum, total, yuan } from '../money.ts'
import { picture } from '../pictures.ts'

/** Agents pay `rate` times the retail price. Level 1 is the highest. With `is_use` 0 a level isn't offered. */
export const levels = [
  { name: '省级代理', level: 1, is_use: 1, rate: 0.5 },
  { name: '市级代理', level: 2, is_use: 1, rate: 0.6 },
  { name: '县级代理', level: 3, is_use: 1, rate: 0.7 },
  { name: '体验代理', level: 4, is_use: 0, rate: 0.9 },
]
export const levelOf = (level: unknown) =>
  levels.find(known => known.level === Number(level)) ?? refuse('请选择代理等级')

export interface Agent {
  level: number
  /** The agent that this one buys from; undefined: the mall. */
  above?: Member
  /** Unix time in seconds. */
  since: number
}

/** The first agents by member id, with the member id of the agent above. */
const FIRST_AGENTS: Record<number, [level: number, above?: number]> = { 1: [1], 2: [2, 1], 3: [3, 1], 5: [3, 2] }

const agentRecords = perMember<{ agent?: Agent }>(member => {
  const [level, above] = (initialMembers.includes(member) && FIRST_AGENTS[member.id]) || []
  if (!level) return {}
  return { agent: { level, above: initialMembers.find(({ id }) => id === above), since: member.joinedAt } }
})
export const isAgent = (member: Member) => Boolean(agentRecords(member).agent)
export const agentOf = (member: Member) => agentRecords(member).agent ?? refuse('您还不是云仓代理')
export const appoint = (member: Member, level: number, above: Member) =>
  void (agentRecords(member).agent = { level, above, since: now() })
export const agentsBelow = (member: Member) => members.filter(other => agentRecords(other).agent?.above === member)

/** An agent's suppliers up to the mall, the nearest first. */
export function agentsAbove(member: Member): Member[] {
  const above = agentRecords(member).agent?.above
  return above ? [above, ...agentsAbove(above)] : []
}

/** The products that agents can have in stock. */
export const assortment = stock.slice(0, 12)
/** Agents can't restock this product. */
const notForSale = assortment.at(-1)!
export const cloudGoods = (id: unknown) => assortment.find(goods => goods.id === Number(id)) ?? refuse('商品不存在')
export const cloudCard = ({ id, name, pictures }: StockedGoods) => ({
  goods_id: id,
  cover_pic: picture(pictures[0]!),
  goods_name: name,
})
/** The restock price; 0 if the product can't be restocked. */
export const priceFor = (member: Member, goods: StockedGoods) =>
  goods === notForSale ? 0 : cents(goods.price * levelOf(agentOf(member).level).rate) / 100

/** Each product's units are an account of their own. */
const ACCOUNT_PREFIX = 'cloud_goods_'
const accountOf = ({ id }: StockedGoods) => `${ACCOUNT_PREFIX}${id}`
export const FUND = 'cloud_fund'
export const unitsHeld = (member: Member, goods: StockedGoods) => holding(member, accountOf(goods))
export const allUnitsHeld = (member: Member) => assortment.reduce((sum, goods) => sum + unitsHeld(member, goods), 0)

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
  if (from && unitsHeld(from, goods) < num) refuse('云库存不足')
  const [title] = REASONS[reason]
  if (from && to) transferAmount(accountOf(goods), num, [from, title], [to, title], reason)
  else if (from) move(from, accountOf(goods), -num, title, reason)
  else if (to) move(to, accountOf(goods), num, title, reason)
}

/** Changes of an agent's stock, newest first. */
export const unitMovements = (member: Member) =>
  movements(member)
    .filter(({ account }) => account.startsWith(ACCOUNT_PREFIX))
    .map(movement => {
      const [text, received, given] = REASONS[movement.kind as Reason]
      const goods = cloudGoods(movement.account.slice(ACCOUNT_PREFIX.length))
      return { ...movement, text, goods, changes_type: movement.amount > 0 ? received : given }
    })

/** `changes_type` of incomes, by the movement's `kind`. */
const INCOMES = { cloud_sale: 102, cloud_fill: 105, cloud_award: 106 } as const
/** `changes_type` of a withdrawal. */
const WITHDRAWAL = 200
/** The award for a restock, as a part of its price. */
export const AWARD_RATE = 0.02
/** Income can be withdrawn a week after the sale. */
const TIME_TO_SETTLE = 7 * DAY

/** Changes of an agent's funds, newest first. */
export const fundMovements = (member: Member) =>
  movements(member)
    .filter(({ account }) => account === FUND)
    .map((movement, index, ownFunds) => ({
      ...movement,
      changes_type: INCOMES[movement.kind as keyof typeof INCOMES] ?? WITHDRAWAL,
      isSettled: movement.amount < 0 || movement.at < now() - TIME_TO_SETTLE,
      /** The price of the goods. It is booked right before its award, so it is the next one in this list. */
      price: movement.kind === 'cloud_award' ? ownFunds[index + 1]!.amount : movement.amount,
    }))
export type FundMovement = ReturnType<typeof fundMovements>[number]

export const sumOf = (moves: readonly Movement[]) => sum(moves, ({ amount }) => amount)
export const pendingIncome = (member: Member) => sumOf(fundMovements(member).filter(({ isSettled }) => !isSettled))
export const settledIncome = (member: Member) => sumOf(fundMovements(member).filter(({ isSettled }) => isSettled))

/**
 * What an agent earns by a sale: the price, and for another agent's restock also the mall's award. Each income has an
 * amount, a title, a kind and a note.
 */
const incomeOf = (goods: StockedGoods, paid: number, isRestock: boolean) =>
  isRestock
    ? ([
        [paid, '补货货款', 'cloud_fill', goods.name],
        [cents(paid * AWARD_RATE) / 100, '补货奖励', 'cloud_award', goods.name],
      ] as const)
    : ([[paid, '会员买货货款', 'cloud_sale', goods.name]] as const)

/** Delivers a paid restock order: from the nearest agent above with enough units, else from the mall. */
export function restock(member: Member, goods: StockedGoods, num: number) {
  const from = agentsAbove(member).find(above => unitsHeld(above, goods) >= num)
  moveUnits('cloud_fill', goods, num, from, member)
  if (!from) return
  for (const [amount, title, kind, note] of incomeOf(goods, priceFor(member, goods) * num, true))
    move(from, FUND, amount, title, kind, note, member)
}

export const earnedIncome = (member: Member) => yuan(sumOf(fundMovements(member).filter(({ amount }) => amount > 0)))

/** The mall's awards for restocks of agents below. */
export const awardedIncome = (member: Member) =>
  total(fundMovements(member), ({ kind, amount }) => (kind === 'cloud_award' ? amount : 0))

/** Past changes: products by their index in `assortment`, agents by member id. 0 or none is the mall or a buyer. */
const TRADES: [daysAgo: number, reason: Reason, goodsIndex: number, num: number, from?: number, to?: number][] = [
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
  // Sales to buyers.
  ...[82, 68, 51, 37, 25, 9, 4, 1].map((daysAgo, index): (typeof TRADES)[number] => [
    daysAgo,
    'cloud_sale',
    index % 5,
    1 + (index % 2),
    1,
  ]),
]

addPastMovements(member => {
  const partnerOf = (id?: number) => (id ? initialMembers[id - 1] : undefined)
  const past = TRADES.flatMap(([daysAgo, reason, goodsIndex, num, from, to]): Past[] => {
    const goods = assortment[goodsIndex]!
    const [title] = REASONS[reason]
    if (to === member.id) return [[daysAgo, accountOf(goods), num, title, reason, partnerOf(from)]]
    if (from !== member.id) return []
    // Buyers are made up: any of the members 2 to 8.
    const buyer = to ?? (daysAgo % 7) + 2
    const units: Past = [daysAgo, accountOf(goods), -num, title, reason, partnerOf(to)]
    if (reason !== 'cloud_fill' && reason !== 'cloud_sale') return [units]
    const price = to ? goods.price * levelOf(FIRST_AGENTS[to]![0]).rate : goods.price
    const paid = cents(price * num) / 100
    return [
      units,
      ...incomeOf(goods, paid, Boolean(to)).map(([amount, name, kind, note]): Past => [
        daysAgo,
        FUND,
        amount,
        name,
        kind,
        partnerOf(buyer),
        note,
      ]),
    ]
  })
  if (member === initialMembers[0])
    past.push([20, FUND, -500, '提现', 'cloud_out'], [20, 'balance', 500, '云仓收益', 'convert'])
  return past
})
