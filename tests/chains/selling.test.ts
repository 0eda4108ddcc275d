import { expect, it } from 'vitest'
import { addresses } from '../../mall/addresses'
import { chains, ordersOf } from '../../mall/chains/chains'
import { MINUTE, now } from '../../mall/clock'
import { holding, move } from '../../mall/ledger'
import { findMember, type Member } from '../../mall/members'
import { orders, pickupCode, findOrder } from '../../mall/orders'
import { chainApi, CANCELLED_BY_SELLER } from '../../src/server/chain'
import { orderApi, OrderStatus } from '../../src/server/order'
import { paymentApi } from '../../src/server/payment'
import { open } from '../phone'
import { say } from './say'

const [organiser, buyer, stranger] = ['2', '5', '6'].map(end => findMember(`1380000000${end}`)!) as [
  Member,
  Member,
  Member,
]

const [chain] = chains()
const { goods } = chain!.goods[0]!
const { id: sku } = goods.skus[0]!

async function buy(send_type: 'express' | 'offline', num = 1) {
  addresses(buyer).push({ ...addresses(findMember('13800000001')!)[0]! })
  const line = { id: goods.id, goods_attr_id: sku, num, cart_id: 0, minimum_num: 1, restriction_num: 5 }
  const list = [{ mch_id: 0 as const, goods_list: [line], remark: '' as const, send_type, delivery: [{ send_type }] }]
  const store_id = send_type === 'offline' ? chain!.delivery.pick_up_id : 0
  const ask = { list, relay_id: chain!.id, store_id, relay_type: 1, user_address_id: 0 }
  const { data, msg } = await say(buyer, chainApi.submit, ask)
  if (!data) return { msg }
  const paid = await say(buyer, paymentApi.pay, {
    union_id: data.queue_id,
    pay_type: 'balance',
    transaction_password: '123456',
  })
  expect(paid.msg).toBe('ok')
  return { id: data.order_id, bought: findOrder(buyer, data.order_id) }
}

it("pays the seller once the buyer's pickup code was entered, and refuses wrong codes and other members", async () => {
  const [had, earned] = [holding(buyer, 'balance'), holding(organiser, 'income')]
  const { id, bought } = await buy('offline', 2)
  expect(holding(buyer, 'balance')).toBe(had - 90)
  expect(holding(organiser, 'income')).toBe(earned)

  // The seller must not get the pickup code, nor the token it is made from.
  const { data } = await say(organiser, orderApi.detail, { id: id! })
  expect(JSON.stringify(data)).not.toContain(bought!.token)
  expect(JSON.stringify(data)).not.toContain(pickupCode(bought!))
  expect((await say(stranger, orderApi.detail, { id: id! })).msg).toBe('订单不存在')

  const pick_code = pickupCode(bought!)
  expect((await say(organiser, chainApi.handOver, { id: id!, pick_code: '1' })).msg).toBe('提货码不正确')
  expect((await say(buyer, chainApi.handOver, { id: id!, pick_code })).msg).toBe('订单不存在')
  expect((await say(organiser, chainApi.handOver, { id: id!, pick_code })).msg).toBe('核销成功')
  expect((await say(organiser, chainApi.handOver, { id: id!, pick_code })).msg).toBe('订单当前不能核销')
  await say(organiser, chainApi.settings, undefined)
  expect(holding(organiser, 'income')).toBe(earned + 90)
  // Self-sold products don't count for the mall's programmes.
  expect(orders(buyer)).not.toContain(bought)
})

it('shows a pickup order to buyer and seller with the pickup code, and offers the buyer no return', async () => {
  let phone = await open('plugins3/Solitaire/order/order?status=2')
  await phone.tap('奶油草莓 两斤装')
  await phone.sees('自提点名称')
  await phone.sees('提货码')
  expect(phone.text()).not.toMatch(/退换|确认收货/)
  phone.offline = true
  await phone.tap('提货码')
  await phone.sees(/请把提货码告诉卖家 \d+/)
  phone.offline = false

  phone = await open('plugins3/Solitaire/seller_order/seller_order')
  await phone.tap('提货管理')
  await phone.tap('确定提货')
  await phone.sees('核销商品')
})

it('shows an order as completed after the buyer has closed the pickup code', async () => {
  const { id, bought } = await buy('offline')
  const phone = await open(`plugins3/Solitaire/order/orderDetails?orderId=${id}&deliveryType=2&relayType=1`, {
    as: buyer.mobile,
  })
  await phone.tap('提货码')
  await phone.sees('出示二维码取货')
  await say(organiser, chainApi.handOver, { id: id!, pick_code: pickupCode(bought!) })
  await phone.back()
  await phone.sees('已完成')
})

it('refunds the buyer and restores the stock when the seller cancels', async () => {
  const [had, stock, earned] = [holding(buyer, 'balance'), goods.skus[0]!.stock, holding(organiser, 'income')]
  const { id, bought } = await buy('express')
  expect(goods.skus[0]!.stock).toBe(stock - 1)
  const wish = {
    type: 1,
    is_receipt: 0,
    reason: CANCELLED_BY_SELLER,
    remark: '',
    refund_price: '45',
    refund_type: 0,
  } as const
  const order_detail_id = bought!.detail![0]!.id
  expect((await say(buyer, chainApi.cancel, { ...wish, order_detail_id, pic_list: [] })).msg).toBe('订单不存在')
  const phone = await open('plugins3/Solitaire/seller_order/seller_order', { as: organiser.mobile })
  await phone.tap('取消订单')
  await phone.tap('确定')
  await phone.rests()
  expect(findOrder(buyer, id!)).toMatchObject({ status: OrderStatus.cancelled })
  expect([holding(buyer, 'balance'), goods.skus[0]!.stock, holding(organiser, 'income')]).toEqual([had, stock, earned])
})

