import { CANCELLED_BY_SELLER } from '../../src/server/chain.ts'
import { DeskRefundStatus } from '../../src/server/merchant.ts'
import { type OrderItem, orderApi, OrderStatus, RefundStatus } from '../../src/server/order.ts'
import { RefundType } from '../../src/server/refund.ts'
import { supplyRefundApi, SupplyRefundStatus } from '../../src/server/supply-refund.ts'
import { answer, onEveryRequest, pageOf, refuse, sharedList } from '../answer.ts'
import { DAY, now, timeText } from '../clock.ts'
import { findGoods } from '../goods.ts'
import type { Holder } from '../ledger.ts'
import { type Member, initialMembers } from '../members.ts'
import { isStaffed } from '../merchants.ts'
import { cents } from '../money.ts'
import { refundOrder, refundAmount } from '../order-book.ts'
import {
  cancelOrder,
  everyOrder,
  isUnfinishedGroup,
  type KeptOrder,
  orders,
  refundableOrders,
  setStatus,
} from '../orders.ts'

/** The steps of a refund, in this order unless it is refused. "sent" and "received" are for returned products. */
type Step = 'agreed' | 'refused' | 'sent' | 'received' | 'paid'

/** The buyer's request. */
interface RefundWish {
  /** The product is returned, too. */
  returns: boolean
  isReceived: boolean
  reason: string
  remark: string
  pic_list: string[]
}

/** The refund of one order line, for buyer and seller. */
export interface Case extends RefundWish {
  id: number
  order: KeptOrder
  line: OrderItem
  price: string
  created_at: string
  order_no: string
  express: string
  express_no: string
  returnAddress: { id: number; address: string; mobile: string }
  /** The seller's reason for a refusal. */
  refusal?: string
  /** Times of the steps, in milliseconds. */
  done: { asked: number } & Partial<Record<Step, number>>
}

/** The buyer's text for each `RefundStatus`. */
const statusTexts: Record<number, string> = {
  [RefundStatus.requested]: '售后待处理',
  [RefundStatus.approved]: '退款已同意',
  [RefundStatus.awaitingReturn]: '退款退货中',
  [RefundStatus.refunded]: '已退款',
  [RefundStatus.refused]: '退款已拒绝',
}
const reasons = ['不想要了', '商品与描述不符', '质量问题', '少件或漏发', '包裹破损', '其他']
const reasonsOfVisits = ['时间有变', '不想要了', '服务与描述不符', '门店无法提供服务', '其他']
const reasonsFor = ({ sign }: OrderItem) => (sign === 'booking' ? reasonsOfVisits : reasons)
export const couriers = ['迅达快递', '捷风速运', '云雀快运', '四方物流']
const warehouse = {
  id: 0,
  address: '浙江省 杭州市 余杭区 仓前街道 良睦路 88 号 3 号仓 退货组',
  mobile: '13900000088',
}

/** Milliseconds before a seller without staff takes the next step. */
const STEP_DELAY = 5000

let count = 0

const allCases = sharedList(() =>
  // Two members begin with a refused refund.
  initialMembers.slice(0, 2).flatMap(member => {
    const order = orders(member).find(({ status, deliver }) => status === OrderStatus.done && !deliver)
    if (!order) return []
    const wish = { returns: false, isReceived: true, reason: reasons[0]!, remark: '', pic_list: [] }
    const refused = openCase(order, order.detail![0]!, wish)
    const twoWeeksAgo = now() - 14 * DAY
    const time = twoWeeksAgo * 1000
    Object.assign(refused, { created_at: timeText(twoWeeksAgo), done: { asked: time, refused: time } })
    showBuyer(refused)
    return refused
  }),
)

function openCase(order: KeptOrder, line: OrderItem, wish: RefundWish): Case {
  return {
    ...wish,
    id: ++count,
    order,
    line,
    price: refundAmount(order, [line]),
    created_at: timeText(),
    order_no: `T${order.order_no.slice(1)}${count}`,
    express: '',
    express_no: '',
    returnAddress: warehouse,
    done: { asked: Date.now() },
  }
}

