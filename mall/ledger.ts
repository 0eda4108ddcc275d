import { perMember, refuse } from './answer.ts'
import { DAY, now, openedAt } from './clock.ts'
import { type Member, members, initialMembers } from './members.ts'
import type { Seller } from './merchants.ts'
import { cents, sum } from './money.ts'

/** The owner of an account: a member, a seller, or a programme with a name. */
export type Holder = Member | Seller | { name: string }

/** Accounts by name. Programmes add their own. */
export type Account =
  | 'balance'
  | 'score'
  | 'shopping_gold'
  | 'red_packet'
  | 'income'
  | 'voucher'
  | 'cloud_fund'
  | (string & {})

export interface Movement {
  id: number
  account: Account
  /** Positive: received; negative: spent. */
  amount: number
  /** The balance afterwards. */
  rest: number
  title: string
  /** The reason, such as "order" or "recharge". */
  kind: string
  /** The name of the other side at that time, and the id if it is a member. */
  source: string
  by?: number
  note: string
  /** Unix time in seconds. */
  at: number
}

export type Past = [
  daysAgo: number,
  account: Account,
  amount: number,
  title: string,
  kind: string,
  source?: Holder | string,
  note?: string,
]

const MALL = '商城'

/** The first member's movements before today. */
const PAST: Past[] = [
  [96, 'balance', -268, '购物支付', 'order'],
  [88, 'score', 268, '购物赠送', 'reward'],
  [74, 'balance', 1000, '余额充值', 'recharge'],
  [66, 'balance', -459, '购物支付', 'order'],
  [62, 'balance', 129, '订单退款', 'refund'],
  [58, 'score', -500, '购物抵扣', 'order'],
  [45, 'balance', -200, '提现', 'withdraw'],
  [36, 'red_packet', 66.6, '购物红包', 'reward'],
  [33, 'score', -60, '积分过期', 'expired'],
  [30, 'balance', -89.9, '购物支付', 'order'],
  [21, 'balance', 500, '余额充值', 'recharge'],
  [12, 'balance', 36.5, '推广佣金', 'reward'],
  [8, 'balance', -100, '提现', 'withdraw'],
  [5, 'score', 90, '购物赠送', 'reward'],
  [3, 'balance', 5.2, '抢红包', 'red_packet_grab'],
  [2, 'balance', 3.66, '抢红包', 'red_packet_grab'],
  [1, 'score', 5, '每日签到', 'reward'],
  [0, 'balance', 6.8, '推广佣金', 'reward'],
  ...[82, 68, 51, 37, 24, 9, 4, 1].map((ago, at): Past => [ago, 'voucher', 60 + at * 5, '购物赠送', 'reward']),
  [40, 'income', -30, '提现', 'withdraw'],
  [33, 'voucher', -80, '购物抵扣', 'order'],
]

/** Each seller's movements before today. */
const SELLERS_PAST: Past[] = [
  [95, 'balance', 60_000, '历史货款', 'order'],
  [64, 'balance', -8000, '提现', 'withdraw'],
  [41, 'balance', 12_680, '历史货款', 'order'],
  [17, 'balance', -5000, '提现', 'withdraw'],
]

const pasts: ((member: Member) => Past[])[] = []
/** Adds movements of members before today. */
export const addPastMovements = (past: (member: Member) => Past[]) => void pasts.push(past)

let salesOf: (seller: Seller) => Past[] = () => []
/** Sets the source of sellers' income before today, order by order. */
export const addPastSales = (past: typeof salesOf) => void (salesOf = past)

/** All movements of a holder, newest first. Balances aren't stored: they are the sum of the movements. */
export const movements = perMember<Movement[], Holder>(holder => pastOf(holder))

function pastOf(holder: Holder): Movement[] {
  if ('clerks' in holder) return withBalances([...SELLERS_PAST, ...salesOf(holder)])
  const member = initialMembers.find(initial => initial === holder)
  if (!member) return []
  const past = [...(member.id === 1 ? PAST : []), ...pasts.flatMap(of => of(member))]
  const opening = (account: Account, amount: number, title = '开户赠送', kind = 'gift'): Past => {
    const later = sum(past, ([, movedAccount, change]) => (movedAccount === account ? change : 0))
    // Before all other movements.
    return [past.length ? 100 : 20, account, cents(amount - later) / 100, title, kind]
  }
  return withBalances([
    opening('balance', member.balance, '余额充值', 'recharge'),
    opening('score', member.score),
    opening('shopping_gold', 30),
    ...past,
  ])
}

/** Works out the balance after each movement. */
function withBalances(past: Past[]): Movement[] {
  const rests: Record<string, number> = {}
  return past
    .toSorted(([daysAgo], [otherDaysAgo]) => otherDaysAgo - daysAgo)
    .map(([daysAgo, account, amount, title, kind, source, note = ''], at) => {
      rests[account] = (rests[account] ?? 0) + cents(amount)
      const rest = rests[account]! / 100
      const time = Math.floor(openedAt - DAY * daysAgo)
      return { id: at + 1, account, amount, rest, title, kind, ...sourceOf(source), note, at: time }
    })
    .reverse()
}

const sourceOf = (source: Holder | string = MALL) =>
  typeof source === 'string' ? { source } : { source: nameOf(source), by: 'nickname' in source ? source.id : undefined }

export const holding = (holder: Holder, account: Account) =>
  sum(movements(holder), move => (move.account === account ? move.amount : 0))

/**
 * Books an amount into an account, or out of it when negative, and refuses if the balance doesn't suffice. The other
 * side is the mall; between two holders use `transferAmount`.
 */
export function move(
  holder: Holder,
  account: Account,
  amount: number,
  title: string,
  kind: string,
  note = '',
  source?: Holder | string,
): Movement {
  const rest = (cents(holding(holder, account)) + cents(amount)) / 100
  if (rest < 0) refuse(account === 'balance' ? '余额不足' : account === 'score' ? '积分不足' : '可用数量不足')
  const entry = {
    id: movements(holder).length + 1,
    account,
    amount: cents(amount) / 100,
    rest,
    title,
    kind,
    ...sourceOf(source),
    note,
    at: now(),
  }
  movements(holder).unshift(entry)
  return entry
}

export const nameOf = (holder: Holder) => ('nickname' in holder ? holder.nickname : holder.name)

/** The account that each payment type takes money from. */
export const accountOfPayType: Partial<Record<string, Account>> = {
  balance: 'balance',
  balance_protect: 'balance_protect',
  consumption_protect: 'voucher',
}

/**
 * Transfers an amount between two holders, each with a title of their own. It arrives in the same account unless `into`
 * is set.
 */
export function transferAmount(
  account: Account,
  amount: number,
  [giver, given]: [Holder, string],
  [taker, taken]: [Holder, string],
  kind: string,
  note = '',
  into: Account = account,
): Movement {
  if (!(cents(amount) > 0)) refuse('金额有误')
  move(giver, account, -amount, given, kind, note, taker)
  return move(taker, into, amount, taken, kind, note, giver)
}

/** Sellers use their owner's payment password. */
const paymentPasswordOf = (holder: Member | Seller) =>
  ('clerks' in holder ? members.find(({ id }) => id === holder.clerks[0])! : holder).paymentPassword
export const hasPaymentPassword = (holder: Member | Seller) => Boolean(paymentPasswordOf(holder))

/** Refuses a wrong or missing payment password. */
export function checkPaymentPassword(holder: Member | Seller, password: string | number | undefined) {
  const right = paymentPasswordOf(holder) || refuse('请先设置支付密码')
  if (String(password ?? '') !== right) refuse('支付密码错误')
}
