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

/** Every movement, newest first. Holdings are never written: they are what the movements add up to. */
export const movements = perMember<Movement[]>(member => {
  const first = (id: number, account: Account, amount: number): Movement => ({
    id,
    account,
    amount,
    rest: amount,
    title: '开户赠送',
    kind: 'gift',
    note: '',
    at: Math.floor(Date.now() / 1000) - 86_400 * 20,
  })
  return [first(3, 'shopping_gold', 30), first(2, 'score', member.score), first(1, 'balance', member.balance)]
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