/** The steps that can follow now. */
export function nextSteps({ returns, done }: Case): Step[] {
  if (done.refused || done.paid) return []
  if (!done.agreed) return ['agreed', 'refused']
  // Buyers can also hand the product back in person.
  if (returns && !done.received) return done.sent ? ['received'] : ['sent', 'received']
  return ['paid']
}

/** Takes a step. The last one pays the money back. */
export function takeStep(refund: Case, step: Step) {
  if (!nextSteps(refund).includes(step)) refuse('当前售后不能进行此操作')
  const { order, line, returns, order_no } = refund
  if (step === 'paid') {
    // Refunds of other lines since the request can change the amount by a cent.
    refund.price = refundAmount(order, [line])
    // Shipped products go back to the stock only if they were returned.
    refundOrder(order, { lines: [line], keeps: Boolean(order.send_at) && !returns, given: '售后退款', note: order_no })
  }
  refund.done[step] = Date.now()
  showBuyer(refund)
  if (order.detail!.every(({ refund_status }) => refund_status === RefundStatus.refunded))
    setStatus(order, OrderStatus.refunded)
}

/** The status that the buyer sees. */
function buyerStatus({ returns, done }: Case) {
  if (done.paid) return RefundStatus.refunded
  if (done.refused) return RefundStatus.refused
  if (!done.agreed) return RefundStatus.requested
  return returns ? RefundStatus.awaitingReturn : RefundStatus.approved
}

/** The refund status as `diy_refund_status` numbers it. */
const shownStatus = {
  [RefundStatus.requested]: 1,
  [RefundStatus.approved]: 2,
  [RefundStatus.awaitingReturn]: 3,
  [RefundStatus.refunded]: 5,
  [RefundStatus.refused]: 0,
}

/** Writes the refund's status into the order line. */
function showBuyer(refund: Case) {
  const status = buyerStatus(refund)
  refund.line.refund_status = status
  refund.line.diy_refund_status = shownStatus[status]
}

/** The status that the merchant sees. */
export function deskState(refund: Case) {
  const { sent, received, paid } = refund.done
  const [next] = nextSteps(refund)
  const { requested, awaitingReturn, awaitingMerchant, closed } = DeskRefundStatus
  /** The status before each step. */
  const statusBefore = {
    agreed: requested,
    refused: requested,
    sent: awaitingReturn,
    received: awaitingReturn,
    paid: awaitingMerchant,
  }
  const status = next ? statusBefore[next] : closed
  return { status, is_send: sent ? 1 : 0, is_confirm: received ? 1 : 0, is_refund: paid ? 1 : 0 }
}

/** Received products need a picture for a refund without return. */
const isDoubtful = ({ returns, isReceived, pic_list }: Case) => !returns && isReceived && !pic_list.length

// Sellers without staff take the due steps automatically.
onEveryRequest(allCases, refund => {
  const { seller, isSupplied } = refund.order
  const latestStep = Math.max(...Object.values(refund.done))
  if ((isStaffed(seller()) && !isSupplied) || Date.now() - latestStep < STEP_DELAY) return
  if (nextSteps(refund)[0] === 'agreed') {
    if (isDoubtful(refund)) refund.refusal = '请补充商品图片'
    takeStep(refund, refund.refusal ? 'refused' : 'agreed')
  }
  if (nextSteps(refund)[0] === 'received') takeStep(refund, 'received')
  // This fails while the seller lacks the money; the next request tries again.
  if (nextSteps(refund)[0] === 'paid') takeStep(refund, 'paid')
})

/** The buyer's refunds: the latest for each order line. */
export const refunds = (member: Member) =>
  allCases().filter(
    ({ order: { buyer }, line }, index, cases) =>
      buyer === member.id && cases.findIndex(other => other.line === line) === index,
  )

