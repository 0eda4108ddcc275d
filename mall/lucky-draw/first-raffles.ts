/*
 * Builds the raffles that the demo mall starts with, out of two tables that place draws and
 * purchases in days relative to the start. Loading the module registers the members' coin payments
 * with the ledger; firstRaffles later turns the same tables into periods, entries and past wins.
 * Both sides take purchase times from boughtAgo and JUST_NOW, so payments and codes stay in step.
 * periods.ts goes on pushing to the arrays returned here.
 */
import { DAY, MINUTE, now } from '../clock.ts'
import { findGoods } from '../goods.ts'
import { addPastMovements, type Past } from '../ledger.ts'
import type { Entry, Period, Prize } from './periods.ts'

export const COINS = 'loot_coin'

/** `total`: the number of codes. */
const prize = (id: number, total: number, { limit = 10, winners = 1, lasts = DAY } = {}): Prize => ({
  goods: findGoods(id),
  total,
  limit,
  winners,
  lasts,
})
/**
 * Periods refer to these objects themselves, and terms and reviews are matched by comparing prize
 * references, so a copy of a prize would count as a different one.
 */
const prizes = {
  fryer: prize(37, 60),
  camera: prize(34, 300, { limit: 20, lasts: 3 * DAY }),
  perfume: prize(60, 40),
  luggage: prize(20, 80, { lasts: 2 * DAY }),
  tea: prize(64, 30, { limit: 5, winners: 2 }),
  watch: prize(33, 100),
  lamp: prize(45, 40),
  coffee: prize(65, 20, { limit: 5, winners: 2 }),
  coat: prize(2, 120, { lasts: 2 * DAY }),
}

/** Numbers of codes by member id. */
type Bought = Record<number, number>

/** The state of a prize that was won before today. */
export type PastState = 'reviewed' | 'received' | 'sent' | 'claimed' | 'late' | 'won'

/** Past raffles: days since the draw, codes, and winners. */
const drawn: [keyof typeof prizes, ago: number, bought: Bought, won: Record<number, PastState>][] = [
  ['perfume', 0.01, { 1: 3, 4: 2, 5: 1 }, { 1: 'won' }],
  ['coffee', 16, { 1: 2, 3: 1, 7: 2 }, { 1: 'reviewed', 7: 'received' }],
  ['lamp', 12, { 1: 4, 2: 2 }, { 1: 'received' }],
  ['tea', 3, { 1: 2, 5: 3, 8: 1 }, { 1: 'sent', 8: 'received' }],
  ['watch', 0.6, { 1: 5, 6: 4 }, { 1: 'claimed' }],
  ['luggage', 6, { 1: 2, 3: 6 }, { 1: 'late' }],
  ['fryer', 2, { 1: 1, 2: 5, 3: 4, 7: 3 }, { 3: 'reviewed' }],
  ['fryer', 9, { 1: 2, 5: 6, 8: 2 }, { 5: 'reviewed' }],
  ['camera', 4, { 1: 5, 2: 10, 3: 8, 4: 6, 6: 12 }, { 6: 'reviewed' }],
  ['coat', 5, { 1: 1, 7: 6 }, { 7: 'received' }],
  ['tea', 10, { 1: 1, 2: 3, 4: 2 }, { 2: 'reviewed', 4: 'received' }],
  ['coffee', 7, { 1: 1, 2: 2, 6: 3 }, { 2: 'reviewed', 6: 'received' }],
  ['watch', 8, { 1: 2, 8: 6 }, { 8: 'reviewed' }],
  ['lamp', 20, { 1: 1, 4: 3 }, { 4: 'reviewed' }],
  ['coat', 18, { 5: 4, 8: 2 }, { 8: 'reviewed' }],
]

/** A draw a few minutes after the raffles were first opened. */
const SOON = 0
/** Running and coming raffles: days until the draw, codes, and days until the start. */
const open: [keyof typeof prizes, left: number, bought: Bought, startsIn?: number][] = [
  ['fryer', 1, { 1: 2, 3: 4, 6: 5, 8: 3 }],
  ['coffee', SOON, { 1: 2, 4: 3, 7: 1 }],
  ['camera', 2.4, { 2: 14, 3: 9, 5: 12, 7: 8, 8: 16 }],
  ['tea', 0.3, { 4: 4, 6: 2 }],
  ['coat', 1.6, { 2: 6, 5: 3, 7: 8 }],
  ['watch', 1.1, {}, 0.1],
  ['luggage', 2.8, {}, 0.8],
]

