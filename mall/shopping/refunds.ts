import { huijuRefund } from '../../src/server/huiju-refund.ts'
import { type OrderItem, order } from '../../src/server/order.ts'
import { answer, pageOf, perMember, refuse } from '../answer.ts'
import { findGoods } from '../goods.ts'
import { move } from '../ledger.ts'
import type { Member } from '../members.ts'
import { type KeptOrder, now, orders, setStatus } from '../orders.ts'

/** One line whose money is asked back. */
interface Case {
  id: number
  order: KeptOrder
  line: OrderItem
  /** The goods go back, too. */
  returns: boolean
  price: string
  reason: string
  /** Received goods without a proof: the merchant says no. */
  doubtful: boolean
  created_at: string
  order_no: string
  express: string
  express_no: string
  /** When the buyer last did something. */
  since: number
}

const words: Record<number, string> = {
  10: '售后待处理',
  11: '退款已同意',
  12: '退款退货中',
  20: '已退款',
  21: '退款已拒绝',
}
const reasons = ['不想要了', '商品与描述不符', '质量问题', '少件或漏发', '包裹破损', '其他']
const couriers = ['迅达快递', '捷风速运', '云雀快运', '四方物流']
const warehouse = { address: '浙江省 杭州市 余杭区 仓前街道 良睦路 88 号 3 号仓 退货组', mobile: '13900000088' }

/** So long the merchant thinks about each step. */
const MERCHANT_TAKES = 5000

const kept = perMember<Case[]>(member => {
  const order = orders(member).find(({ status }) => status === 8)!
  const line = order.detail![0]!
  line.refund_status = 21
  return [openCase(order, line, { returns: false, reason: reasons[0]!, doubtful: true, at: now(-14 * 24 * 60) })]
})

function openCase(
  of: KeptOrder,
  line: OrderItem,
  { at = now(), ...ask }: Pick<Case, 'returns' | 'reason' | 'doubtful'> & { at?: string },
): Case {
  return {
    ...ask,
    id: line.id,
    order: of,
    line,
    price: priceOf(of, line),
    created_at: at,
    order_no: `T${of.order_no.slice(1)}${line.id}`,
    express: '',
    express_no: '',
    since: Date.now(),
  }
}

/** The line's share of what was paid, never more. */
const priceOf = ({ total_pay_price, total_goods_original_price }: KeptOrder, { goods_info }: OrderItem) =>
  (
    Math.floor(
      (Number(total_pay_price) * Number(goods_info.total_original_price) * 100) / Number(total_goods_original_price) +
        1e-6,
    ) / 100
  ).toFixed(2)

/** The merchant's steps that are due since somebody last looked. */
export function refunds(member: Member): Case[] {
  for (const one of kept(member)) {
    const { line, since, returns, doubtful, express_no } = one
    if (Date.now() - since < MERCHANT_TAKES) continue
    if (line.refund_status === 10 && doubtful) settle(line, 21)
    else if (line.refund_status === 10 && returns) settle(line, 12)
    else if (line.refund_status === 10 || (line.refund_status === 12 && express_no)) {
      settle(line, 20)
      move(member, 'balance', Number(one.price), '订单退款', 'refund', one.order_no)
      if (one.order.detail!.every(({ refund_status }) => refund_status === 20)) setStatus(one.order, 7)
    }
  }
  return kept(member)
}

/** A line that the merchant keeps goes on with its order. */
function settle(line: OrderItem, state: 10 | 12 | 20 | 21) {
  line.refund_status = state
  line.diy_refund_status = { 10: 1, 12: 3, 20: 5, 21: 0 }[state]
}

function findLine(member: Member, id: number | string) {
  const all = orders(member).flatMap(of => of.detail!.map(line => ({ of, line })))
  return all.find(({ line }) => line.id === Number(id)) ?? refuse('订单商品不存在')
}

const findCase = (member: Member, id: number | string) =>
  refunds(member).find(({ line }) => line.id === Number(id)) ?? refuse('没有找到售后申请')

function refundable(member: Member, id: number | string) {
  const found = findLine(member, id)
  if (found.of.status === 0 || found.of.status === 5) refuse('当前订单不能申请售后')
  if (![0, 21].includes(found.line.refund_status)) refuse('该商品已申请售后')
  return found
}

