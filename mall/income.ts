import { perMember } from './answer.ts'
import { type Account, move } from './ledger.ts'
import type { Member } from './members.ts'

export interface Due {
  /** Names it once and for all. */
  key: string
  amount: number
  /** The day on which it became due, perhaps with its hour. */
  on: string
}

interface Payer {
  /** Unless it is money. */
  account?: Account
  title: string
  kind: string
  due: (member: Member) => Due[]
  /** What has been earned with orders that are still under way. */
  waiting?: (member: Member) => number
}

const payers: Payer[] = []
const paid = perMember(() => new Set<string>())

/** A programme that pays members now and then. */
export const paysIncome = (payer: Payer) => void payers.push(payer)

/** What all programmes will pay a member for orders that are still under way. */
export const waitingIncome = (member: Member) => payers.reduce((sum, { waiting }) => sum + (waiting?.(member) ?? 0), 0)

/** Everything that has become due since the last look is paid into the member's income: a sum for each programme and day,
 * in the evening. */
export function collectIncome(member: Member) {
  for (const { account = 'income', title, kind, due } of payers) {
    const fresh = due(member).filter(({ key }) => !paid(member).has(`${kind} ${key}`))
    for (const { key } of fresh) paid(member).add(`${kind} ${key}`)
    for (const day of new Set(fresh.map(({ on }) => on.slice(0, 10)))) {
      const amount = fresh.reduce((sum, one) => sum + (one.on.startsWith(day) ? one.amount : 0), 0)
      const evening = Date.parse(`${day}T23:00:00+08:00`)
      if (amount) move(member, account, amount, title, kind).at = Math.floor(Math.min(evening, Date.now()) / 1000)
    }
  }
}
