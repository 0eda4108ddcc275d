import { WithdrawalStatus } from '../../src/server/withdrawal.ts'
import { ChainGoodsType } from '../../src/server/chain.ts'
import { chainIncomeApi, type ChainIncomeRecord, ChainIncomeType } from '../../src/server/chain-income.ts'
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
    .map((movement, at, { length }) => ({ ...movement, id: length - at }))

const orderOf = ({ note }: Movement) => [...joined.keys()].find(({ order_no }) => order_no === note)

const shown = (movement: Movement): ChainIncomeRecord => ({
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
  const found = recordsOf(member).filter(record => {
    const order = orderOf(record)
    return dayText(record.at) === date && order && isPrivate(order) === (Number(type) === ChainGoodsType.organiser)
  })
  return {
    ...pageOf(found.map(shown), page),
    in_amount: total(found, ({ amount }) => Math.max(0, amount)),
    out_amount: total(found, ({ amount }) => Math.max(0, -amount)),
  }
})

answer(chainIncomeApi.detail, ({ id }, { member }) => {
  const record = recordsOf(member).find(one => one.id === Number(id)) ?? refuse('收益记录不存在')
  return { ...shown(record), created_at: record.at, orderDetail: { order: { order_no: record.note } } }
})

/** The client sends the 30th as the end of every month. */
const within = (start: string, end: string) => {
  const first = timeOf(start)
  const last = end.endsWith('-30') ? timeOf(`${end.slice(0, 7)}-01`) + 32 * DAY : timeOf(end) + DAY
  const until = end.endsWith('-30') ? timeOf(`${dayText(last).slice(0, 7)}-01`) : last
  return (at: number) => at >= first && at < until
}

/** What was paid and not refunded, delivery included. */
const worthOf = (order: KeptOrder) => paidForGoods(order) && paidForGoods(order) + Number(order.express_price)

const orderedAt = ({ created_at }: KeptOrder) => timeOf(created_at)

answer(chainIncomeApi.figures, ({ user_start_at, user_end_at, order_start_at, order_end_at }, { member }) => {
  const sales = salesOf(member)
  const today = sales.filter(order => orderedAt(order) >= startOfDay())
  const inUser = within(user_start_at, user_end_at)
  const inOrder = within(order_start_at, order_end_at)

  const seen = views().filter(({ chain, at }) => chain.owner === member.id && inUser(at))
  const visitors = new Set(seen.map(({ who }) => who)).size
  const byUsers = sales.filter(order => inUser(orderedAt(order)))
  const paidByUsers = byUsers.filter(isPaid)
  const buyers = new Set(paidByUsers.map(({ buyer }) => buyer)).size

  const traded = sales.filter(order => inOrder(orderedAt(order)) && worthOf(order))
  const [own, helped] = [traded.filter(isPrivate), traded.filter(order => !isPrivate(order))]

  const goods = new Map<number, { order_num: number; total: number }>()
  for (const order of traded)
    for (const line of order.detail!) {
      const { order_num, total: before } = goods.get(line.goods_id) ?? { order_num: 0, total: 0 }
      const worth = (paidForGoods(order) * fullPrice(line)) / Number(order.total_goods_original_price)
      goods.set(line.goods_id, { order_num: order_num + 1, total: before + worth })
    }
  const pictureOf = (id: number) =>
    chains()
      .flatMap(chain => chain.goods)
      .find(one => one.goods.id === id)?.pictures[0] ?? picture(findGoods(id).pictures[0]!)

  return {
    cache_time: timeText(),
    all_income: total(recordsOf(member), ({ amount, at }) => (at >= startOfDay() ? amount : 0)),
    all_total_price: total(today.filter(isPaid), worthOf),
    all_order_num: today.length,
    all_pay_order_num: today.filter(isPaid).length,
    user_visitor: visitors,
    user_browse: seen.length,
    user_order_num: byUsers.length,
    user_order_pay_num: buyers,
    user_order_pay_price: total(paidByUsers, worthOf),
    user_order_conversion_rate: visitors ? yuan(Math.min(100, (buyers / visitors) * 100)) : '0.00',
    order_num: traded.length,
    order_relay_num: own.length,
    order_mall_num: helped.length,
    order_relay_amount: total(own, worthOf),
    order_mall_amount: total(helped, worthOf),
    order_income: total(helped, order => (isReceived(order) ? organiserShare(order) : 0)),
    sort_list: [...goods]
      .toSorted(([, one], [, other]) => other.total - one.total)
      .slice(0, 5)
      .map(([goods_id, { order_num, total: worth }]) => ({
        goods_id,
        cover_pic: pictureOf(goods_id),
        name: findGoods(goods_id).name,
        order_num,
        total_price: yuan(worth),
      })),
  }
})