/** When the codes were bought, in days before the demo mall started. */
const boughtAgo = (name: keyof typeof prizes, drawnAgo: number) => drawnAgo + prizes[name].lasts / DAY / 2
/** In days: the codes of running raffles were bought half an hour ago. */
const JUST_NOW = 0.02

addPastMovements(({ id }) => {
  const spent = (name: keyof typeof prizes, daysAgo: number, { [id]: num }: Bought): Past[] =>
    num ? [[daysAgo, COINS, -num, '兑换幸运号码', 'loot', '商城', prizes[name].goods.name]] : []
  // The 100 coins come 60 days back, before the oldest purchase at 20.5 days, and cover the
  // heaviest buyer in the tables: member 2 spends 42.
  return [
    [60, 'score', -1000, '兑换转出', 'convert'],
    [60, COINS, 100, '兑换转入', 'convert'],
    ...drawn.flatMap(([name, ago, bought]) => spent(name, boughtAgo(name, ago), bought)),
    ...open.flatMap(([name, , bought]) => spent(name, JUST_NOW, bought)),
  ]
})

const opened = now()
const daysFrom = (days: number, from = opened) => from + Math.round(days * DAY)

const FIRST_CODE = 10_000_001
/**
 * `sold` must be the count before this purchase, or codes would repeat. Period 3 with 14 sold and
 * 2 bought gives 10003015 and 10003016. A period has a block of 1000 numbers, so a prize's total
 * must stay within 1000.
 */
export const nextCodes = ({ id }: Period, sold: number, num: number) =>
  Array.from({ length: num }, (_, at) => String(FIRST_CODE + id * 1000 + sold + at))

export function firstRaffles() {
  const all: Period[] = []
  const entries: Entry[] = []
  const pastPrizes: [Entry, PastState][] = []
  const add = (name: keyof typeof prizes, startsAt: number, endsAt: number) => {
    const period: Period = { id: all.length + 1, prize: prizes[name], term: 0, startsAt, endsAt }
    all.push(period)
    return period
  }
  const enter = (period: Period, bought: Bought, at: number) => {
    let sold = 0
    // Integer keys come out in ascending order, so in the running fryer period member 1 gets the
    // first 2 codes and member 3 the next 4.
    return Object.entries(bought).map(([member, num]) => {
      const codes = nextCodes(period, sold, num)
      sold += num
      const entry: Entry = { id: entries.length + 1, member: Number(member), period, codes, at }
      entries.push(entry)
      return entry
    })
  }

  // Added first, so the running and coming raffles get ids 1 to 7 and the drawn ones follow. Their
  // entries wait until the loop below is done, which gives past entries the lower ids.
  const running = open.map(([name, left, , startsIn]) => {
    // Counted from now, so that a draw can be seen whenever the raffles are first opened.
    const endsAt = left === SOON ? now() + 3 * MINUTE : daysFrom(left)
    // The start is moved back where needed, so that it doesn't fall after the purchases: the fryer
    // ends in 1 day and lasts 1, which would mean starting at load, so it starts 0.02 days
    // earlier.
    return add(name, startsIn ? daysFrom(startsIn) : Math.min(endsAt - prizes[name].lasts, daysFrom(-JUST_NOW)), endsAt)
  })
  for (const [name, ago, bought, won] of drawn) {
    const period = add(name, daysFrom(-ago) - prizes[name].lasts, daysFrom(-ago))
    period.isDrawn = true
    for (const entry of enter(period, bought, daysFrom(-boughtAgo(name, ago)))) {
      const state = won[entry.member]
      if (!state) continue
      entry.won = entry.codes.at(-1)
      pastPrizes.push([entry, state])
    }
  }
  running.forEach((period, at) => enter(period, open[at]![2], daysFrom(-JUST_NOW)))
  // Counts the periods of the same prize that end no later, itself included: the fryer draws 9 and
  // 2 days ago are terms 1 and 2, the running one is 3. This needs the full list, so `add` leaves
  // 0.
  for (const period of all)
    period.term = all.filter(({ prize, endsAt }) => prize === period.prize && endsAt <= period.endsAt).length
  return { periods: all, entries, pastPrizes }
}