function ask(member: Member, id: number | string, wish: Pick<Case, 'returns' | 'reason' | 'doubtful'>) {
  const { of, line } = refundable(member, id)
  const before = refunds(member).findIndex(one => one.line === line)
  if (before >= 0) kept(member).splice(before, 1)
  kept(member).unshift(openCase(of, line, wish))
  settle(line, 10)
}

const goodsOf = ({ goods_id, goods_info: { name, pic_url, attr_list } }: OrderItem) => ({
  name,
  pic_url,
  attr_list: attr_list.map(({ attr_name }, at) => ({
    attr_group_name: findGoods(goods_id).attributes[at]?.name ?? '规格',
    attr_name,
  })),
})

answer(order.refundData, ({ order_detail_id }, { member }) => {
  const { of, line } = refundable(member, order_detail_id)
  return {
    detail: {
      order_detail_id: line.id,
      refund_price: priceOf(of, line),
      refund_reason_list: reasons,
      goods_info: goodsOf(line),
    },
  }
})

answer(order.refundSubmit, ({ order_detail_id, type, is_receipt, reason, pic_list }, visit) => {
  if (!reasons.includes(reason)) refuse('请选择退款原因')
  const returns = Number(type) === 1
  ask(visit.member, order_detail_id, {
    returns,
    reason,
    doubtful: !returns && Number(is_receipt) === 1 && !pic_list.length,
  })
  visit.msg = '提交成功'
  return null
})

answer(order.refundList, ({ page, limit }, { member }) =>
  pageOf(
    refunds(member).map(({ line, price }) => ({
      order_detail_id: line.id,
      status_text: words[line.refund_status]!,
      refund_price: price,
      detail: [line],
    })),
    page,
    limit,
  ),
)

answer(order.refundDetail, ({ order_detail_id }, { member }) => {
  const found = findCase(member, order_detail_id)
  const { id, line, express, express_no, reason, price, created_at, order_no } = found
  return {
    detail: {
      id,
      status_text: words[line.refund_status]!,
      sign: found.order.order_source,
      is_send: express_no ? 1 : 0,
      order_detail: { refund_status: line.refund_status },
      express,
      express_no,
      refund: warehouse,
      goods_list: [line],
      reason,
      refund_price: price,
      created_at,
      order_no,
    },
  }
})

answer(order.express_list, () => ({ list: couriers.map(name => ({ name })) }))

answer(order.refundSend, ({ id, express, express_no }, visit) => {
  const found = findCase(visit.member, id)
  if (found.line.refund_status !== 12) refuse('当前售后不需要寄回商品')
  if (!couriers.includes(express)) refuse('请选择快递公司')
  if (!/^[\w-]{6,30}$/.test(express_no)) refuse('请填写正确的快递单号')
  Object.assign(found, { express, express_no, since: Date.now() })
  visit.msg = '提交成功'
  return null
})

const options = (...names: string[]) => names.map((name, at) => ({ code: String((at + 1) * 10), name }))

const questions = {
  reasonsType: options('不想要了', '质量问题', '发错货', '与描述不符'),
  serviceType: options('退货', '换货', '维修'),
  pickType: options('上门取件', '客户发货'),
  packageType: options('无包装', '包装完整', '包装破损'),
}

answer(huijuRefund.toRefundSubmit, ({ order_detail_id }, { member }) => {
  const { of, line } = refundable(member, order_detail_id)
  return {
    detail: { order_detail_id: line.id, refund_price: priceOf(of, line), goods_info: goodsOf(line) },
    refund: { ...questions, needVoucher: true },
  }
})

answer(huijuRefund.doRefundSubmit, ({ order_detail_id, reasonsTypeCode, reasonsDescription, vouchers }, visit) => {
  const reason = questions.reasonsType.find(({ code }) => code === String(reasonsTypeCode)) ?? refuse('请选择退款原因')
  if (!reasonsDescription) refuse('请填写退款说明')
  if (!(JSON.parse(vouchers) as string[]).length) refuse('请上传凭证')
  ask(visit.member, order_detail_id, { returns: true, reason: reason.name, doubtful: false })
  visit.msg = '提交成功'
  return null
})

answer(huijuRefund.refundDetail, ({ order_detail_id }, { member }) => {
  const { reason, price, line, order_no } = findCase(member, order_detail_id)
  return {
    reasonsTypeCode: reason,
    goodsFee: Math.round(Number(price) * 100),
    num: line.num,
    orderSn3: order_no,
    status: { 10: 1, 12: 2, 20: 4, 21: 3 }[line.refund_status] ?? 0,
  }
})