/** The refunds that a seller is asked for. */
export const claims = (seller: Holder) => allCases().filter(({ order }) => order.seller() === seller)

function findLine(member: Member, id: number | string) {
  const lines = refundableOrders(member).flatMap(order => order.detail!.map(line => ({ order, line })))
  return lines.find(({ line }) => line.id === Number(id)) ?? refuse('订单商品不存在')
}

const findCase = (member: Member, id: number | string) =>
  refunds(member).find(({ line }) => line.id === Number(id)) ?? refuse('没有找到售后申请')

/** An order line for which a refund can be requested now. */
function refundableLine(member: Member, id: number | string) {
  const { order, line } = findLine(member, id)
  if (order.status === OrderStatus.unpaid || order.status === OrderStatus.cancelled) refuse('当前订单不能申请售后')
  const reason = order.final?.(line)
  if (reason) refuse(reason)
  if (isUnfinishedGroup(order) && !order.active) refuse('还未开奖，未拼中会自动退款')
  const { none, refused } = RefundStatus
  if (line.refund_status !== none && line.refund_status !== refused) refuse('该商品已申请售后')
  return { order, line }
}

/** Requests a refund, unless there is one for the order line already. */
export function requestRefund(member: Member, id: number | string, wish: RefundWish) {
  const { order, line } = refundableLine(member, id)
  const requested = openCase(order, line, wish)
  allCases().unshift(requested)
  showBuyer(requested)
}

const goodsOf = ({ goods_id, goods_info: { name, pic_url, attr_list } }: OrderItem) => ({
  name,
  pic_url,
  attr_list: attr_list.map(({ attr_name }, index) => ({
    attr_group_name: findGoods(goods_id).attributes[index]?.name ?? '规格',
    attr_name,
  })),
})

answer(orderApi.refundOptions, ({ order_detail_id }, { member }) => {
  const { order, line } = refundableLine(member, order_detail_id)
  return {
    detail: {
      order_detail_id: line.id,
      refund_price: refundAmount(order, [line]),
      refund_reason_list: reasonsFor(line),
      goods_info: goodsOf(line),
    },
  }
})

/** Cancels an order for the member who sold it. The client names one line and means the whole order. */
function cancelSale(member: Member, lineId: number) {
  const sale =
    everyOrder().find(({ seller, detail }) => seller() === member && detail!.some(({ id }) => id === Number(lineId))) ??
    refuse('订单不存在')
  if (sale.status !== OrderStatus.unsent && sale.status !== OrderStatus.sent) refuse('订单当前不能取消')
  if (sale.status === OrderStatus.sent && sale.detailExpress) refuse('商品已寄出，不能取消')
  cancelOrder(sale)
}

answer(orderApi.requestRefund, ({ order_detail_id, type, is_receipt, reason, remark, pic_list }, visit) => {
  if (reason === CANCELLED_BY_SELLER) {
    cancelSale(visit.member, order_detail_id)
    visit.msg = '订单已取消，款项已退回买家'
    return null
  }
  const { line, order } = findLine(visit.member, order_detail_id)
  if (!reasonsFor(line).includes(reason)) refuse('请选择退款原因')
  const returns = Number(type) === RefundType.withReturn
  if (returns && order.status < OrderStatus.sent) refuse('商品还没有发出，无需退货')
  if (returns && line.sign === 'booking') refuse('服务无需退货，请选择退款')
  const isReceived = returns || Number(is_receipt) === 1
  const pictures = Array.isArray(pic_list) ? pic_list : []
  requestRefund(visit.member, order_detail_id, { returns, isReceived, reason, remark, pic_list: pictures })
  visit.msg = '提交成功'
  return null
})

answer(orderApi.refunds, ({ page, limit }, { member }) =>
  pageOf(
    refunds(member).map(({ line, price }) => ({
      order_detail_id: line.id,
      status_text: statusTexts[line.refund_status]!,
      refund_price: price,
      detail: [line],
    })),
    page,
    limit,
  ),
)

