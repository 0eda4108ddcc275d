import { DAY, dayText, now } from '../clock.ts'
import type { Member } from '../members.ts'
import { cents, total, yuan } from '../money.ts'
import { payDues, type upline } from '../programmes.ts'
import { paidPurchases } from './purchases.ts'

interface CourseProgramme {
  title: string
  kind: string
  /** Divides the price of a course among the buyer's referrers. */
  shares: ReturnType<typeof upline>
}

/** Pays commissions for courses that others buy. Courses can't be refunded, so neither can commissions. */
export function courseProgramme({ title, kind, shares }: CourseProgramme) {
  const earned = () =>
    paidPurchases().flatMap(purchase =>
      shares(purchase, purchase.paid).map(({ to, amount, kind: level = 1 }) => ({
        ...purchase,
        to,
        amount: cents(amount) / 100,
        level,
      })),
    )
  payDues({
    title,
    kind,
    dues: () =>
      earned().map(({ id, to, amount, time, customer, orderno }) => ({
        to,
        key: id,
        amount,
        at: time,
        source: customer,
        note: orderno,
      })),
  })

  /** A member's commissions, newest first. */
  const commissions = ({ id }: Member) => earned().filter(({ to }) => to === id)
  return {
    commissions,
    sums(member: Member) {
      const ownCommissions = commissions(member)
      const yesterday = dayText(now() - DAY)
      const sumOf = (rows: typeof ownCommissions) => total(rows, ({ amount }) => amount)
      return {
        total: sumOf(ownCommissions),
        yesterday: sumOf(ownCommissions.filter(({ time }) => dayText(time) === yesterday)),
      }
    },
  }
}

type Commission = ReturnType<ReturnType<typeof courseProgramme>['commissions']>[number]

/** The fields that all commission logs share; each adds the course's name under another key. */
export const courseLog = ({ id, customer, amount, created_at, orderno }: Commission) => ({
  id,
  nickname: customer.nickname,
  avatar_url: customer.avatar,
  user_id: customer.id,
  created_at,
  status: '已结算',
  price: yuan(amount),
  order_no: orderno,
})
