import {
  type Contest,
  type ContestPrize,
  ContestStatus,
  ContestType,
  IndividualEntry,
  PerformanceType,
  TeamEntry,
} from '../../src/server/contest.ts'
import { refuse, sharedList } from '../answer.ts'
import { DAY, HOUR, MINUTE, dayText, minuteText, now, timeOf } from '../clock.ts'
import { maskMobile, type Member, memberById } from '../members.ts'
import { sum, yuan } from '../money.ts'
import { paidForGoods } from '../order-book.ts'
import { shopOrders, type KeptOrder } from '../orders.ts'
import { picture } from '../pictures.ts'
import { qrCode } from '../qr.ts'
import { customersOf } from '../referrals.ts'

/** A contest. Ids are unique over both types, since help links name only the id. */
export interface Period {
  id: number
  type: ContestType
  name: string
  /** What counts. */
  measure: (typeof PerformanceType)[keyof typeof PerformanceType]
  from: number
  to: number
  price: number
  /** Most members, or teams, that can take part. */
  most: number
  /** Most members of a team with its leader; -1: no limit. */
  perTeam: number
}

/** An entry of a member or a team. It counts once the fee is paid and, for a team, after the review. */
export interface Entry {
  orderNo: string
  period: Period
  member: number
  goal: string
  at: number
  paidAt?: number
  team?: Team
}

export interface Team {
  id: number
  name: string
  mobile: string
  picture: string
  /** When it was last submitted. */
  sentAt: number
  isRefused?: boolean
  /** Ids of the members; the leader comes first. */
  members: number[]
  applications: { id: number; member: number; at: number; isRefused?: boolean }[]
  /** The leader has opened the requests and decides alone. */
  isLeaderActive?: boolean
}

const begun = now()
const newPeriod = (
  id: number,
  type: ContestType,
  name: string,
  measure: Period['measure'],
  [from, to]: [number, number],
  price: number,
  perTeam = -1,
): Period => ({
  id,
  type,
  name,
  measure,
  from: begun + from * DAY,
  to: begun + to * DAY,
  price,
  most: type === ContestType.individual ? 100 : 20,
  perTeam,
})

export const periods = [
  newPeriod(1, ContestType.individual, '双旦销售挑战赛', PerformanceType.sales, [-30, -3], 9.9),
  newPeriod(2, ContestType.individual, '新客邀请赛', PerformanceType.customers, [-3, 11], 0),
  newPeriod(3, ContestType.individual, '岁末销售冲刺赛', PerformanceType.sales, [-3, 8], 9.9),
  newPeriod(4, ContestType.individual, '新春销售挑战赛', PerformanceType.sales, [12, 40], 9.9),
  newPeriod(5, ContestType.team, '新春战队拉新赛', PerformanceType.customers, [10, 38], 19.9, 5),
  newPeriod(6, ContestType.team, '元宵战队销售赛', PerformanceType.sales, [45, 60], 19.9),
  newPeriod(7, ContestType.team, '岁末战队销售赛', PerformanceType.sales, [-3, 8], 19.9, 5),
]

export const findPeriod = (id: number | string) =>
  periods.find(period => period.id === Number(id)) ?? refuse('活动不存在')
export const statusOf = ({ from, to }: Period) =>
  now() < from ? ContestStatus.notStarted : now() < to ? ContestStatus.running : ContestStatus.ended

const prizes: ContestPrize[] = [
  { prize_level: '一等奖', prize_name: '旅行双肩包', prize_amount: 1, winner_amount: 1 },
  { prize_level: '二等奖', prize_name: '真无线蓝牙耳机', prize_amount: 2, winner_amount: 2 },
  { prize_level: '三等奖', prize_name: '手作陶瓷马克杯', prize_amount: 5, winner_amount: 5 },
]

export const recordOf = (period: Period): Contest & { people_max_amount: number } => ({
  id: period.id,
  name: period.name,
  status: statusOf(period),
  performance_type: period.measure,
  begin_time: minuteText(period.from),
  end_time: minuteText(period.to),
  price: yuan(period.price),
  prize: prizes,
  share_title: `我正在参加${period.name}，快来帮我助力`,
  share_pic: picture('banner-help.webp'),
  share_desc:
    period.measure === PerformanceType.sales ? '好友通过链接下单，为我增加业绩' : '好友通过链接注册，为我增加人气',
  people_max_amount: period.perTeam,
})

let orderCount = 0
let idCount = 0
export const nextId = () => ++idCount

export const newEntry = (period: Period, member: number, goal: string, team?: Team): Entry => ({
  orderNo: `PK${dayText().replaceAll('-', '')}${String(++orderCount).padStart(5, '0')}`,
  period,
  member,
  goal,
  at: now(),
  team,
})

export const newTeam = (name: string, leader: number, mobile: string, picture: string): Team => ({
  id: nextId(),
  name,
  mobile,
  picture,
  sentAt: now(),
  members: [leader],
  applications: [],
})

export const entries = sharedList(firstEntries)

export type EntryWithTeam = Entry & { team: Team }

/** The individual entries that count. */
export const participantsIn = (period: Period) =>
  entries().filter(entry => entry.period === period && entry.paidAt && !entry.team)
const isApproved = ({ paidAt, team }: Entry) =>
  Boolean(paidAt && team && !team.isRefused && now() - team.sentAt >= MINUTE)
