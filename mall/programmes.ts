import { onEveryRequest } from './answer.ts'
import { DAY, dayText, now, openedAt, timeOf } from './clock.ts'
import { referrerOf } from './referrals.ts'
import { type Account, holding, addPastMovements, move, type Past } from './ledger.ts'
import { type Member, memberById } from './members.ts'
import { cents, sum, total } from './money.ts'
import { CASH, isReceived, paidForGoods } from './order-book.ts'
import { shopOrders, everyOrder, type KeptOrder } from './orders.ts'

/** A sum that has become due to a member. */
export interface Due {
  to: number
  /** Names it once and for all. */
  key: number | string
  amount: number
  /** Since when, in seconds. */
  at: number
  /** Whose purchase brought it. */
  source?: Member
  note?: string
}

export interface Payer {
  title: string
  kind: string
  account?: Account
  /** All that there has ever been, as it is owed today: what is gone from here is taken back. */
  dues: () => Due[]
}

/** Pay what is owed, and say whether everybody is even. */
const payers: (() => boolean)[] = []
const payAll = () => payers.map(pay => pay()).every(Boolean)

const debts: ((member: Member) => number)[] = []
/** Income that a refund wants back from a member who has taken it out: it is kept of what they earn next. */
export const debtOf = (member: Member) => sum(debts, debt => debt(member))

/** A programme that pays members, and takes back what turns out to be too much. */
export function payDues({ title, kind, account = 'income', dues }: Payer) {
  interface Given extends Due {
    /** So far, in cents. */
    given: number
  }
  const keyOf = ({ to, key }: Due) => `${to} ${key}`
  let book: Map<string, Given> | undefined
  /** What was due before today has been paid then: it stands in the ledgers' past. */
  const paid = () =>
    (book ??= new Map(
      dues()
        .filter(({ at }) => at < openedAt)
        .map(due => [keyOf(due), { ...due, given: cents(due.amount) }]),
    ))

  addPastMovements(({ id }) =>
    [...paid().values()]
      .filter(({ to, given, at }) => to === id && given && at < openedAt)
      .map(({ at, given, source, note }): Past => [
        (openedAt - at) / DAY,
        account,
        given / 100,
        title,
        kind,
        source,
        note,
      ]),
  )

  if (account === 'income')
    debts.push(({ id }) =>
      sum([...paid().values()], one => (one.to === id ? Math.max(0, one.given - cents(one.amount)) / 100 : 0)),
    )

  payers.push(() => {
    const owed = new Map(dues().map(due => [keyOf(due), due]))
    for (const [key, due] of owed) if (!paid().has(key)) paid().set(key, { ...due, given: 0 })
    let isEven = true
    for (const [key, one] of paid()) {
      one.amount = owed.get(key)?.amount ?? 0
      const amount = cents(one.amount)
      if (amount === one.given) continue
      const member = memberById(one.to)
      // Nobody gives back what they don't have: the rest waits for the next income.
      const more = Math.max(amount - one.given, -cents(holding(member, account)))
      if (more) move(member, account, more / 100, more > 0 ? title : `${title}扣回`, kind, one.note, one.source)
      one.given += more
      isEven &&= amount === one.given
    }
    return isEven
  })
}

const standing = () =>
  [dayText(), ...everyOrder().map(({ id, status, returned }) => `${id} ${status} ${JSON.stringify(returned)}`)].join()
let settled = ''

// Everything is reckoned anew only when something has changed.
onEveryRequest(
  () => [standing()],
  state => {
    // What one programme pays may settle what another wants back.
    if (state !== settled && (payAll() || payAll())) settled = state
  },
  'last',
)

/** Whatever changes what is owed, other than orders and days, says so here. */
export const recalculateDues = () => void (settled = '')

export interface Share {
  to: number
  amount: number
  /** The programme's own number for what it is given for. */
  kind?: number
}

/** What a member has with an order, or will have once the buyer has the goods. */
export interface Earning extends Required<Share> {
  order: KeptOrder
  isSettled: boolean
  /** The order was cancelled, or all of it given back: what it would have brought. */
  isLost: boolean
}

interface Programme extends Omit<Payer, 'dues'> {
  /** Unless it is for all that the mall and its merchants sell. */
  orders?: () => KeptOrder[]
  /** Who gets what of an order for whose goods so much was paid. Reads no ledger: its past comes from here. */
  shares: (order: KeptOrder, paid: number) => Share[]
}

const waitings: ((member: Member) => number)[] = []

/** What programmes share of an order: what the buyer keeps, or what it would have been. */
export const sharedOf = (order: KeptOrder) =>
  paidForGoods(order) || Number(order.total_pay_price) - Number(order.express_price)

/** Says who gets which share of orders. Gives what a member has with each, the newest first. */
export function programme({ orders = shopOrders, shares, ...payer }: Programme) {
  const earnings = (of = orders()) =>
    of.flatMap(order => {
      const kept = paidForGoods(order)
      const states = { order, isSettled: Boolean(kept) && isReceived(order), isLost: !kept }
      return (order.status && order.paidFrom !== CASH ? shares(order, sharedOf(order)) : [])
        .map(({ to, amount, kind = 0 }): Earning => ({ ...states, to, kind, amount: cents(amount) / 100 }))
        .filter(({ amount }) => amount)
    })
  payDues({
    ...payer,
    dues() {
      const all = new Map<string, Due>()
      for (const { to, amount, isSettled, order } of earnings(orders().filter(isReceived))) {
        if (!isSettled) continue
        const { order_no, confirm_at, buyer } = order
        const due = { to, amount: 0, key: order_no, at: timeOf(confirm_at), source: memberById(buyer), note: order_no }
        // Whatever a member earns with an order, their statement has one line for it.
        const one = all.get(`${to} ${order_no}`) ?? due
        all.set(`${to} ${order_no}`, { ...one, amount: one.amount + amount })
      }
      return [...all.values()]
    },
  })
  const earned = ({ id }: Member) =>
    earnings()
      .filter(({ to }) => to === id)
      .toSorted((one, other) => other.order.created_at.localeCompare(one.order.created_at))
  if (!payer.account) waitings.push(member => Number(sumsOf(earned(member)).frozen_price))
  return earned
}

/** Shares for whoever brought the buyer, and for who brought them, by the programme's own numbers. */
export const upline =
  (kinds: Record<number, { level: 1 | 2; rate: number }>) =>
  ({ buyer }: Pick<KeptOrder, 'buyer'>, paid: number): Share[] => {
    const guide = referrerOf(memberById(buyer))
    const above = { 1: guide, 2: guide && referrerOf(guide) }
    return Object.entries(kinds).flatMap(([kind, { level, rate }]) => {
      const to = above[level]
      return to ? [{ to: to.id, amount: paid * rate, kind: Number(kind) }] : []
    })
  }

/** What all programmes will pay a member for orders that are still under way. */
export const pendingIncome = (member: Member) => sum(waitings, waiting => waiting(member))

/** The sums that pages of programmes show. */
export function sumsOf(earned: Earning[]) {
  const yesterday = dayText(now() - DAY)
  const sumOf = (isCounted: (one: Earning) => boolean) =>
    total(earned, one => (!one.isLost && isCounted(one) ? one.amount : 0))
  return {
    frozen_price: sumOf(({ isSettled }) => !isSettled),
    is_price: sumOf(({ isSettled }) => isSettled),
    yesterday_price: sumOf(({ isSettled, order }) => isSettled && order.confirm_at.startsWith(yesterday)),
    total_price: sumOf(() => true),
  }
}
