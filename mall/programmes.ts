import { onEveryRequest } from './answer.ts'
import { DAY, dayText, now, openedAt, timeOf } from './clock.ts'
import { type Account, holding, addPastMovements, move, type Past } from './ledger.ts'
import { type Member, memberById } from './members.ts'
import { cents, sum, total } from './money.ts'
import { CASH, isReceived, paidForGoods } from './order-book.ts'
import { shopOrders, everyOrder, type KeptOrder } from './orders.ts'
import { referrerOf } from './referrals.ts'

/** An amount that a programme owes a member. */
export interface Due {
  to: number
  /** Identifies it among the programme's dues. */
  key: number | string
  amount: number
  /** When it became due, as Unix time in seconds. */
  at: number
  /** The buyer whose order led to it. */
  source?: Member
  note?: string
}

export interface Payer {
  title: string
  kind: string
  account?: Account
  /** Everything owed as of today, since the beginning. Dues that disappear are taken back. */
  dues: () => Due[]
}

/** Each pays its programme's dues and returns whether nothing is left open. */
const payers: (() => boolean)[] = []
const payAll = () => payers.map(pay => pay()).every(Boolean)

const debts: ((member: Member) => number)[] = []
/**
 * Income to be taken back after a refund from a member who has already withdrawn it. It is deducted from later income.
 */
export const debtOf = (member: Member) => sum(debts, debt => debt(member))

/** Pays a programme's dues to members, and takes back what was paid too much. */
export function payDues({ title, kind, account = 'income', dues }: Payer) {
  interface Given extends Due {
    /** Paid so far, in cents. */
    given: number
  }
  const keyOf = ({ to, key }: Due) => `${to} ${key}`
  let book: Map<string, Given> | undefined
  /** Dues from before today count as paid; they appear in the ledgers' past. */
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
      sum([...paid().values()], due => (due.to === id ? Math.max(0, due.given - cents(due.amount)) / 100 : 0)),
    )

  payers.push(() => {
    const owed = new Map(dues().map(due => [keyOf(due), due]))
    for (const [key, due] of owed) if (!paid().has(key)) paid().set(key, { ...due, given: 0 })
    let isEven = true
    for (const [key, due] of paid()) {
      due.amount = owed.get(key)?.amount ?? 0
      const amount = cents(due.amount)
      if (amount === due.given) continue
      const member = memberById(due.to)
      // Takes back no more than the account holds. The rest is deducted from later income.
      const more = Math.max(amount - due.given, -cents(holding(member, account)))
      if (more) move(member, account, more / 100, more > 0 ? title : `${title}扣回`, kind, due.note, due.source)
      due.given += more
      isEven &&= amount === due.given
    }
    return isEven
  })
}

/** A text that changes with the date, and with the state of any order. */
const standing = () =>
  [dayText(), ...everyOrder().map(({ id, status, returned }) => `${id} ${status} ${JSON.stringify(returned)}`)].join()
/** That text when all dues were last paid. */
let settled = ''

// Recalculates only when something has changed.
onEveryRequest(
  () => [standing()],
  state => {
    // Runs twice: what one programme pays may cover what another takes back.
    if (state !== settled && (payAll() || payAll())) settled = state
  },
  'last',
)

/** Call this when something other than orders or the date changes what is owed. */
export const recalculateDues = () => void (settled = '')

export interface Share {
  to: number
  amount: number
  /** The programme's own code for the reason. */
  kind?: number
}

/** A member's share of an order, paid or pending. */
export interface Earning extends Required<Share> {
  order: KeptOrder
  isSettled: boolean
  /** Lost because the order was cancelled or fully refunded. */
  isLost: boolean
}

interface Programme extends Omit<Payer, 'dues'> {
  /** By default all orders from the mall and its merchants. */
  orders?: () => KeptOrder[]
  /** The members' shares of an order. Must not read ledgers, since their past is built from it. */
  shares: (order: KeptOrder, paid: number) => Share[]
}

const waitings: ((member: Member) => number)[] = []

/** The amount that shares are calculated from. After a full refund it is the original price, to show what was lost. */
export const sharedOf = (order: KeptOrder) =>
  paidForGoods(order) || Number(order.total_pay_price) - Number(order.express_price)

/**
 * Pays members a share of orders once the goods are received. Returns a function for a member's shares, newest first.
 */
export function programme({ orders = shopOrders, shares, ...payer }: Programme) {
  const earnings = (of = orders()) =>
    of.flatMap(order => {
      const paid = paidForGoods(order)
      const states = { order, isSettled: Boolean(paid) && isReceived(order), isLost: !paid }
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
        // A member's shares of one order appear as one line in their ledger.
        const before = all.get(`${to} ${order_no}`) ?? due
        all.set(`${to} ${order_no}`, { ...before, amount: before.amount + amount })
      }
      return [...all.values()]
    },
  })
  const earned = ({ id }: Member) =>
    earnings()
      .filter(({ to }) => to === id)
      .toSorted((earning, other) => other.order.created_at.localeCompare(earning.order.created_at))
  if (!payer.account) waitings.push(member => Number(sumsOf(earned(member)).frozen_price))
  return earned
}

/** Shares for the buyer's referrer and for the referrer's referrer, by the programme's codes. */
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

/** A member's shares of orders that aren't received yet, over all programmes. */
export const pendingIncome = (member: Member) => sum(waitings, waiting => waiting(member))

/** Totals for the pages of programmes. */
export function sumsOf(earned: Earning[]) {
  const yesterday = dayText(now() - DAY)
  const sumOf = (isCounted: (earning: Earning) => boolean) =>
    total(earned, earning => (!earning.isLost && isCounted(earning) ? earning.amount : 0))
  return {
    frozen_price: sumOf(({ isSettled }) => !isSettled),
    is_price: sumOf(({ isSettled }) => isSettled),
    yesterday_price: sumOf(({ isSettled, order }) => isSettled && order.confirm_at.startsWith(yesterday)),
    total_price: sumOf(() => true),
  }
}
