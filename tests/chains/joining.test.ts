import { expect, it, vi } from 'vitest'
import { answer } from '../../mall/answer'
import { findChain, joined } from '../../mall/chains/chains'
import { DAY, MINUTE, now, timeText } from '../../mall/clock'
import { addMember, findMember } from '../../mall/members'
import { findOrder } from '../../mall/orders'
import { chainApi, type ChainOrderAsk } from '../../src/server/chain'
import { OrderStatus } from '../../src/server/order'
import { open, until } from '../phone'
import { say } from './say'

const orders = () => [...joined.keys()].filter(({ buyer }) => buyer === 1).length

/** An unpaid order. */
async function placeOne() {
  const member = findMember('13800000001')!
  const { id, skus } = findChain(1).goods[0]!.goods
  const line = { id, goods_attr_id: skus[0]!.id, num: 1, cart_id: 0, minimum_num: 1, restriction_num: 5 }
  const send_type = 'express' as const
  const list = [{ mch_id: 0 as const, goods_list: [line], remark: '' as const, send_type, delivery: [{ send_type }] }]
  const ask = { list, relay_id: 1, store_id: 0, relay_type: 1, user_address_id: 0 }
  return findOrder(member, (await say(member, chainApi.submit, ask)).data.order_id)
}

it('adds the minimum quantity to the cart, and finds the order whose answer was lost', async () => {
  const phone = await open('plugins3/Solitaire/details/details?relayId=1')
  await phone.rests()
  await phone.tap('加入阳光青提 一串')
  await phone.rests()
  expect(phone.asked(chainApi.addToCart)).toMatchObject([{ num: 2 }])

  await phone.tap('去结算')
  await phone.rests()
  expect(phone.text()).toContain('共3件')
  const before = orders()
  phone.deaf = true
  await phone.tap('立即支付')
  await phone.rests()
  phone.deaf = false
  await phone.tap('去查看')
  await phone.rests()
  expect(orders()).toBe(before + 1)
  expect(phone.text()).toContain('共3件 需付款')
  expect(phone.asked(chainApi.submit)).toHaveLength(1)
})

it('lets the buyer choose another delivery or quantity when the preview is refused', async () => {
  const { id, skus } = findChain(1).goods[0]!.goods
  const attr = skus[0]!.id
  await say(findMember('13800000001')!, chainApi.addToCart, { goods_id: id, attr, num: 1, relay_id: 1 })
  findChain(1).goods[0]!.restriction_num = 2
  Object.assign(findChain(1).delivery, { postage: '5.00', postage_free_money: String(2 * Number(skus[0]!.price)) })
  const phone = await open('plugins3/Solitaire/settlement/settlement?relayId=1')
  await phone.sees('每人限购2份')
  expect(phone.text()).toMatch(/快递.*自提点名称.*奶油草莓/)
  findChain(1).goods[0]!.restriction_num = 5
  await phone.tap('增加')
  await phone.sees('共2件')
  expect(phone.text()).not.toContain('每人限购')
  await phone.tap('快递')
  await phone.sees('免运费')
  await phone.tap('减少')
  await phone.sees(/运费 +¥5\.00/)
})

it('puts another product into the cart while the cart is still loading after the first one', async () => {
  const phone = await open('plugins3/Solitaire/details/details?relayId=1', { as: '13800000007' })
  await phone.rests()
  let isSlow = true
  Object.defineProperty(phone, 'hold', { get: () => isSlow && phone.calls.at(-1)!.path === chainApi.cart.path })
  await phone.tap('加入奶油草莓 两斤装')
  await phone.sees('加入购物车成功')
  isSlow = false
  await phone.tap('加入阳光青提 一串')
  await until(() => expect(phone.asked(chainApi.addToCart)).toHaveLength(2))
})

it('keeps delivery and quantities for a buyer who goes back for more products', async () => {
  const phone = await open('plugins3/Solitaire/details/details?relayId=1', { as: '13800000006' })
  await phone.tap('加入奶油草莓 两斤装')
  await phone.rests()
  await phone.tap('去结算')
  await phone.tap('快递')
  await phone.tap('增加')
  await phone.sees('共2件')
  await phone.rests()
  await phone.back()
  await phone.tap('加入阳光青提 一串')
  await phone.rests()
  await phone.tap('去结算')
  await phone.sees('共4件')
  await phone.sees('请先选择地址')
})

it('pays a new purchase by its queue and an older order by its token, then shows the paid order', async () => {
  const bought = await placeOne()
  const { id, purchase, token } = bought
  let phone = await open(`plugins3/Solitaire/payment/payment?queueId=${purchase}&orderId=${id}`)
  await phone.sees('余额支付')
  expect(phone.asked(chainApi.toPay)).toEqual([{ token: '', queue_id: purchase, order_id: id }])
  phone = await open('plugins3/Solitaire/order/order?status=0')
  await phone.tap('去付款')
  await phone.sees('余额支付')
  expect(phone.asked(chainApi.toPay)).toEqual([{ token, queue_id: 0, order_id: id }])
  await phone.back()
  await phone.tap(/^奶油草莓/)
  await phone.sees('订单详情')
  await phone.tap('去付款')
  await phone.tap('确认支付')
  await phone.typePassword()
  await phone.sees('订单详情')
  expect(bought).toMatchObject({ status: OrderStatus.unsent })
  expect(phone.address()).toContain(`orderId=${id}`)
  await phone.back()
  await phone.sees('我的订单')
})