answer(orderApi.refund, ({ order_detail_id }, { member }) => {
  const refund = findCase(member, order_detail_id)
  const { id, line, express, express_no, returnAddress, reason, price, created_at, order_no, refusal, done } = refund
  return {
    detail: {
      id,
      status_text: [statusTexts[line.refund_status], refusal].filter(Boolean).join('：'),
      sign: refund.order.order_source,
      // A product that was handed back in person needs no parcel.
      is_send: done.sent || done.received ? 1 : 0,
      order_detail: { refund_status: line.refund_status },
      express,
      express_no,
      refund: returnAddress,
      goods_list: [line],
      reason,
      refund_price: price,
      created_at,
      order_no,
    },
  }
})

answer(orderApi.couriers, () => ({ list: couriers.map(name => ({ name })) }))

answer(orderApi.sendBack, ({ id, express, express_no }, visit) => {
  const refund = refunds(visit.member).find(entry => entry.id === Number(id)) ?? refuse('没有找到售后申请')
  if (nextSteps(refund)[0] !== 'sent') refuse('当前售后不需要寄回商品')
  if (!couriers.includes(express)) refuse('请选择快递公司')
  if (!/^[\w-]{6,30}$/.test(express_no)) refuse('请填写正确的快递单号')
  Object.assign(refund, { express, express_no })
  takeStep(refund, 'sent')
  visit.msg = '提交成功'
  return null
})

/** The supply chain's codes are 10, 20, 30 and so on. */
const options = (...names: string[]) => names.map((name, index) => ({ code: String((index + 1) * 10), name }))

const WITH_RETURN = '退货'
const questions = {
  reasonsType: options('不想要了', '质量问题', '发错货', '与描述不符'),
  serviceType: options(WITH_RETURN, '仅退款'),
  pickType: options('上门取件', '客户发货'),
  packageType: options('无包装', '包装完整', '包装破损'),
}

answer(supplyRefundApi.options, ({ order_detail_id }, { member }) => {
  const { order, line } = refundableLine(member, order_detail_id)
  return {
    detail: { order_detail_id: line.id, refund_price: refundAmount(order, [line]), goods_info: goodsOf(line) },
    refund: { ...questions, needVoucher: true },
  }
})

answer(supplyRefundApi.submit, (ask, visit) => {
  const { order_detail_id, reasonsTypeCode, serviceTypeCode, reasonsDescription, vouchers } = ask
  const reason = questions.reasonsType.find(({ code }) => code === String(reasonsTypeCode)) ?? refuse('请选择退款原因')
  if (!reasonsDescription) refuse('请填写退款说明')
  const pic_list = JSON.parse(vouchers) as string[]
  if (!pic_list.length) refuse('请上传凭证')
  const service = questions.serviceType.find(({ code }) => code === String(serviceTypeCode))
  const returns = service?.name === WITH_RETURN
  const wish = { returns, isReceived: true, reason: reason.name, remark: reasonsDescription, pic_list }
  requestRefund(visit.member, order_detail_id, wish)
  visit.msg = '提交成功'
  return null
})

const supplyStatus: Record<number, number | undefined> = {
  [RefundStatus.requested]: SupplyRefundStatus.requested,
  [RefundStatus.approved]: SupplyRefundStatus.approved,
  [RefundStatus.awaitingReturn]: SupplyRefundStatus.approved,
  [RefundStatus.refunded]: SupplyRefundStatus.paid,
  [RefundStatus.refused]: SupplyRefundStatus.refused,
}
answer(supplyRefundApi.detail, ({ order_detail_id }, { member }) => {
  const { reason, price, line, order_no } = findCase(member, order_detail_id)
  return {
    reasonsTypeCode: reason,
    goodsFee: cents(price),
    num: line.num,
    orderSn3: order_no,
    status: supplyStatus[line.refund_status] ?? SupplyRefundStatus.unprocessed,
  }
})
