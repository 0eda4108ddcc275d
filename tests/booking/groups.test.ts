import { afterEach, expect, it, vi } from 'vitest'
import '../../mall/http'
import { addresses } from '../../mall/addresses'
import { dispatch } from '../../mall/answer'
import { findGoods } from '../../mall/goods'
import { holding } from '../../mall/ledger'
import { findMember, logIn, type Member } from '../../mall/members'
import { findOrder } from '../../mall/orders'
import type { Entry } from '../../src/server/endpoint'
import { groupBuyApi, GroupStatus } from '../../src/server/group-buy'
import { orderApi, OrderStatus } from '../../src/server/order'
import { paymentApi } from '../../src/server/payment'
import { paymentAppApi } from '../../src/server/payment-app'

afterEach(() => vi.restoreAllMocks())

async function say<Ask extends object, Reply>(member: Member, to: Entry<Ask, Reply>, ask: Ask) {
  const { data, msg } = await dispatch(to, ask, { 'x-access-token': logIn(member) })
  return { data: data as Reply, msg }
}

/** Orders these goods for a group and opens the payment app. */
async function take(member: Member, id: number, goods_attr_id: number, active_id = '') {
  addresses(member).push({ ...addresses(findMember('13800000001')!)[0]! })
  const goods_list = [{ id, goods_attr_id, num: 1, cart_id: 0 }]
  const list = [{ mch_id: 0, goods_list, use_coupon_list: [], remark: '', delivery: [{ send_type: 'express' }] }]
  const { data: placed } = await say(member, groupBuyApi.submit, { list, use_score: 0, active_id })
  const { data: payload } = await say(member, paymentApi.pay, { union_id: placed.queue_id, pay_type: 'wechat' })
  const pay = () => say(member, paymentAppApi.confirm, { order: String(payload.package) })
  return { bought: findOrder(member, placed.order_id), pay }
}

/** Opens a group for these goods and pays. */
async function begin(member: Member, id: number, goods_attr_id: number) {
  const { bought, pay } = await take(member, id, goods_attr_id)
  await pay()
  return bought
}

const pass = (minutes: number) => vi.spyOn(Date, 'now').mockReturnValue(Date.now() + minutes * 60_000)

const member = findMember('13800000008')!

it('ships the orders of a group once it is full', async () => {
  const bought = await begin(member, 2, 201)
  const id = bought.active!.id
  expect(await say(member, orderApi.remindSend, { order_id: bought.id })).toMatchObject({
    msg: '提醒成功，成团后发货',
  })
  expect(await say(member, groupBuyApi.preview, wish(id))).toMatchObject({ msg: '您已在该团中，邀请好友一起拼吧' })
  // Another member joins.
  pass(6)
  expect((await say(member, groupBuyApi.group, { id })).data).toMatchObject({
    status: GroupStatus.complete,
    is_self: 1,
  })
  pass(2)
  await say(member, groupBuyApi.group, { id })
  expect(findOrder(member, bought.id)).toMatchObject({ status: OrderStatus.sent })
})

const wish = (id: number) => ({
  list: [{ mch_id: 0, goods_list: [{ id: 2, goods_attr_id: 201, num: 1, cart_id: 0 }], use_coupon_list: [] }],
  user_address_id: 0,
  use_score: 0,
  active_id: String(id),
})

it('frees the place of a member who asks for a refund', async () => {
  const bought = await begin(member, 2, 201)
  const order_detail_id = bought.detail![0]!.id
  const wish = { type: '0', is_receipt: '0', refund_price: '', refund_type: 0, remark: '', pic_list: [] }
  await say(member, orderApi.requestRefund, { ...wish, order_detail_id, reason: '不想要了' })
  pass(1)
  await say(member, orderApi.refund, { order_detail_id })
  expect(bought.status).toBe(OrderStatus.refunded)
  const { data } = await say(member, groupBuyApi.group, { id: bought.active!.id })
  expect(data).toMatchObject({ status: GroupStatus.open, activeItems: [] })
})

it('refunds a group that has expired', async () => {
  const before = holding(member, 'balance')
  const bought = await begin(member, 7, 701)
  pass(25 * 60)
  expect((await say(member, groupBuyApi.group, { id: bought.active!.id })).data).toMatchObject({
    status: GroupStatus.failed,
  })
  expect(bought.status).toBe(OrderStatus.cancelled)
  // Other movements change the balance on that day, too, so look for the refund in the ledger.
  expect(holding(member, 'balance')).toBeGreaterThanOrEqual(before + Number(bought.total_pay_price) - 0.001)
})

it('sells the last place once, though two pay for it', async () => {
  const { active } = await begin(member, 2, 201)
  const id = String(active!.id)
  const first = await take(findMember('13800000006')!, 2, 201, id)
  const second = await take(findMember('13800000007')!, 2, 201, id)
  await first.pay()
  expect(await second.pay()).toMatchObject({ msg: '该团已满员，订单已取消，没有扣款' })
  expect([first.bought.status, second.bought.status]).toEqual([OrderStatus.unsent, OrderStatus.cancelled])
})

it('shows group orders of goods that are off sale', async () => {
  const bought = await begin(member, 7, 701)
  findGoods(7).isOffShelf = true
  pass(6)
  await say(member, orderApi.list, { status: '', page: 1, limit: 10 })
  expect(findOrder(member, bought.id).now_group_buy_status).toBe(GroupStatus.open)
})

it('refuses group orders before and after the offer', async () => {
  const soon = async () => (await say(member, groupBuyApi.list, { status: 0, page: 1 })).data.list[0]!.group_buy_goods
  const { goods_id } = await soon()
  const detail = async () => (await say(member, groupBuyApi.detail, { id: goods_id })).msg
  expect(await detail()).toMatch(/小时\d+分钟后开抢$/)
  pass(23 * 60)
  expect((await soon()).start_at_format).toMatch(/^(1小时0|0小时59)分$/)
  pass(61)
  expect(await detail()).toBe('ok')
  pass(30 * 24 * 60)
  expect(await detail()).toBe('该商品没有拼团活动')
})
