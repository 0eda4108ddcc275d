import { chainIncomeApi, type ChainIncomeRecord, ChainIncomeType } from '../../src/server/chain-income.ts'
import { ChainGoodsType } from '../../src/server/chain.ts'
import { WithdrawalStatus } from '../../src/server/withdrawal.ts'
import { withdrawals } from '../account/withdrawals.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { DAY, dayText, startOfDay, now, timeOf, timeText } from '../clock.ts'
import { findGoods } from '../goods.ts'
import { holding, type Movement, movements } from '../ledger.ts'
import type { Member } from '../members.ts'
import { total, yuan } from '../money.ts'
import { fullPrice, isPaid, isReceived, paidForGoods } from '../order-book.ts'
import { isPrivate, type KeptOrder } from '../orders.ts'
import { picture } from '../pictures.ts'
import { chains, joined, views } from './chains.ts'
import { organiserShare } from './orders.ts'

/** All orders in the chains of a member. */
const salesOf = ({ id }: Member) => [...joined].flatMap(([order, { chain }]) => (chain.owner === id ? [order] : []))

/** The newest first; ids count from the oldest, which is 1. */
const recordsOf = (member: Member) =>
  movements(member)
    .filter(({ kind }) => kind === 'relay')
    .map((movement, index, { length }) => ({ ...movement, id: length - index }))

const orderOf = ({ note }: Movement) => [...joined.keys()].find(({ order_no }) => order_no === note)

const recordOf = (movement: Movement): ChainIncomeRecord => ({
  id: movement.id,
  type: movement.amount > 0 ? ChainIncomeType.received : ChainIncomeType.takenBack,
  desc: `${movement.title}（${movement.source}）`,
  money: yuan(Math.abs(movement.amount)),
  created_at: timeText(movement.at),
})

answer(chainIncomeApi.info, (_, { member }) => {
  const records = recordsOf(member)
  const yesterday = dayText(now() - DAY)
  return {
    total_income: total(records, ({ amount }) => amount),
    yesterday_income: total(records, ({ amount, at }) => (dayText(at) === yesterday ? amount : 0)),
    income_frozen: total(salesOf(member), order => (isPaid(order) && !isReceived(order) ? organiserShare(order) : 0)),
    income: yuan(holding(member, 'income')),
    total_cash: total(withdrawals(member), ({ account, price, status }) =>
      account === 'income' && status !== WithdrawalStatus.refused ? Number(price) : 0,
    ),
  }
})

answer(chainIncomeApi.list, ({ page, type, date }, { member }) => {
  const records = recordsOf(member).filter(record => {
    const order = orderOf(record)
    return dayText(record.at) === date && order && isPrivate(order) === (Number(type) === ChainGoodsType.organiser)
  })
  return {
    ...pageOf(records.map(recordOf), page),
    in_amount: total(records, ({ amount }) => Math.max(0, amount)),
    out_amount: total(records, ({ amount }) => Math.max(0, -amount)),
  }
})

answer(chainIncomeApi.detail, ({ id }, { member }) => {
  const record = recordsOf(member).find(({ id: recordId }) => recordId === Number(id)) ?? refuse('收益记录不存在')
  return { ...recordOf(record), created_at: record.at, orderDetail: { order: { order_no: record.note } } }
})

/** The first day of a month, 2026-12-01, for any of its days. */
const firstOfMonth = (day: string) => `${day.slice(0, 7)}-01`

/** A check whether a time lies between two days. The client sends the 30th as the end of every month. */
const within = (start: string, end: string) => {
  const first = timeOf(start)
  // 32 days after its first day, every month is over.
  const nextMonth = () => timeOf(firstOfMonth(dayText(timeOf(firstOfMonth(end)) + 32 * DAY)))
  const until = end.endsWith('-30') ? nextMonth() : timeOf(end) + DAY
  return (time: number) => time >= first && time < until
}

/** Products in the list of best sellers. */
const BEST_SELLERS = 5

/** What was paid and not refunded, delivery included. */
const worthOf = (order: KeptOrder) => paidForGoods(order) && paidForGoods(order) + Number(order.express_price)

const orderedAt = ({ created_at }: KeptOrder) => timeOf(created_at)

answer(chainIncomeApi.figures, ({ user_start_at, user_end_at, order_start_at, order_end_at }, { member }) => {
  const sales = salesOf(member)
  const today = sales.filter(order => orderedAt(order) >= startOfDay())
  const isInUserRange = within(user_start_at, user_end_at)
  const isInOrderRange = within(order_start_at, order_end_at)

  const ownViews = views().filter(({ chain, time }) => chain.owner === member.id && isInUserRange(time))
  const visitors = new Set(ownViews.map(({ viewer }) => viewer)).size
  const placed = sales.filter(order => isInUserRange(orderedAt(order)))
  const paidOrders = placed.filter(isPaid)
  const buyers = new Set(paidOrders.map(({ buyer }) => buyer)).size

  const traded = sales.filter(order => isInOrderRange(orderedAt(order)) && worthOf(order))
  const selfSold = traded.filter(isPrivate)
  const soldForMall = traded.filter(order => !isPrivate(order))

  const salesByGoods = new Map<number, { order_num: number; total: number }>()
  for (const order of traded)
    for (const line of order.detail!) {
      const { order_num, total: previous } = salesByGoods.get(line.goods_id) ?? { order_num: 0, total: 0 }
      const worth = (paidForGoods(order) * fullPrice(line)) / Number(order.total_goods_original_price)
      salesByGoods.set(line.goods_id, { order_num: order_num + 1, total: previous + worth })
    }
  const pictureOf = (id: number) =>
    chains()
      .flatMap(chain => chain.goods)
      .find(({ goods }) => goods.id === id)?.pictures[0] ?? picture(findGoods(id).pictures[0]!)

  return {
    cache_time: timeText(),
    all_income: total(recordsOf(member), ({ amount, at }) => (at >= startOfDay() ? amount : 0)),
    all_total_price: total(today.filter(isPaid), worthOf),
    all_order_num: today.length,
    all_pay_order_num: today.filter(isPaid).length,
    user_visitor: visitors,
    user_browse: ownViews.length,
    user_order_num: placed.length,
    user_order_pay_num: buyers,
    user_order_pay_price: total(paidOrders, worthOf),
    user_order_conversion_rate: visitors ? yuan(Math.min(100, (buyers / visitors) * 100)) : '0.00',
    order_num: traded.length,
    order_relay_num: selfSold.length,
    order_mall_num: soldForMall.length,
    order_relay_amount: total(selfSold, worthOf),
    order_mall_amount: total(soldForMall, worthOf),
    order_income: total(soldForMall, order => (isReceived(order) ? organiserShare(order) : 0)),
    sort_list: [...salesByGoods]
      .toSorted(([, a], [, b]) => b.total - a.total)
      .slice(0, BEST_SELLERS)
      .map(([goods_id, { order_num, total: worth }]) => ({
        goods_id,
        cover_pic: pictureOf(goods_id),
        name: findGoods(goods_id).name,
        order_num,
        total_price: yuan(worth),
      })),
  }
})
