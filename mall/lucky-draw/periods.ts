import { RaffleStatus } from '../../src/server/raffle.ts'
import { onEveryRequest, refuse } from '../answer.ts'
import { DAY, MINUTE, now } from '../clock.ts'
import type { StockedGoods } from '../goods.ts'
import { holding, move } from '../ledger.ts'
import { type Member, idleMembers } from '../members.ts'
import { COINS, firstRaffles, nextCodes } from './first-raffles.ts'

/** A prize that is raffled again and again. A code costs one coin. */
export interface Prize {
  goods: StockedGoods
  total: number
  /** The most codes for one member in a period. */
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
  /** When the next of the other members joins. */
  nextAt?: number
}

/** A member's part in a period. Buying again adds codes to it. */
export interface Entry {
  id: number
  member: number
  period: Period
  codes: string[]
  at: number
  /** The winning code. */
  won?: string
}

/** The most periods a member can join in a month. */
const MOST_A_MONTH = 30
const MONTH = 30 * DAY

/** Created with the first request for raffles. */
let begun: ReturnType<typeof firstRaffles> | undefined
const state = () => (begun ??= firstRaffles())

export const periods = () => state().periods
/** The entries, without creating the first raffles. */
export const entriesSoFar = () => [...(begun?.entries ?? [])]
export const entries = () => state().entries
/** The orders of prizes won before today. */
export const pastPrizes = () => state().pastPrizes

export const entriesOf = (owner: Member | Period) =>
  entries().filter(({ member, period }) => ('term' in owner ? period === owner : member === owner.id))
export const findPeriod = (id: number | string) =>
  periods().find(period => period.id === Number(id)) ?? refuse('夺宝活动不存在')

export const statusOf = ({ isDrawn, startsAt }: Period) => {
  if (isDrawn) return RaffleStatus.drawn
  return startsAt > now() ? RaffleStatus.notStarted : RaffleStatus.running
}
const sold = (period: Period) => entriesOf(period).reduce((sum, { codes }) => sum + codes.length, 0)
export const leftOf = (period: Period) => period.prize.total - sold(period)

export const placesLeft = (member: Member) =>
  Math.max(0, MOST_A_MONTH - entriesOf(member).filter(({ at }) => at > now() - MONTH).length)

export function join(member: Member, period: Period, num: number, at = now()) {
  const {
    prize: { goods, limit },
    term,
  } = period
  if (statusOf(period) !== RaffleStatus.running) refuse(period.isDrawn ? '本期已开奖' : '活动还未开始')
  if (!Number.isInteger(num) || num < 1) refuse('请选择号码数量')
  if (leftOf(period) < num) refuse('剩余号码不足')
  const before = entriesOf(member).find(entry => entry.period === period)
  if ((before?.codes.length ?? 0) + num > limit) refuse(`每人限兑${limit}个幸运号码`)
  if (!before && !placesLeft(member)) refuse('本月参与次数已用完')
  if (holding(member, COINS) < num) refuse('哆币不足')
  const paid = move(member, COINS, -num, '兑换幸运号码', 'loot', `${goods.name} 第${term}期`)
  const entry = before ?? { id: entries().length + 1, member: member.id, period, codes: [], at: 0 }
  if (!before) entries().push(entry)
  entry.codes.push(...nextCodes(period, sold(period), num))
  entry.at = paid.at = at
}

/** Lets another member join in a minute. */
export const invite = (period: Period) => void (period.nextAt ??= now() + MINUTE)

function joinAsOther(period: Period, at: number) {
  period.nextAt = undefined
  const taken = entriesOf(period).map(({ member }) => member)
  const other = idleMembers().findLast(({ id }) => !taken.includes(id))
  const num = Math.min(2, leftOf(period))
  if (other && num && holding(other, COINS) >= num && placesLeft(other)) join(other, period, num, at)
}

/** Draws among the sold codes; a member wins once at most. */
function draw(period: Period) {
  period.isDrawn = true
  let candidates = entriesOf(period)
  for (let at = 0; at < period.prize.winners && candidates.length; at++) {
    const codes = candidates.flatMap(entry => entry.codes.map(code => ({ entry, code })))
    const { entry, code } = codes[Math.floor(Math.random() * codes.length)]!
    entry.won = code
    candidates = candidates.filter(candidate => candidate !== entry)
  }
}

onEveryRequest(
  () => begun?.periods ?? [],
  period => {
    if (period.isDrawn) return
    // The time may have passed long before this request.
    const { nextAt = Infinity, endsAt } = period
    if (nextAt <= now() && nextAt < endsAt) joinAsOther(period, nextAt)
    if (now() < endsAt) return
    draw(period)
    const { prize, term } = period
    const startsAt = now()
    periods().push({ id: periods().length + 1, prize, term: term + 1, startsAt, endsAt: startsAt + prize.lasts })
  },
)
