import { bonusShareholderApi, DividendPeriod, shareholderApi } from '../../src/server/programme.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { DAY, dayText, startOfDay, now, timeOf, timeText } from '../clock.ts'
import { referrerOf } from '../referrals.ts'
import { maskMobile, type Member, members } from '../members.ts'
import { sum, total, yuan } from '../money.ts'
import { isReceived, paidForGoods } from '../order-book.ts'
import { shopOrders, type KeptOrder } from '../orders.ts'
import { payDues } from '../programmes.ts'
import { firstReferralAt, levelsOf, onLevel, orderLog, personOf, rankOf, teamMember, teamOf } from './team.ts'

const RANKS = ['普通会员', '银牌股东', '金牌股东']

/** The share of an order that goes into the pool, and a shareholder's percentages of the pool. */
const POOL = 0.02
const SHARES = [5, 1]
/** Orders from this sum on give extra rewards. */
const LARGE = 300
const KINDS = ['分红收益', '额外奖励']

/** Days since the first Monday of 1970, so that weeks begin on Mondays. */
const dayOf = (at: number) => Math.floor((startOfDay(at) - timeOf('1970-01-05')) / DAY)
const dateOf = (day: number) => dayText(timeOf('1970-01-05') + day * DAY)

/** Received orders without full refund, newest first. */
const receivedOrders = (kind = 0) =>
  shopOrders()
    .filter(order => isReceived(order) && paidForGoods(order) >= (kind ? LARGE : 0.01))
    .toSorted((one, other) => other.confirm_at.localeCompare(one.confirm_at))

const isShareholder = (member: Member) => rankOf(member) > 0

const shareOf = (orders: KeptOrder[], percent = 100) => Math.round(sum(orders, paidForGoods) * POOL * percent) / 100

/** Two programmes that differ in their period only. */
const programmes = [
  { entries: shareholderApi, title: '股东分红', kind: 'boss', period: DividendPeriod.daily, days: 1 },
  { entries: bonusShareholderApi, title: '门店股东分红', kind: 'store_boss', period: DividendPeriod.weekly, days: 7 },
]

export const dividendSums = programmes.map(({ entries, title, kind: programme, period, days }) => {
  const periodOf = (at: number) => Math.floor(dayOf(at) / days)
  const received = (period: number, kind?: number) =>
    receivedOrders(kind).filter(({ confirm_at }) => periodOf(timeOf(confirm_at)) === period)

  /** The payouts to each shareholder for past periods, newest first. */
  const settlements = () =>
    [...new Set(receivedOrders().map(({ confirm_at }) => periodOf(timeOf(confirm_at))))]
      .filter(ended => ended < periodOf(now()))
      .flatMap(ended =>
        SHARES.map((percent, kind) => ({
          key: ended * 2 + kind,
          kind,
          first: ended * days,
          last: ended * days + days - 1,
          at: timeOf(dateOf(ended * days + days)),
          amount: shareOf(received(ended, kind), percent),
        })),
      )
      .filter(({ amount }) => amount)
  payDues({
    title,
    kind: programme,
    dues: () =>
      settlements().flatMap(({ key, at, amount }) =>
        members.filter(member => firstReferralAt(member) < at).map(({ id }) => ({ to: id, key, amount, at })),
      ),
  })
  const settledFor = (member: Member) => settlements().filter(({ at }) => firstReferralAt(member) < at)

  answer(entries.info, (_, { member }) => {
    const referrer = referrerOf(member)
    const running = periodOf(now())
    return {
      info: {
        ...personOf(member, RANKS),
        mobile: maskMobile(member.mobile),
        is_boss: Number(isShareholder(member)),
        period,
        yesterday_total_price: yuan(shareOf(received(running - 1))),
        yesterday_price: yuan(
          SHARES.reduce((sum, percent, kind) => sum + shareOf(received(running, kind), percent), 0),
        ),
        income_rate: SHARES[0],
        is_parent: referrer ? 1 : 0,
        parent_nickname: referrer?.nickname,
        parent_avatar: referrer?.avatar,
        parent_level_name: referrer && RANKS[rankOf(referrer)],
        parent_mobile: referrer && maskMobile(referrer.mobile),
        level_list: levelsOf(member, RANKS),
      },
    }
  })
  answer(entries.log, ({ type, page, limit }, { member }) =>
    pageOf(
      (isShareholder(member) ? receivedOrders(Number(type)) : [])
        .map(order => ({ ...orderLog(order), price: SHARES[Number(type)] ?? 0 }))
        .toSorted((one, other) => other.created_at.localeCompare(one.created_at)),
      page,
      limit,
    ),
  )
  answer(entries.payouts, ({ page, limit }, { member }) =>
    pageOf(
      settledFor(member).map(({ key, first, last, at, kind, amount }) => ({
        id: key,
        created_at: timeText(at),
        start_time: dateOf(first),
        end_time: dateOf(last),
        price_type: KINDS[kind]!,
        price: yuan(amount),
      })),
      page,
      limit,
    ),
  )
  const sumFor = (member: Member) => total(settledFor(member), ({ amount }) => amount)
  answer(entries.team, ({ page, level }, { member }) =>
    pageOf(
      onLevel(teamOf(member), level).map(one => teamMember(one, sumFor(one))),
      page,
    ),
  )
  answer(entries.levels, (_, { member }) => {
    if (!isShareholder(member)) refuse('你不是股东')
    return {
      level_list: [
        { name: '银牌股东', detail: `分红池的 ${SHARES[0]}%\n大额订单另得 ${SHARES[1]}%` },
        { name: '金牌股东', detail: '与银牌股东相同\n每季度受邀参加股东会' },
      ],
    }
  })
  return sumFor
})