export const teamsIn = (period: Period) =>
  entries().filter((entry): entry is EntryWithTeam => entry.period === period && isApproved(entry))
export const entryOf = (member: number, period: Period) =>
  entries().find(entry => entry.member === member && entry.period === period)
export const teamOfMember = (member: number, period: Period) =>
  teamsIn(period).find(({ team }) => team.members.includes(member))

export const individualEntryState = (period: Period, member?: number) =>
  member && entryOf(member, period)?.paidAt
    ? IndividualEntry.joined
    : participantsIn(period).length >= period.most
      ? IndividualEntry.full
      : IndividualEntry.open

export function teamEntryState(period: Period, member?: number) {
  const own = member ? entryOf(member, period) : undefined
  if (own?.paidAt && own.team)
    return own.team.isRefused ? TeamEntry.refused : isApproved(own) ? TeamEntry.approved : TeamEntry.inReview
  if (member && teamOfMember(member, period)) return TeamEntry.approved
  if (
    member &&
    teamsIn(period).some(({ team }) => team.applications.some(asked => asked.member === member && !asked.isRefused))
  )
    return TeamEntry.inReview
  return teamsIn(period).length >= period.most ? TeamEntry.full : TeamEntry.open
}

const isWithin = ({ from, to }: Period, at: number) => at >= from && at < to

/** Orders of others that came from a member's help link and weren't refunded. */
export const salesFor = (member: number, period: Period): KeptOrder[] =>
  shopOrders().filter(
    order =>
      order.contest?.sharer === member &&
      order.contest.activity === period.id &&
      order.buyer !== member &&
      paidForGoods(order) > 0 &&
      isWithin(period, timeOf(order.pay_at)),
  )

export const customersFor = (member: number, period: Period): Member[] =>
  customersOf(memberById(member)).filter(customer => isWithin(period, customer.joinedAt))

export const figureOf = (member: number, period: Period) =>
  period.measure === PerformanceType.customers
    ? customersFor(member, period).length
    : sum(salesFor(member, period), paidForGoods)

/** A team's result is the sum of its members'. */
export const teamFigure = ({ period, team }: EntryWithTeam) => sum(team.members, member => figureOf(member, period))

export const figureText = (figure: number, { measure }: Period) =>
  measure === PerformanceType.sales ? yuan(figure) : String(figure)

/** Rankings are public, so phone numbers are masked. */
export const personOf = ({ avatar, nickname, mobile }: Member) => ({
  avatar_url: avatar,
  nickname,
  mobile: maskMobile(mobile),
})

export function checkGoal(goal: string | number, { measure }: Period) {
  const number = Number(goal)
  if (
    String(goal).trim() === '' ||
    !(number >= 0) ||
    (measure === PerformanceType.customers && !Number.isInteger(number))
  )
    refuse(measure === PerformanceType.customers ? '我的目标必须为非负整数' : '我的目标必须为非负数')
}

export function checkOpen(period: Period, type: ContestType) {
  if (period.type !== type) refuse('活动不存在')
  if (statusOf(period) === ContestStatus.ended) refuse('活动已结束')
}

/** The order for the entry fee. */
export function feeOf(entry: Entry) {
  if (!entry.period.price) entry.paidAt ??= now()
  return { order_no: entry.orderNo, money: yuan(entry.period.price), is_free: entry.paidAt ? 1 : 0 }
}

/** Sample entries. Some sample orders are credited to the participants. */
function firstEntries(): Entry[] {
  const enter = (id: number, member: number, goal: string, team?: Team): Entry => {
    const entry = newEntry(findPeriod(id), member, goal, team)
    entry.at = entry.paidAt = Math.min(entry.period.from, begun) - DAY
    return entry
  }
  const team = (name: string, members: number[], applicants: number[] = []): Team => ({
    ...newTeam(name, members[0]!, memberById(members[0]!).mobile, qrCode(`${name}微信群`)),
    sentAt: begun - DAY,
    members,
    applications: applicants.map((member, at) => ({ id: nextId(), member, at: begun - (at + 1) * 3 * HOUR })),
  })
  const own = team('城西快跑队', [1, 5], [6, 7])
  own.isLeaderActive = true
  const refused = team('元宵灯火队', [1])
  refused.isRefused = true

  /** Credits one order of each buyer, paid during the contest, to a participant. */
  const credit = (buyers: number[], sharer: number, activity: number) => {
    const period = findPeriod(activity)
    const isFree = (order: KeptOrder) =>
      !order.contest && paidForGoods(order) > 0 && isWithin(period, timeOf(order.pay_at))
    for (const buyer of buyers) {
      const order = shopOrders().find(order => order.buyer === buyer && isFree(order))
      if (order) order.contest = { sharer, activity }
    }
  }
  credit([2, 3], 1, 1)
  credit([4, 5, 6], 2, 1)
  credit([6, 7], 3, 3)
  credit([8], 4, 3)
  credit([4], 5, 7)
  credit([5, 6], 3, 7)

  return [
    enter(5, 1, '20', own),
    enter(7, 3, '5000', team('山野先锋队', [3, 7])),
    enter(7, 5, '3000', team('夜猫子战队', [5, 8])),
    enter(6, 1, '8000', refused),
    enter(1, 1, '2000'),
    enter(1, 2, '1000'),
    enter(2, 2, '5'),
    enter(2, 3, '3'),
    enter(3, 3, '1500'),
    enter(3, 4, '800'),
  ]
}