it('ships an order, and pays the seller once the buyer confirms receipt', async () => {
  move(buyer, 'balance', 45, '余额充值', 'recharge')
  const earned = holding(organiser, 'income')
  const { bought } = await buy('express')
  let phone = await open('plugins3/Solitaire/seller_order/seller_order', { as: organiser.mobile })
  await phone.tap('添加物流')
  await phone.type('快递单号', 'JF20260101')
  await phone.tap('快递公司')
  await phone.tap('捷风速运')
  await phone.leaveAndReload()
  await phone.tap('保存')
  await phone.sees('查看物流')
  expect(bought!.detailExpress).toMatchObject([{ express: '捷风速运', express_no: 'JF20260101' }])
  phone = await open('plugins3/Solitaire/order/order?status=2', { as: buyer.mobile })
  await phone.tap('确认收货')
  await phone.tap('确认')
  await phone.rests()
  expect(holding(organiser, 'income')).toBe(earned + 45)
})

it('completes an order of a chain without delivery or pickup with the code', async () => {
  const before = chain!.delivery
  chain!.delivery = { ...before, open_postage: 0, open_pick_up: 0, pick_up_id: 0, default_delivery: 0 }
  const { id, bought } = await buy('offline')
  chain!.delivery = before
  const phone = await open(`plugins3/Solitaire/delivery/index?relayBoo=1&orderId=${id}`, { as: organiser.mobile })
  await phone.type('输入提货码', pickupCode(bought!))
  await phone.tap('核销商品')
  await phone.rests()
  expect(bought).toMatchObject({ status: OrderStatus.done })
})

it('counts earlier orders towards the purchase limit', async () => {
  expect((await buy('express', 4)).msg).toBe('奶油草莓 两斤装每人限购5份')
})

it('pays products of two merchants at once, and gives the organiser a tenth once they are received', async () => {
  const shared = chains().find(({ owner }) => owner === 4)!
  const recommender = findMember('13800000004')!
  const goods_list = shared.goods.map(({ goods: { id, skus } }) => ({
    id,
    goods_attr_id: skus[0]!.id,
    num: 1,
    cart_id: 0,
    minimum_num: 1,
    restriction_num: 9,
  }))
  const list = [{ mch_id: 0 as const, goods_list, remark: '' as const, send_type: 'express' as const, delivery: [] }]
  const rich = findMember('13800000001')!
  const ask = { list, relay_id: shared.id, store_id: 0, relay_type: 2, user_address_id: 0 }
  const { data } = await say(rich, chainApi.submit, ask)
  const worth = shared.goods.reduce((sum, one) => sum + Number(one.goods.skus[0]!.price), 0)
  const paid = await say(rich, paymentApi.pay, {
    union_id: data.queue_id,
    pay_type: 'balance',
    transaction_password: '123456',
  })
  expect(Number((paid.data as unknown as { amount: string }).amount)).toBeCloseTo(worth + 10)

  const earned = holding(recommender, 'income')
  const mine = (await say(rich, chainApi.orders, { status: OrderStatus.unsent, page: 1, limit: 10 })).data.list
  const bought = mine.filter(({ relayOrder }) => Array.isArray(relayOrder))
  expect(bought).toHaveLength(2)
  for (const { id } of bought) {
    await say(rich, orderApi.remindSend, { order_id: id })
    expect((await say(rich, chainApi.confirm, { order_id: id })).msg).toBe('确认收货成功')
  }
  await say(rich, chainApi.settings, undefined)
  expect(holding(recommender, 'income') - earned).toBeCloseTo(worth / 10, 1)
})

it('places orders of demo members in a new chain, one after the other', async () => {
  const own = chains().find(({ title }) => title.startsWith('多肉拼盘'))!
  const owner = findMember('13800000001')!
  own.startsAt = now() - 2 * MINUTE
  await say(owner, chainApi.settings, undefined)
  await say(owner, chainApi.settings, undefined)
  expect(ordersOf(own)).toHaveLength(1)
  own.startsAt = now() - 4 * MINUTE
  await say(owner, chainApi.settings, undefined)
  const { data } = await say(owner, chainApi.orders, {
    is_relay_user: 1,
    status: OrderStatus.unsent,
    page: 1,
    limit: 10,
  })
  expect(data.list.filter(({ order_no }) => ordersOf(own).some(one => one.order_no === order_no))).toHaveLength(2)
})

it("deletes a comment from a chain of one's own", async () => {
  const phone = await open('plugins3/Solitaire/details/details?relayId=2&releasedBoo=1')
  await phone.sees('周三几点可以来拿花？')
  await phone.tap('删除')
  await phone.tap('确定')
  await phone.misses('周三几点可以来拿花？')
})

it('keeps a comment when the phone reloads the page for the camera', async () => {
  const phone = await open('plugins3/Solitaire/details/details?relayId=1')
  await phone.tap('留言')
  await phone.type('快说说你的感想', '上周的很甜')
  await phone.leaveAndReload()
  await phone.tap('确认')
  await phone.sees('上周的很甜')
  expect(phone.asked(chainApi.comment)).toMatchObject([{ content: '上周的很甜' }])
})
