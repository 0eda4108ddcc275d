import { dayText, DAY, now } from '../clock.ts'
import type { Member } from '../members.ts'
import { paysOut, upline } from '../programmes.ts'
import { paidPurchases } from '../school/purchases.ts'

const shares = upline({ 1: { level: 1, rate: 0.1 }, 2: { level: 2, rate: 0.05 } })

/** What members earn with the courses of their customers, and of their customers' customers: at once, for good. */
const earned = () =>
  paidPurchases().flatMap(purchase =>
    shares(purchase, purchase.paid).map(({ to, amount, kind = 1 }) => ({
      ...purchase,
      to,
      amount: Math.round(amount * 100) / 100,
      level: kind,
    })),
  )

paysOut({
  title: '课程分销佣金',
  kind: 'course_distribution',
  dues: () =>
    earned().map(({ id, to, amount, at, customer, orderno }) => ({
      to,
      key: id,
      amount,
      at,
      source: customer,
      note: orderno,
    })),
})

/** The newest first. */
export const courseCommissions = ({ id }: Member) => earned().filter(({ to }) => to === id)

export function courseSums(member: Member) {
  const all = courseCommissions(member)
  const sum = (rows: typeof all) => rows.reduce((total, { amount }) => total + amount, 0).toFixed(2)
  return { total: sum(all), yesterday: sum(all.filter(({ at }) => dayText(at) === dayText(now() - DAY))) }
}
