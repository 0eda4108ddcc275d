import { bonusBoss, boss } from '../../src/server/programme.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { timeText } from '../clock.ts'
import { guideOf } from '../family-tree.ts'
import { collectIncome, paysIncome } from '../income.ts'
import type { Member } from '../members.ts'
import { allOrders, type KeptOrder } from '../orders.ts'
import { hidden, levelsOf, onLevel, orderLog, personOf, rankOf, teamMember, teamOf } from './team.ts'

const RANKS = ['普通会员', '银牌股东', '金牌股东']

/** The part of every order that goes into the pool, and a shareholder's percentages of that. */
const POOL = 0.02
const SHARES = [5, 1]
/** Extra rewards are for large orders. */
const LARGE = 300
const KINDS = ['分红收益', '额外奖励']

const DAY = 86_400_000
const dayOf = (text: string) => Date.parse(text.slice(0, 10)) / DAY
const dateOf = (day: number) => new Date(day * DAY).toISOString().slice(0, 10)

const counted = (kind: number) =>
  allOrders()
    .filter(
      ({ status, total_pay_price }) => [1, 2, 3, 8].includes(status) && (!kind || Number(total_pay_price) >= LARGE),
    )
    .toSorted((one, other) => other.created_at.localeCompare(one.created_at))

const isShareholder = (member: Member) => rankOf(member) > 0

const shareOf = (orders: KeptOrder[], percent = 100) =>
  Math.round(orders.reduce((sum, { total_pay_price }) => sum + Number(total_pay_price), 0) * POOL * percent) / 100

/** Both programmes are alike; one shares its pool every day, the other every week. */
const programmes = [
  { entries: boss, title: '股东分红', kind: 'boss', period: 0, days: 1 },
  { entries: bonusBoss, title: '门店股东分红', kind: 'store_boss', period: 1, days: 7 },
]

export const dividendSums = programmes.map(({ entries, title, kind: programme, period, days }) => {
  /** Periods ago: 0 is the running one. */
  const ago = ({ created_at }: KeptOrder) => Math.floor((dayOf(timeText()) - dayOf(created_at)) / days)

  const settlements = (member: Member) =>
    isShareholder(member)
      ? SHARES.flatMap((percent, kind) => {
          const orders = counted(kind)
          return [...new Set(orders.map(ago))].filter(Boolean).map(periods => {
            const last = dayOf(timeText()) - (periods - 1) * days - 1
            return {
              key: `${kind} ${last}`,
              on: dateOf(last + 1),
              kind,
              first: last - days + 1,
              last,
              amount: shareOf(
                orders.filter(order => ago(order) === periods),
                percent,
              ),
            }
          })
        }).toSorted((one, other) => other.last - one.last || one.kind - other.kind)
      : []
  paysIncome({ title, kind: programme, due: settlements })

  answer(entries.info, (_, { member }) => {
    collectIncome(member)
    const guide = guideOf(member)
    const of = (periods: number, kind = 0) => counted(kind).filter(order => ago(order) === periods)
    return {
      info: {
        ...personOf(member, RANKS),
        mobile: hidden(member.mobile),
        is_boss: Number(isShareholder(member)),
        period,
        yesterday_total_price: shareOf(of(1)).toFixed(2),
        yesterday_price: SHARES.reduce((sum, percent, kind) => sum + shareOf(of(0, kind), percent), 0).toFixed(2),
        income_rate: SHARES[0],
        is_parent: guide ? 1 : 0,
        parent_nickname: guide?.nickname,
        parent_avatar: guide?.avatar,
        parent_level_name: guide && RANKS[rankOf(guide)],
        parent_mobile: guide && hidden(guide.mobile),
        level_list: levelsOf(member, RANKS),
      },
    }
  })
  answer(entries.log_list, ({ type, page, limit }, { member }) =>
    pageOf(
      (isShareholder(member) ? counted(Number(type)) : []).map(order => ({
        ...orderLog(order),
        price: SHARES[Number(type)] ?? 0,
      })),
      page,
      limit,
    ),
  )
  answer(entries.price_list, ({ page, limit }, { member }) =>
    pageOf(
      settlements(member).map(({ first, last, kind, amount }) => ({
        id: last * 2 + kind,
        created_at: `${dateOf(last + 1)} 02:00:00`,
        start_time: dateOf(first),
        end_time: dateOf(last),
        price_type: KINDS[kind]!,
        price: amount.toFixed(2),
      })),
      page,
      limit,
    ),
  )
  const total = (member: Member) => settlements(member).reduce((sum, { amount }) => sum + amount, 0)
  answer(entries.team_list, ({ page, level }, { member }) =>
    pageOf(
      onLevel(teamOf(member), level).map(one => teamMember(one, total(one).toFixed(2))),
      page,
    ),
  )
  answer(entries.level_list, (_, { member }) => {
    if (!isShareholder(member)) refuse('你不是股东')
    return {
      level_list: [
        { name: '银牌股东', detail: `分红池的 ${SHARES[0]}%\n大额订单另得 ${SHARES[1]}%` },
        { name: '金牌股东', detail: '与银牌股东相同\n每季度受邀参加股东会' },
      ],
    }
  })
  return total
})
