import { onEveryRequest, refuse } from '../answer.ts'
import { DAY, MINUTE, now } from '../clock.ts'
import type { StockedGoods } from '../goods.ts'
import { holding, move } from '../ledger.ts'
import { type Member, idleMembers } from '../members.ts'
import { COINS, firstRaffles, nextCodes } from './first-raffles.ts'

/** What is drawn again and again. One coin buys one code. */
export interface Prize {
  goods: StockedGoods
  total: number
  /** So many codes may one member have in a period. */
  limit: number
  winners: number
  /** In seconds. */
  lasts: number
}

export interface Period {
  id: number
  prize: Prize
  term: number
  startsAt: number
  endsAt: number
  isDrawn?: boolean
  /** When the next of those joins who take part because others do. */
  nextAt?: number
}

/** A member's part in one period: buying again adds codes to it, so that a prize is claimed once. */
export interface Entry {
  id: number
  member: number
  period: Period
  codes: string[]
  at: number
  /** The code that was drawn. */
  won?: string
}

/** A member may take part in so many periods a month. */
const MOST = 30
const MONTH = 30 * DAY

/** Begins when somebody first looks. */
let begun: ReturnType<typeof firstRaffles> | undefined
const kept = () => (begun ??= firstRaffles())

export const periods = () => kept().periods
/** Nothing happens before somebody has looked. */
export const entriesSoFar = () => [...(begun?.entries ?? [])]
export const entries = () => kept().entries
/** Prizes that were won before today. */
export const fates = () => kept().fates

export const entriesOf = (of: Member | Period) =>
  entries().filter(({ member, period }) => ('term' in of ? period === of : member === of.id))
export const findPeriod = (id: number | string) =>
  periods().find(one => one.id === Number(id)) ?? refuse('夺宝活动不存在')

export const statusOf = ({ isDrawn, startsAt }: Period) => (isDrawn ? 2 : startsAt > now() ? 0 : 1)
const sold = (period: Period) => entriesOf(period).reduce((sum, { codes }) => sum + codes.length, 0)
export const leftOf = (period: Period) => period.prize.total - sold(period)

export const placesLeft = (member: Member) =>
  Math.max(0, MOST - entriesOf(member).filter(({ at }) => at > now() - MONTH).length)

/** The one way into a raffle, for whoever it is. */
export function join(member: Member, period: Period, num: number, at = now()) {
  const {
    prize: { goods, limit },
    term,
  } = period
  if (statusOf(period) !== 1) refuse(period.isDrawn ? '本期已开奖' : '活动还未开始')
  if (!Number.isInteger(num) || num < 1) refuse('请选择号码数量')
  if (leftOf(period) < num) refuse('剩余号码不足')
  const before = entriesOf(member).find(one => one.period === period)
  if ((before?.codes.length ?? 0) + num > limit) refuse(`每人限兑${limit}个幸运号码`)
  if (!before && !placesLeft(member)) refuse('本月参与次数已用完')
  if (holding(member, COINS) < num) refuse('哆币不足')
  const paid = move(member, COINS, -num, '兑换幸运号码', 'loot', `${goods.name} 第${term}期`)
  const entry = before ?? { id: entries().length + 1, member: member.id, period, codes: [], at: 0 }
  if (!before) entries().push(entry)
  entry.codes.push(...nextCodes(period, sold(period), num))
  entry.at = paid.at = at
}

/** After a member has joined, another one does. */
export const invite = (period: Period) => void (period.nextAt ??= now() + MINUTE)

function befriend(period: Period, at: number) {
  period.nextAt = undefined
  const taken = entriesOf(period).map(({ member }) => member)
  const friend = idleMembers().findLast(({ id }) => !taken.includes(id))
  const num = Math.min(2, leftOf(period))
  if (friend && num && holding(friend, COINS) >= num && placesLeft(friend)) join(friend, period, num, at)
}

/** Only sold codes are drawn, and nobody wins twice. */
function draw(period: Period) {
  period.isDrawn = true
  let hoping = entriesOf(period)
  for (let at = 0; at < period.prize.winners && hoping.length; at++) {
    const codes = hoping.flatMap(entry => entry.codes.map(code => ({ entry, code })))
    const { entry, code } = codes[Math.floor(Math.random() * codes.length)]!
    entry.won = code
    hoping = hoping.filter(one => one !== entry)
  }
}

onEveryRequest(
  () => begun?.periods ?? [],
  period => {
    if (period.isDrawn) return
    // Also when nobody has looked since.
    const { nextAt = Infinity, endsAt } = period
    if (nextAt <= now() && nextAt < endsAt) befriend(period, nextAt)
    if (now() < endsAt) return
    draw(period)
    const { prize: again, term } = period
    const startsAt = now()
    periods().push({ id: periods().length + 1, prize: again, term: term + 1, startsAt, endsAt: startsAt + again.lasts })
  },
)
