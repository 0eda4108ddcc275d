import { expressApi, ParcelState } from '../../src/server/express.ts'
import { orderApi, OrderStatus } from '../../src/server/order.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { HOUR, now, timeOf, timeText } from '../clock.ts'
import { isStaffed } from '../merchants.ts'
import { cancelOrder, findOrder, findSale, isUnfinishedGroup, orders, parcels, setStatus, ship } from '../orders.ts'
import { addReview } from '../reviews.ts'

answer(orderApi.list, ({ status, page, limit }, { member }) => {
  const matching = orders(member).filter(order => status === '' || order.status === Number(status))
  return pageOf(
    matching.toSorted((a, b) => b.created_at.localeCompare(a.created_at)),
    page,
    limit,
  )
})

answer(orderApi.detail, ({ id }, { member }) => {
  const sale = findSale(member, id)
  // The seller must not see the token: the buyer's pickup code is made from it.
  if (sale) return { detail: { ...sale, token: undefined, ...sale.more?.(true) } }
  const order = findOrder(member, id)
  return { detail: { ...order, ...order.more?.(false) } }
})

answer(orderApi.cancel, ({ order_id }, visit) => {
  const order = findOrder(visit.member, order_id)
  if (order.status !== OrderStatus.unpaid) refuse('订单当前不能取消')
  cancelOrder(order)
  visit.msg = '取消成功'
  return null
})

answer(orderApi.remove, ({ order_id }, visit) => {
  const order = findOrder(visit.member, order_id)
  if (order.status !== OrderStatus.cancelled) refuse('订单当前不能删除')
  order.hiddenFrom.push('buyer')
  visit.msg = '删除成功'
  return null
})

/** A seller without staff ships as soon as the buyer sends a reminder, or prepares the pickup. */
answer(orderApi.remindSend, ({ order_id }, visit) => {
  const order = findOrder(visit.member, order_id)
  if (order.status !== OrderStatus.unsent) refuse('订单当前不能提醒发货')
  if (isStaffed(order.seller()) || isUnfinishedGroup(order)) {
    visit.msg = isUnfinishedGroup(order) ? '提醒成功，成团后发货' : '提醒成功'
    return null
  }
  if (order.is_offline === 1) setStatus(order, OrderStatus.sent)
  else ship(order)
  visit.msg = order.is_offline === 1 ? '提醒成功，商品已备好' : '提醒成功，商家已安排发货'
  return null
})

answer(orderApi.confirm, ({ order_id }, visit) => {
  const order = findOrder(visit.member, order_id)
  if (order.status !== OrderStatus.sent) refuse('订单当前不能确认收货')
  setStatus(order, OrderStatus.received)
  visit.msg = '确认收货成功'
  return null
})

answer(orderApi.review, ({ order_id, commentData }, visit) => {
  const order = findOrder(visit.member, order_id)
  if (order.status !== OrderStatus.received) refuse('订单当前不能评价')
  for (const { order_detail_id, grade_level, content, pic_list } of commentData) {
    const line = order.detail!.find(({ id }) => id === order_detail_id) ?? refuse('订单商品不存在')
    if (pic_list?.length > 9) refuse('最多上传9张图片')
    addReview(visit.member, line.goods_id, { score: grade_level, content, pic_url: pic_list })
  }
  setStatus(order, OrderStatus.done)
  visit.msg = '评价成功'
  return null
})

const { shipped, onTheWay, delivering, arrived } = ParcelState
/** The events of every parcel, in hours after shipping. */
const journey: [hours: number, state: number, text: string][] = [
  [0, shipped, '商家已发货，包裹等待揽收'],
  [2, onTheWay, '【杭州市】迅达快递 余杭营业部已揽收'],
  [7, onTheWay, '【杭州市】快件离开杭州转运中心，发往下一站'],
  [20, onTheWay, '【杭州市】快件到达西湖分拨中心'],
  [26, delivering, '【杭州市】快递员王师傅正在派送，请保持电话畅通'],
  [62, arrived, '【杭州市】快件已签收，感谢使用迅达快递'],
]

answer(expressApi.trace, ({ express_no, express_code, express: name = '迅达快递' }) => {
  if (!/\d{6}/.test(String(express_no))) refuse('快递单号有误')
  const order = parcels.get(String(express_no))
  // Numbers that the demo mall doesn't know belong to a parcel that is nearly there.
  const start = order ? timeOf(order.send_at) : now() - 30 * HOUR
  const timeAfter = (hours: number) => start + hours * HOUR
  // A parcel of an order arrives when its buyer confirms it.
  const passed = journey.filter(([hours, state]) =>
    state === arrived && order ? order.confirm_at : timeAfter(hours) <= now(),
  )
  return {
    express: {
      status: passed.at(-1)![2],
      list: {
        State: passed.at(-1)![1],
        Success: true,
        Traces: passed.map(([hours, , text]) => ({
          AcceptTime: timeText(Math.min(now(), timeAfter(hours))),
          AcceptStation: text,
        })),
        LogisticCode: String(express_no),
        ShipperCode: express_code,
      },
    },
    order: { express: name, express_no: String(express_no) },
  }
})
