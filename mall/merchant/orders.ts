import {
  Agreement,
  type Buyer,
  deskApi,
  type DeskRefund,
  DeskRefundStatus,
  type DeskLine,
  type DeskOrder,
  type FullDeskRefund,
  type FullReturnAddress,
} from '../../src/server/merchant.ts'
import { type OrderItem, OrderStatus, ParcelType } from '../../src/server/order.ts'
import { RefundType } from '../../src/server/refund.ts'
import { answer, pageOf, perMember, refuse } from '../answer.ts'
import { timeOf } from '../clock.ts'
import { memberById, initialMembers } from '../members.ts'
import { type Merchant, merchants } from '../merchants.ts'
import { yuan } from '../money.ts'
import { linePrice } from '../order-book.ts'
import { hasOpenRefund, type KeptOrder, orders, ship, soldBy } from '../orders.ts'
import { requestRefund, type Case, claims, couriers, deskState, nextSteps, takeStep } from '../shopping/refunds.ts'

/**
 * Refund requests from two members, created when the merchant first opens the list, so that there is something to
 * decide.
 */
const openSampleRequests = perMember<void, Merchant>(merchant => {
  const wishes = [
    { returns: true, isReceived: true, reason: '质量问题', remark: '边上有一道裂纹，想退货。', pic_list: [] },
    { returns: false, isReceived: false, reason: '不想要了', remark: '', pic_list: [] },
  ]
  for (const [index, member] of initialMembers.slice(-2).entries()) {
    const bought = orders(member).find(({ status, seller }) => status === OrderStatus.unsent && seller() === merchant)
    if (bought) requestRefund(member, bought.detail![0]!.id, wishes[index]!)
  }
})

function requestsOf(merchant: Merchant) {
  openSampleRequests(merchant)
  return claims(merchant)
}

/** The desk's times are seconds since 1970, those of buyers' orders are texts. */
const seconds = (text: string) => (text ? timeOf(text) : '')

function lineOf(order: KeptOrder, line: OrderItem): DeskLine {
  const { name, pic_url, attr_list, total_original_price } = line.goods_info
  return {
    id: line.id,
    refund_status: line.refund_status,
    unit_price: total_original_price,
    total_price: yuan(linePrice(order, line)),
    goods_info: { name, pic_url, num: line.num, attr_list: attr_list.map(({ attr_name }) => ({ attr_name })) },
  }
}

function buyerOf(order: KeptOrder): Buyer {
  const { id, nickname, avatar, mobile } = memberById(order.buyer)
  return { id, nickname, avatar_url: avatar, mobile }
}

const deskOrderOf = (order: KeptOrder): DeskOrder => ({
  id: order.id,
  order_no: order.order_no,
  status: order.status,
  created_at: seconds(order.created_at) as never,
  pay_at: seconds(order.pay_at) as never,
  remark: order.remark,
  name: order.name,
  mobile: order.mobile,
  address: order.address,
  express: order.detailExpress?.[0]?.express,
  express_no: order.detailExpress?.[0]?.express_no,
  score_deduction_price: order.score_deduction_price,
  coupon_discount_price: order.coupon_discount_price,
  total_pay_price: order.total_pay_price,
  detail: order.detail!.map(line => lineOf(order, line)),
  user_data: buyerOf(order),
})

function deskRefundOf(request: Case): DeskRefund {
  const { id, order, order_no, returns, isReceived, price, line, returnAddress, done } = request
  return {
    id,
    order_no,
    ...deskState(request),
    type: returns ? RefundType.withReturn : RefundType.refundOnly,
    is_receipt: isReceived ? 1 : 0,
    refund_price: price,
    reality_refund_price: done.paid ? price : '0.00',
    address_id: returnAddress.id,
    detail: [lineOf(order, line)],
  }
}

/** The tab that lists a request: goods on their way back wait for the merchant, whatever its status says. */
const tabOf = ({ status, is_send }: DeskRefund) =>
  is_send && status === DeskRefundStatus.awaitingReturn ? DeskRefundStatus.awaitingMerchant : status

const isAbout = (keyword: string, { order_no, detail = [] }: DeskOrder | DeskRefund) =>
  order_no.includes(keyword) || detail.some(({ goods_info }) => goods_info.name.includes(keyword))

/** Orders that the merchant hasn't deleted. Deleted ones still count in the figures. */
const listedOrders = (merchant: Merchant) => soldBy(merchant).filter(({ hiddenFrom }) => !hiddenFrom.includes('seller'))

answer(deskApi.orders, (ask, { merchant }) => {
  const { page, limit, status, refund_status } = ask
  const keyword = String(ask.keyword)
  const requests = requestsOf(merchant)
  if ((ask.order_type as string) === 'refund_order') {
    const matching = requests
      .map(deskRefundOf)
      .filter(request => Number(refund_status) < 0 || tabOf(request) === Number(refund_status))
    return pageOf(
      matching.filter(request => isAbout(keyword, request)),
      page,
      limit,
    ) as never
  }
  const matching = listedOrders(merchant).filter(order => Number(status) < 0 || order.status === Number(status))
  return pageOf(
    matching
      .toSorted((a, b) => b.created_at.localeCompare(a.created_at))
      .map(deskOrderOf)
      .filter(order => isAbout(keyword, order)),
    page,
    limit,
  )
})

const findSold = (merchant: Merchant, id: number) =>
  listedOrders(merchant).find(order => order.id === Number(id)) ?? refuse('订单不存在')

