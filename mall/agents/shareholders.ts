import { storeShareholderApi, DividendPeriod, DividendType, shareholderApi } from '../../src/server/programme.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { DAY, dayText, startOfDay, now, timeOf, timeText } from '../clock.ts'
import { maskMobile, type Member, members } from '../members.ts'
import { sum, total, yuan } from '../money.ts'
import { isReceived, paidForGoods } from '../order-book.ts'
import { shopOrders, type KeptOrder } from '../orders.ts'
import { payDues } from '../programmes.ts'
import { referrerOf } from '../referrals.ts'
import { firstReferralAt, levelsOf, onLevel, orderLog, personOf, rankOf, teamMember, teamOf } from './team.ts'

const RANKS = ['普通会员', '银牌股东', '金牌股东']

/** The part of an order's price that goes into the pool. */
const POOL_RATE = 0.02
/** A shareholder's percentages of the pool, by `DividendType`: a dividend, and an extra reward for large orders. */
const SHARES = [5, 1]
const TYPE_NAMES = ['分红收益', '额外奖励']
const LARGE_ORDER = 300

/** Days are counted from a Monday, so that weeks begin on Mondays. */
const FIRST_DAY = timeOf('1970-01-05')
const dayOf = (at: number) => Math.floor((startOfDay(at) - FIRST_DAY) / DAY)
const dateOf = (day: number) => dayText(FIRST_DAY + day * DAY)

/** Received orders that count for a dividend or an extra reward, newest first. Fully refunded ones don't count. */
const receivedOrders = (type: number = DividendType.share) =>
  shopOrders()
    .filter(order => {
      const paid = paidForGoods(order)
      return isReceived(order) && (type === DividendType.extra ? paid >= LARGE_ORDER : paid > 0)
    })
    .toSorted((one, other) => other.confirm_at.localeCompare(one.confirm_at))

const isShareholder = (member: Member) => rankOf(member) > 0

const shareOf = (orders: KeptOrder[], percent = 100) =>
  Math.round(sum(orders, paidForGoods) * POOL_RATE * percent) / 100

/** The two programmes. `days` is the length of a period. */
const programmes = [
  { entries: shareholderApi, title: '股东分红', kind: 'boss', period: DividendPeriod.daily, days: 1 },
  { entries: storeShareholderApi, title: '门店股东分红', kind: 'store_boss', period: DividendPeriod.weekly, days: 7 },
]

/** For each programme, a function for the sum of a member's payouts. */
const payoutSums = programmes.map(({ entries, title, kind, period: dividendPeriod, days }) => {
  const periodOf = (at: number) => Math.floor(dayOf(at) / days)
  const received = (period: number, type?: number) =>
    receivedOrders(type).filter(({ confirm_at }) => periodOf(timeOf(confirm_at)) === period)

  /** The payouts to each shareholder for past periods, newest first. */
  const settlements = () =>
    [...new Set(receivedOrders().map(({ confirm_at }) => periodOf(timeOf(confirm_at))))]
      .filter(period => period < periodOf(now()))
      .flatMap(period =>
        SHARES.map((percent, type) => ({
          key: period * SHARES.length + type,
          type,
          firstDay: period * days,
          lastDay: (period + 1) * days - 1,
          at: timeOf(dateOf((period + 1) * days)),
          amount: shareOf(received(period, type), percent),
        })),
      )
      .filter(({ amount }) => amount)
  payDues({
    title,
    kind,
    dues: () =>
      settlements().flatMap(({ key, at, amount }) =>
        members.filter(member => firstReferralAt(member) < at).map(({ id }) => ({ to: id, key, amount, at })),
      ),
  })
  /** The payouts to a member. */
  const settledFor = (member: Member) => settlements().filter(({ at }) => firstReferralAt(member) < at)

  answer(entries.info, (_, { member }) => {
    const referrer = referrerOf(member)
    const currentPeriod = periodOf(now())
    return {
      info: {
        ...personOf(member, RANKS),
        mobile: maskMobile(member.mobile),
        is_boss: Number(isShareholder(member)),
        period: dividendPeriod,
        yesterday_total_price: yuan(shareOf(received(currentPeriod - 1))),
        yesterday_price: yuan(
          SHARES.reduce((sum, percent, type) => sum + shareOf(received(currentPeriod, type), percent), 0),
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
      settledFor(member).map(({ key, firstDay, lastDay, at, type, amount }) => ({
        id: key,
        created_at: timeText(at),
        start_time: dateOf(firstDay),
        end_time: dateOf(lastDay),
        price_type: TYPE_NAMES[type]!,
        price: yuan(amount),
      })),
      page,
      limit,
    ),
  )
  const sumFor = (member: Member) => total(settledFor(member), ({ amount }) => amount)
  answer(entries.team, ({ page, level }, { member }) =>
    pageOf(
      onLevel(teamOf(member), level).map(customer => teamMember(customer, sumFor(customer))),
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

/** The sum of a member's payouts from the first programme, 股东分红. */
export const dividendSum = (member: Member) => payoutSums[0]!(member)