it('opens the orders when the order was cancelled elsewhere', async () => {
  const bought = await placeOne()
  const phone = await open(`plugins3/Solitaire/payment/payment?queueId=${bought.purchase}&orderId=${bought.id}`)
  await phone.sees('余额支付')
  bought.status = OrderStatus.cancelled
  await phone.tap('确认支付')
  await phone.typePassword()
  await phone.sees('我的订单')
})

it('counts down to the cancellation of an unpaid order, then shows it as cancelled without asking the mall', async () => {
  const unpaid = await placeOne()
  unpaid.created_at = timeText(now() - DAY + 5 * MINUTE)
  let phone = await open('plugins3/Solitaire/order/order?status=0')
  await phone.sees(/剩 00时0[45]分\d\d秒 自动取消/)
  // The mall's clock is a moment behind.
  unpaid.created_at = timeText(now() - DAY)
  phone = await open('plugins3/Solitaire/order/order?status=0')
  await phone.sees('已取消/已关闭')
  await phone.rests()
  expect(phone.asked(chainApi.orders)).toHaveLength(1)
  phone = await open(`plugins3/Solitaire/order/orderDetails?orderId=${unpaid.id}`)
  await phone.sees('已取消/已关闭')
  await phone.misses('去付款')
})

it('opens a chain for orders at its start, while buyers look at it', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] })
  const chain = findChain(1)
  const { startsAt } = chain
  chain.startsAt = now() + MINUTE
  const phone = await open('plugins3/Solitaire/details/details?relayId=1')
  await phone.sees('接龙未开始')
  vi.setSystemTime(1000 * (now() + 2 * MINUTE))
  vi.advanceTimersByTime(5000)
  await phone.sees('去结算')
  chain.startsAt = startsAt
  vi.useRealTimers()
})

it('adds the SKU that was chosen from two attribute groups, and removes it once it has sold out', async () => {
  const wanted = findChain(4).goods[0]!.goods.skus.at(-1)!
  const phone = await open('plugins3/Solitaire/details/details?relayId=4')
  await phone.tap('选择规格')
  for (const { attr_name } of wanted.attr_list) await phone.tap(attr_name)
  await phone.tap('加入购物车')
  await phone.sees('加入购物车成功')
  expect(phone.asked(chainApi.addToCart)).toMatchObject([{ attr: wanted.id }])
  wanted.stock = 0
  await phone.tap('关闭')
  await phone.tap('购物车')
  await phone.sees('无货')
  await phone.tap('减少')
  await phone.misses('无货')
})

it('keeps a tapped quantity when the cart reloads meanwhile', async () => {
  const phone = await open('plugins3/Solitaire/details/details?relayId=1', { as: '13800000003' })
  await phone.tap('加入奶油草莓 两斤装')
  await phone.sees('加入购物车成功')
  await phone.tap('购物车')
  await phone.rests()
  phone.hold = true
  await phone.tap('增加')
  await phone.tap('关闭')
  await phone.misses('清空购物车')
  await phone.tap('购物车')
  await until(() => expect(phone.calls.at(-1)!.path).toBe(chainApi.cart.path))
  phone.hold = false
  // This answer was requested before the quantity changed.
  phone.release(1)
  await new Promise(done => setTimeout(done, 50))
  await phone.tap('增加')
  phone.release(0)
  await phone.rests()
  expect(phone.asked(chainApi.modifyCart).at(-1)).toMatchObject([{ num: 3 }])
})

it('empties the cart only after pending quantities were sent', async () => {
  const phone = await open('plugins3/Solitaire/details/details?relayId=1', { as: '13800000004' })
  await phone.tap('加入奶油草莓 两斤装')
  await phone.sees('加入购物车成功')
  await phone.tap('购物车')
  await phone.rests()
  phone.hold = true
  await phone.tap('增加')
  await phone.tap('清空购物车')
  expect(phone.asked(chainApi.modifyCart)).toMatchObject([[{ num: 2 }]])
  phone.hold = false
  phone.release(0)
  await phone.rests()
  expect(phone.asked(chainApi.modifyCart)).toMatchObject([[{ num: 2 }], [{ num: 0 }]])
  expect(phone.text()).toContain('购物车为空')
})

it('orders what the preview has left of the cart', async () => {
  const buyer = addMember('13900000061')
  const cart = findChain(1).goods.slice(0, 2)
  for (const { goods } of cart)
    await say(buyer, chainApi.addToCart, { goods_id: goods.id, attr: goods.skus[0]!.id, num: 3, relay_id: 1 })
  const { id, name, skus } = cart[0]!.goods
  const goods_attr = { id: skus[0]!.id, price: '10.00', cover_pic: '' }
  const form_attr_data = { minimum_num: 0, restriction_num: 0, original_price: '0.00' }
  answer(chainApi.preview, () => ({
    list: [{ goods_list: [{ id, num: 2, name, cover_pic: '', goods_attr, form_attr_data }] }],
  }))
  const phone = await open('plugins3/Solitaire/settlement/settlement?relayId=1', { as: buyer.mobile })
  await phone.sees('共2件')
  const previewed = () => phone.asked(chainApi.preview).map(({ list }) => list[0]!.goods_list[0]!.num)
  await phone.tap('增加')
  await phone.rests()
  // The order loads again: with the corrected quantity.
  document.dispatchEvent(new Event('visibilitychange'))
  await until(() => expect(previewed()).toEqual([3, 3, 2]))
  await phone.rests()
  await phone.tap('立即支付')
  await phone.sees('余额支付')
  const [{ list }] = phone.asked(chainApi.submit) as [ChainOrderAsk]
  expect(list[0]!.goods_list.map(({ id, num }) => ({ id, num }))).toEqual([{ id, num: 2 }])
})
