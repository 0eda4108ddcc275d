import { anchorApi, GiftType } from '../../src/server/live.ts'
import { answer, pageOf } from '../answer.ts'
import { dayText, startOfDay, now, timeOf, timeText } from '../clock.ts'
import { findGoods } from '../goods.ts'
import { maskMobile, type Member, memberById } from '../members.ts'
import { cents, sum, total, yuan } from '../money.ts'
import { anchorOf, needAnchor, ownLive, ownLives, watched } from './lives.ts'
import { salesOf } from './sales.ts'

answer(anchorApi.gifts, ({ page, pagesize, record_id }, { member }) => {
  const of = record_id ? [ownLive(member, record_id)] : ownLives(member)
  const all = of.flatMap(({ gifts }) => gifts).toSorted((one, other) => other.at - one.at)
  return pageOf(
    all.map(({ from, name, money, type, at }) => {
      const { avatar, nickname } = memberById(from)
      const amount = type === GiftType.points ? String(money) : yuan(money)
      return { avatar_url: avatar, nickname, reward_time: timeText(at), name, money: amount, type }
    }),
    page,
    pagesize,
  )
})

/** What each buyer has paid, the highest sum first. */
function spendersOf(sales: ReturnType<typeof salesOf>) {
  const totals = new Map<number, number>()
  for (const { order, amount } of sales) totals.set(order.buyer, (totals.get(order.buyer) ?? 0) + amount)
  return [...totals].toSorted(([, one], [, other]) => other - one)
}
function ranking(member: Member, record_id: number | string) {
  return spendersOf(salesOf(member, ownLive(member, record_id))).map(([id, total]) => {
    const { avatar, nickname, mobile } = memberById(id)
    return { id, paid: yuan(total), who: { avatar_url: avatar, nickname, mobile: maskMobile(mobile) } }
  })
}
answer(anchorApi.spenders, ({ record_id, page, pagesize }, { member }) => {
  const rows = ranking(member, record_id).map(({ id, paid, who }) => ({ ...who, user_id: id, num: paid }))
  return pageOf(rows, page, pagesize)
})
answer(anchorApi.roomSpenders, ({ id: record_id, page, limit }, { member }) => {
  const rows = ranking(member, record_id).map(({ id, paid, who }, at) => ({
    ...who,
    id: at + 1,
    share_user_id: id,
    total_pay_price: paid,
  }))
  return pageOf(rows, page, limit)
})

/** The made-up distribution of the viewers from before the mall's start over the live. */
const CROWD = [0.12, 0.24, 0.3, 0.22, 0.12]

answer(anchorApi.report, ({ record_id }, { member }) => {
  const one = ownLive(member, record_id)
  const sales = salesOf(member, one)
  const end = one.end || now()
  const step = (end - one.start) / CROWD.length
  const time = CROWD.map((_, at) => timeText(one.start + step * (at + 1)).slice(11, 16))
  /** Sums events by fifths of the live. Sales from the recording count in the last fifth. */
  const trend = (events: [at: number, amount: number][], before = 0) => {
    const value = CROWD.map(share => Math.round(before * share))
    for (const [at, amount] of events) {
      const part = Math.floor((at - one.start) / (step || 1))
      value[Math.min(Math.max(part, 0), CROWD.length - 1)]! += amount
    }
    return { time, value: value.map(amount => cents(amount) / 100) }
  }
  const meanwhile = anchorOf(member).followers.arrivals.filter(at => at >= one.start && at <= end)
  return {
    info: {
      title: one.title,
      start_time: timeText(one.start).slice(0, 16),
      end_time: one.end ? timeText(one.end).slice(0, 16) : '直播中',
      // Full minutes, as the start and end times above show them.
      live_time: `${Math.floor(end / 60) - Math.floor(one.start / 60)}分钟`,
      watch_num: watched(one),
      like_num: one.likes,
    },
    goods_arr: [...new Set(sales.map(({ line }) => line.goods_id))].map(id => {
      const of = sales.filter(({ line }) => line.goods_id === id)
      return {
        id,
        name: findGoods(id).name,
        order_num: of.length,
        total_price: total(of, ({ amount }) => amount),
        commission: total(of, ({ commission }) => commission),
      }
    }),
    order_arr: trend(sales.map(({ order }) => [timeOf(order.created_at), 1])),
    attention_arr: trend(meanwhile.map(at => [at, 1])),
    watch_arr: trend(
      one.watchers.arrivals.map(at => [at, 1]),
      one.before,
    ),
    amount_arr: trend(sales.map(({ order, amount }) => [timeOf(order.created_at), amount])),
  }
})

answer(anchorApi.fans, (_, { member }) => {
  const { followers } = needAnchor(member)
  const fans = followers.ids.map(memberById)
  const sales = salesOf(member).filter(({ order }) => followers.has(order.buyer))
  const spent = new Map(spendersOf(sales))
  const ofToday = sales.filter(({ order }) => order.created_at.startsWith(dayText()))
  return {
    fans_num: fans.length,
    total_pay_price: total(sales, ({ amount }) => amount),
    add_num: followers.arrivals.filter(at => at >= startOfDay()).length,
    pay_num: new Set(ofToday.map(({ order }) => order.buyer)).size,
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
      status: Number(isSettled),
    }
  })
  const wanted = rows.filter(({ is_send, is_confirm }) => {
    if (Number(status) === 0) return true
    return Number(status) === 2 ? is_confirm : !is_confirm && is_send === Number(active_status) - 1
  })
  return pageOf(wanted, page, limit)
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
