import { perMember, refuse } from './answer.ts'
import type { Member } from './members.ts'

/** What a member may hold beside goods. Programmes add theirs by name. */
export type Account = 'balance' | 'score' | 'red_packet' | (string & {})

export interface Movement {
  id: number
  account: Account
  /** Positive: received; negative: spent. */
  amount: number
  /** What is left afterwards. */
  rest: number
  title: string
  /** The mall's own kind of movement, such as "order" or "recharge". */
  kind: string
  note: string
  /** Unix time in seconds. */
  at: number
}

type Past = [daysAgo: number, account: Account, amount: number, title: string, kind: string]

/** What the demo member did before today. */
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
]

/** Every movement, newest first. Holdings are never written: they are what the movements add up to. */
export const movements = perMember<Movement[]>(member => {
  const past = member.id === 1 ? PAST : []
  const opening = (account: Account, amount: number): Past => {
    const later = past.reduce((sum, [, moved, much]) => sum + (moved === account ? cents(much) : 0), 0)
    return [past.length ? 100 : 20, account, (cents(amount) - later) / 100, '开户赠送', 'gift']
  }
  const all = [
    opening('balance', member.balance),
    opening('score', member.score),
    opening('shopping_gold', 30),
    ...past,
  ]
  const rests: Record<string, number> = {}
  return all
    .map(([daysAgo, account, amount, title, kind], at) => {
      rests[account] = (rests[account] ?? 0) + cents(amount)
      const rest = rests[account]! / 100
      const time = Math.floor(Date.now() / 1000) - 86_400 * daysAgo
      return { id: at + 1, account, amount, rest, title, kind, note: '', at: time }
    })
    .reverse()
})

const cents = (amount: number) => Math.round(amount * 100)

export const holding = (member: Member, account: Account) =>
  movements(member).reduce((sum, move) => sum + (move.account === account ? cents(move.amount) : 0), 0) / 100

/** Moves an amount into an account, or out of it when negative; nobody can spend what is not there. */
export function move(
  member: Member,
  account: Account,
  amount: number,
  title: string,
  kind: string,
  note = '',
): Movement {
  const rest = (cents(holding(member, account)) + cents(amount)) / 100
  if (rest < 0) refuse(account === 'balance' ? '余额不足' : account === 'score' ? '积分不足' : '可用数量不足')
  const entry = {
    id: movements(member).length + 1,
    account,
    amount: cents(amount) / 100,
    rest,
    title,
    kind,
    note,
    at: Math.floor(Date.now() / 1000),
  }
  movements(member).unshift(entry)
  return entry
}

/** Wrong or missing payment passwords stop every payment from an account. */
export function checkPaymentPassword(member: Member, password: string | number | undefined) {
  if (!member.paymentPassword) refuse('请先设置支付密码')
  if (String(password ?? '') !== member.paymentPassword) refuse('支付密码错误')
}
