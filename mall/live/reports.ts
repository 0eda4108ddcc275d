import { anchorApi, CommissionStatus, GiftType, OrderFilter, ShippingFilter } from '../../src/server/live.ts'
import { answer, pageOf } from '../answer.ts'
import { dayText, MINUTE, minuteText, now, startOfDay, timeOf, timeText } from '../clock.ts'
import { findGoods } from '../goods.ts'
import { maskMobile, type Member, memberById } from '../members.ts'
import { cents, sum, total, yuan } from '../money.ts'
import { anchorOf, type Live, needAnchor, ownLive, ownLives, watched } from './lives.ts'
import { salesOf } from './sales.ts'

function giftLog(lives: Live[], page: number, size?: number) {
  const gifts = lives.flatMap(live => live.gifts).toSorted((first, second) => second.at - first.at)
  return pageOf(
    gifts.map(({ from, name, money, type, at }) => {
      const { avatar, nickname } = memberById(from)
      const amount = type === GiftType.points ? String(money) : yuan(money)
      return { avatar_url: avatar, nickname, reward_time: timeText(at), name, money: amount, type }
    }),
    page,
    size,
  )
}
answer(anchorApi.gifts, ({ page }, { member }) => giftLog(ownLives(member), page))
answer(anchorApi.giftsOfLive, ({ page, pagesize, record_id }, { member }) =>
  giftLog([ownLive(member, record_id)], page, pagesize),
)

/** What each buyer has paid, the highest sum first. */
function spendersOf(sales: ReturnType<typeof salesOf>) {
  const totals = new Map<number, number>()
  for (const { order, amount } of sales) totals.set(order.buyer, (totals.get(order.buyer) ?? 0) + amount)
  return [...totals].toSorted(([, first], [, second]) => second - first)
}
function ranking(member: Member, record_id: number | string) {
  return spendersOf(salesOf(member, ownLive(member, record_id))).map(([id, total]) => {
    const { avatar, nickname, mobile } = memberById(id)
    return { id, paid: yuan(total), buyer: { avatar_url: avatar, nickname, mobile: maskMobile(mobile) } }
  })
}
answer(anchorApi.spenders, ({ record_id, page, pagesize }, { member }) => {
  const rows = ranking(member, record_id).map(({ id, paid, buyer }) => ({ ...buyer, user_id: id, num: paid }))
  return pageOf(rows, page, pagesize)
})
answer(anchorApi.roomSpenders, ({ id: record_id, page, limit }, { member }) => {
  const rows = ranking(member, record_id).map(({ id, paid, buyer }, index) => ({
    ...buyer,
    id: index + 1,
    share_user_id: id,
    total_pay_price: paid,
  }))
  return pageOf(rows, page, limit)
})

/** A live is shown in fifths. These shares of the viewers from before the mall's start came in each. */
const SHARES = [0.12, 0.24, 0.3, 0.22, 0.12]

/** 07:35 */
const clockText = (time: number) => minuteText(time).slice(-5)

answer(anchorApi.report, ({ record_id }, { member }) => {
  const live = ownLive(member, record_id)
  const sales = salesOf(member, live)
  const end = live.end || now()
  /** Seconds of a fifth. */
  const step = (end - live.start) / SHARES.length
  const time = SHARES.map((_, index) => clockText(live.start + step * (index + 1)))
  /** Sums events by fifths of the live. Sales from the recording count in the last fifth. */
  const trend = (events: [at: number, amount: number][], earlierViewers = 0) => {
    const value = SHARES.map(share => Math.round(earlierViewers * share))
    for (const [at, amount] of events) {
      const part = Math.floor((at - live.start) / (step || 1))
      value[Math.min(Math.max(part, 0), SHARES.length - 1)]! += amount
    }
    return { time, value: value.map(amount => cents(amount) / 100) }
  }
  const newFollowers = anchorOf(member).followers.arrivals.filter(at => at >= live.start && at <= end)
  return {
    info: {
      title: live.title,
      start_time: minuteText(live.start),
      end_time: live.end ? minuteText(live.end) : '直播中',
      // The difference between the start and end times as they are shown, in full minutes.
      live_time: `${Math.floor(end / MINUTE) - Math.floor(live.start / MINUTE)}分钟`,
      watch_num: watched(live),
      like_num: live.likes,
    },
    goods_arr: [...new Set(sales.map(({ line }) => line.goods_id))].map(id => {
      const itsSales = sales.filter(({ line }) => line.goods_id === id)
      return {
        id,
        name: findGoods(id).name,
        order_num: itsSales.length,
        total_price: total(itsSales, ({ amount }) => amount),
        commission: total(itsSales, ({ commission }) => commission),
      }
    }),
    order_arr: trend(sales.map(({ order }) => [timeOf(order.created_at), 1])),
    attention_arr: trend(newFollowers.map(at => [at, 1])),
    watch_arr: trend(
      live.watchers.arrivals.map(at => [at, 1]),
      live.earlierViewers,
    ),
    amount_arr: trend(sales.map(({ order, amount }) => [timeOf(order.created_at), amount])),
  }
})

answer(anchorApi.fans, (_, { member }) => {
  const { followers } = needAnchor(member)
  const fans = followers.ids.map(memberById)
  const sales = salesOf(member).filter(({ order }) => followers.has(order.buyer))
  const spent = new Map(spendersOf(sales))
  const todaysSales = sales.filter(({ order }) => order.created_at.startsWith(dayText()))
  return {
    fans_num: fans.length,
    total_pay_price: total(sales, ({ amount }) => amount),
    add_num: followers.arrivals.filter(at => at >= startOfDay()).length,
    pay_num: new Set(todaysSales.map(({ order }) => order.buyer)).size,
    cancel_num: followers.lostSince(startOfDay()),
    order_num: sales.length,
    fans_detail: {
      list: fans.map(({ id, nickname }) => ({
        id,
        nickname,
        watch_num: ownLives(member).filter(({ watchers }) => watchers.has(id)).length,
        pay_money: yuan(spent.get(id) ?? 0),
      })),
    },
  }
})

answer(anchorApi.orders, ({ status, active_status, page, limit }, { member }) => {
  needAnchor(member)
  const rows = salesOf(member).map(({ order, line, amount, commission, isSettled }) => {
    const { nickname, avatar } = memberById(order.buyer)
    const { name, pic_url, attr_list } = line.goods_info
    return {
      order_no: order.order_no,
      created_at: timeOf(order.created_at),
      username: nickname,
      avatar_url: avatar,
      goods_info: { name, pic_url, attr_list },
      unit_price: yuan(amount),
      commission: yuan(commission),
      is_send: order.send_at || order.confirm_at ? 1 : 0,
      is_confirm: order.confirm_at ? 1 : 0,
      status: isSettled ? CommissionStatus.paid : CommissionStatus.open,
    }
  })
  const filtered = rows.filter(({ is_send, is_confirm }) => {
    if (Number(status) === OrderFilter.all) return true
    if (Number(status) === OrderFilter.received) return is_confirm
    return !is_confirm && is_send === (Number(active_status) === ShippingFilter.sent ? 1 : 0)
  })
  return pageOf(filtered, page, limit)
})
answer(anchorApi.commission, (_, { member }) => {
  needAnchor(member)
  const sales = salesOf(member)
  const settled = sum(
    sales.filter(({ isSettled }) => isSettled),
    ({ commission }) => commission,
  )
  const all = sum(sales, ({ commission }) => commission)
  return [{ sum: yuan(all), frozen: yuan(all - settled), wallet: yuan(settled) }]
})