answer(deskApi.order, ({ id }, { merchant }) => ({ detail: deskOrderOf(findSold(merchant, id)) }))

answer(deskApi.ship, ({ order_id, is_express, express, express_no, remarksValue }, { merchant }) => {
  const order = findSold(merchant, order_id)
  if (order.status !== OrderStatus.unsent) refuse('订单当前不能发货')
  if (hasOpenRefund(order)) refuse('买家已申请售后，请先处理')
  if (Number(is_express)) {
    if (!express || !couriers.includes(express)) refuse('请选择快递公司')
    if (!/^[\w-]{6,30}$/.test(express_no)) refuse('请填写正确的快递单号')
    ship(order, undefined, { express, express_no, express_content: remarksValue })
  } else {
    const express_content = remarksValue || '商家自行配送，请留意电话'
    ship(order, undefined, {
      send_type: ParcelType.other,
      express: '',
      express_no: '',
      express_code: '',
      express_content,
    })
  }
  return null
})

answer(deskApi.removeOrder, ({ order_id }, { merchant }) => {
  const order = findSold(merchant, order_id)
  if (order.status !== OrderStatus.done) refuse('订单当前不能删除')
  order.hiddenFrom.push('seller')
  return null
})

const findRequest = (merchant: Merchant, id: number) =>
  requestsOf(merchant).find(request => request.id === Number(id)) ?? refuse('没有找到售后申请')

answer(deskApi.refund, ({ id }, { merchant }): { detail: FullDeskRefund } => {
  const request = findRequest(merchant, id)
  const { order, created_at, done, reason, remark, pic_list, express, express_no } = request
  const { score_deduction_price, coupon_discount_price, total_pay_price } = order
  return {
    detail: {
      ...deskRefundOf(request),
      created_at: seconds(created_at),
      confirm_at: done.agreed ? Math.floor(done.agreed / 1000) : '',
      reason,
      remark,
      pic_list,
      express,
      express_no,
      user_data: buyerOf(order),
      order: { score_deduction_price, coupon_discount_price, total_pay_price },
    },
  }
})

answer(deskApi.decide, ({ order_refund_id, is_agree, address_id }, visit) => {
  const request = findRequest(visit.merchant, order_refund_id)
  if (Number(is_agree) === Agreement.no) {
    takeStep(request, 'refused')
    visit.msg = '已拒绝'
    return null
  }
  // Goods that weren't sent may have been handed back in person.
  const next = nextSteps(request).find(step => step !== 'sent')
  if (!next) refuse('当前售后不能进行此操作')
  if (next === 'agreed') {
    const address =
      returnAddresses(visit.merchant).find(({ id }) => id === Number(address_id)) ?? refuse('请选择退货地址')
    request.returnAddress = {
      id: address.id,
      address: `${textOf(address)} ${address.address_detail} ${address.name}`,
      mobile: address.mobile,
    }
  }
  takeStep(request, next)
  visit.msg = { agreed: '已同意', received: '确认收货成功', paid: '退款成功', refused: '' }[next]
  return null
})

answer(deskApi.receiveReturn, ({ refund_order_id }, { merchant }) => {
  takeStep(findRequest(merchant, refund_order_id), 'received')
  return null
})

const textOf = ({ address: { province, city, district } }: FullReturnAddress) =>
  [province, city, district].filter(Boolean).join(' ')

/** The number of merchants at the start of the demo mall. They have a return address; later ones add their own. */
const INITIAL_MERCHANTS = 3

const returnAddresses = perMember<FullReturnAddress[], Merchant>(merchant =>
  merchants.indexOf(merchant) < INITIAL_MERCHANTS
    ? [
        {
          id: 1,
          store_id: merchant.id,
          name: '退货组',
          mobile: '13900000088',
          address: { province: '浙江省', city: '杭州市', district: '余杭区' },
          address_detail: '良睦路 88 号 3 号仓',
        },
      ]
    : [],
)

const findAddress = (merchant: Merchant, id: number) =>
  returnAddresses(merchant).find(address => address.id === Number(id)) ?? refuse('地址不存在')

answer(deskApi.returnAddresses, (_, { merchant }) =>
  returnAddresses(merchant).map(record => ({ ...record, address: textOf(record).replaceAll(' ', '') })),
)
answer(deskApi.returnAddress, ({ id }, { merchant }) => findAddress(merchant, id))

answer(deskApi.saveReturnAddress, ({ id, name, mobile, address, address_detail }, { merchant }) => {
  if (!name) refuse('请输入收货人姓名')
  if (!/^1\d{10}$/.test(mobile)) refuse('请输入正确的手机号码')
  const [province = '', city = '', district = ''] = address.split(',')
  if (!province) refuse('请选择城市')
  if (!address_detail) refuse('请输入详细的地址')
  const addresses = returnAddresses(merchant)
  const saved = { name, mobile, address: { province, city, district }, address_detail }
  if (Number(id)) Object.assign(findAddress(merchant, id), saved)
  else addresses.push({ ...saved, id: Math.max(0, ...addresses.map(({ id }) => id)) + 1, store_id: merchant.id })
  return null
})

answer(deskApi.removeReturnAddress, ({ id }, visit) => {
  const addresses = returnAddresses(visit.merchant)
  addresses.splice(addresses.indexOf(findAddress(visit.merchant, id)), 1)
  visit.msg = '删除成功'
  return null
})
