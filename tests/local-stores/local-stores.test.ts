import { fireEvent } from '@testing-library/dom'
import { expect, it } from 'vitest'
import { addresses } from '../../mall/addresses'
import { answer, refuse } from '../../mall/answer'
import { findGoods } from '../../mall/goods'
import { holding, move } from '../../mall/ledger'
import { redeemOrder } from '../../mall/local-stores/store-orders'
import { findMember } from '../../mall/members'
import { orders, pickupCode } from '../../mall/orders'
import { carts, lineOf } from '../../mall/shopping/cart'
import { counterAmount } from '../../src/areas/local-stores/counter/pay-amount'
import { cartApi } from '../../src/server/cart'
import { goodsApi } from '../../src/server/goods'
import { OrderStatus } from '../../src/server/order'
import { paymentAppApi } from '../../src/server/payment-app'
import { storeApi } from '../../src/server/store'
import { session } from '../../src/session/session'
import { shopOrderData } from '../../src/shared/orders/order-data'
import { chosenPlace } from '../../src/shared/places/chosen-place'
import { noteChange } from '../../src/shell/changes'
import { push, runOnShow } from '../../src/shell/stack'
import { open, type Phone, until } from '../phone'

const CAFE = 2
const [LATTE, CAKE] = [201, 205]

/** Shows the page again after a change, so that the bag is reloaded. Resolves with that request. */
async function reloadBag(phone: Phone) {
  const before = phone.asked(storeApi.cart).length
  noteChange()
  runOnShow()
  await until(() => expect(phone.asked(storeApi.cart)).toHaveLength(before + 1))
  if (!phone.hold) await phone.rests()
  return phone.calls.findLast(({ path }) => path === storeApi.cart.path)!
}

/** Opens the store's products, with these lines in the bag. */
async function openShelves(mobile: string, lines: [goods: number, sku: number, num: number][] = []) {
  const phone = await open('mch/o2o/shop/index?id=2', { as: mobile })
  await phone.rests()
  const member = findMember(mobile)!
  const mine = carts(member)
  mine.splice(0, mine.length, ...lines.map(line => lineOf(...line, CAFE)))
  await phone.tap('全部商品')
  await reloadBag(phone)
  return { phone, member }
}

it('chooses attributes, then the bag has that SKU, unless it is out of stock', async () => {
  const { phone } = await openShelves('13800000001')
  await phone.tap('选购燕麦拿铁')
  await phone.tap('冰')
  await phone.tap('大杯')
  await phone.tap('确定')
  await phone.sees('购物车加入成功')
  // The next product starts with its own first attributes.
  await phone.tap('选购冰美式')
  await phone.tap('确定')
  await phone.sees('¥49.00')
  expect(phone.asked(storeApi.addToCart).map(({ goods_id, attr, num }) => [goods_id, attr, num])).toEqual([
    [LATTE, 20104, 1],
    [202, 20201, 1],
  ])

  const latte = findGoods(LATTE)
  const gone = latte.skus.pop()!
  await phone.tap('全部')
  await phone.rests()
  await phone.tap('选购燕麦拿铁')
  await phone.tap('冰')
  await phone.tap('大杯')
  await phone.tap('确定')
  await phone.sees('该商品已没有库存!')
  latte.skus.push(gone)
  expect(phone.asked(storeApi.addToCart)).toHaveLength(2)
})

it('changes quantities in the bag, then the mall has them, and the last piece is removed only after a confirmation', async () => {
  const { phone } = await openShelves('13800000002', [[CAKE, 20501, 1]])
  await phone.tap('购物袋')
  await phone.tap('增加')
  await phone.sees('¥58.00')
  await phone.rests()
  const [sku] = findGoods(CAKE).skus
  const { stock } = sku!
  sku!.stock = 2
  await phone.tap('增加')
  await phone.sees('最多可以购买2件')
  await phone.tap('减少')
  await phone.tap('减少')
  await phone.tap('取消')
  expect(phone.text()).toContain('¥29.00')
  sku!.stock = 0
  await reloadBag(phone)
  await phone.tap('去结算')
  await phone.sees('海盐巧克力蛋糕 该商品已下架/售罄!')
  sku!.stock = stock
  await reloadBag(phone)
  await phone.tap('去结算')
  await phone.sees('提交订单')
  expect(shopOrderData.get()).toMatchObject([{ id: CAKE, goods_attr_id: 20501, num: 1 }])
  expect(phone.asked(cartApi.modify).map(({ list }) => list[0]!.num)).toEqual([2, 3, 1])

  // Sold out while the order form was open.
  sku!.stock = 0
  await phone.back()
  await phone.rests()
  await phone.tap('购物袋')
  await phone.tap('去结算')
  await phone.rests()
  sku!.stock = stock
  expect(phone.address()).toContain('mch/o2o/shop/index')
})

it('changes the bag while answers get lost, then it shows what the mall has', async () => {
  const { phone, member } = await openShelves('13800000007')
  /** The mall does what it is asked, and the answer gets lost. */
  async function losing(tap: string) {
    // Taps during an action are ignored.
    await phone.rests()
    phone.hold = phone.deaf = true
    const before = phone.calls.length
    await phone.tap(tap)
    await until(() => expect(phone.calls).toHaveLength(before + 1))
    phone.calls.at(-1)!.answer()
    await until(() => expect(phone.calls).toHaveLength(before + 2))
    phone.hold = phone.deaf = false
    phone.calls.at(-1)!.answer()
  }
  await phone.tap('选购海盐巧克力蛋糕')
  await losing('确定')
  await phone.sees('购物车加入成功')
  await phone.tap('购物袋')
  await losing('增加')
  await phone.sees('¥58.00')
  expect(carts(member)).toMatchObject([{ goods_id: CAKE, num: 2 }])
  await phone.tap('清空购物车')
  await losing('确定')
  await phone.misses('¥58.00')
  expect(carts(member)).toEqual([])
})

it('reloads the bag while a quantity is being saved, then keeps that quantity', async () => {
  const { phone } = await openShelves('13800000005', [[CAKE, 20501, 1]])
  await phone.tap('购物袋')
  phone.hold = true
  await phone.tap('增加')
  const reload = await reloadBag(phone)
  phone.hold = false
  // This answer has the quantity from before the change.
  reload.answer()
  await new Promise(done => setTimeout(done, 50))
  await phone.tap('增加')
  phone.release(0)
  await phone.sees('¥87.00')
})

it('settles the bag while it still reloads after an addition, then the order has the new product', async () => {
  const { phone } = await openShelves('13800000009', [[LATTE, 20101, 1]])
  await phone.tap('选购海盐巧克力蛋糕')
  phone.hold = true
  await phone.tap('确定')
  await until(() => expect(phone.calls.at(-1)!.path).toBe(storeApi.addToCart.path))
  phone.release(0)
  await phone.sees('购物车加入成功')
  await phone.tap('去结算')
  phone.hold = false
  phone.release(1)
  await phone.sees('提交订单')
  expect(shopOrderData.get()).toMatchObject([{ id: CAKE }, { id: LATTE }])
})

it('orders for pickup, pays, picks it up with the code, then reviews it', async () => {
  const { phone, member } = await openShelves('13800000001', [[LATTE, 20101, 1]])
  await phone.tap('去结算')
  await phone.sees('商家地址')
  // Pickup is the default, and free.
  await phone.sees('合计: ¥ 26 .00')
  expect(phone.asked(storeApi.preview).map(({ list }) => list[0]!.delivery[0]!.send_type)).toEqual([
    'express',
    'offline',
  ])
  await phone.user.dblClick(await phone.find('提交订单'))
  await phone.sees('确认支付')
  expect(phone.asked(storeApi.submit)).toMatchObject([
    { lat: '', lng: '', list: [{ delivery: [{ send_type: 'offline' }] }] },
  ])
  expect(shopOrderData.get()).toBeUndefined()
  await phone.tap('确认支付')
  await phone.typePassword()
  await phone.sees('门店自提')
  const [order] = orders(member)
  expect(order).toMatchObject({
    status: OrderStatus.unsent,
    is_offline: 1,
    address: expect.stringContaining('文三路 100 号一楼'),
  })

  const detail = await open(`mch/o2o/order/detail?orderId=${order!.id}`)
  await detail.tap('查看提货码')
  await detail.sees('出示提货码，请找店员核销')
  // Without a network, the code's picture can't be loaded.
  fireEvent.error(document.querySelector('img.code-picture')!)
  await detail.tap(/提货码加载失败/)
  expect(document.querySelector('img.code-picture')).toBeTruthy()
  const code = pickupCode(order!)
  expect(() => redeemOrder(findMember('13800000002')!, code)).toThrow('不是该门店的核销员')
  redeemOrder(member, code)
  expect(() => redeemOrder(member, code)).toThrow('已使用')
  await detail.tap('确定')
  await detail.sees('交易完成')
  const list = await open('mch/o2o/order/list?status=3')
  await list.tap('去评价')
  await list.tap('确认发布')
  await list.sees('感谢您对商品的评价')
  expect(order!.status).toBe(OrderStatus.done)
})

it('orders a delivery without an address, then keeps the products until the order is placed', async () => {
  const { phone, member } = await openShelves('13800000003', [[LATTE, 20101, 1]])
  addresses(member).splice(0)
  await phone.tap('去结算')
  await phone.tap('商家配送')
  await phone.sees('配送费 +¥4.00')
  await phone.rests()
  await phone.tap('提交订单')
  await phone.sees('请添加收货地址!')
  expect(phone.asked(storeApi.submit)).toEqual([])
  await phone.back()
  expect(shopOrderData.get()).toHaveLength(1)
})

it('orders something else from inside an order form, then that form is the same after a reload', async () => {
  const { phone } = await openShelves('13800000008', [[CAKE, 20501, 2]])
  await phone.tap('去结算')
  await phone.tap('商家配送')
  await phone.rests()
  chosenPlace.keep({ name: '文三路', address: '', latitude: 30.27, longitude: 120.12 })
  await push('mch/o2o/goods/index', { proId: 401 })
  await phone.tap('立即购买')
  await phone.tap('确定')
  await phone.sees('麦田面包房')
  await phone.back()
  await phone.back()
  await phone.rests()
  await phone.reload()
  await phone.sees('海盐巧克力蛋糕 默认 ¥29.00 x2')
  expect((await phone.find('商家配送')).getAttribute('aria-selected')).toBe('true')
})

it('chooses another address in a second order form over the first, then the first order still goes to its own', async () => {
  const { phone, member } = await openShelves('13800000001', [[CAKE, 20501, 2]])
  const own = addresses(member)[0]!
  addresses(member).push({ ...own, id: 2, name: '父亲', is_default: 0 })
  await phone.tap('去结算')
  await phone.tap('商家配送')
  await phone.tap(own.name)
  await phone.tap('父亲')
  chosenPlace.keep({ name: '文三路', address: '', latitude: 30.27, longitude: 120.12 })
  await phone.tap(/海盐巧克力蛋糕/)
  await phone.tap('立即购买')
  await phone.tap('确定')
  await phone.tap('商家配送')
  await phone.tap('父亲')
  await phone.tap(own.name)
  await phone.tap('提交订单')
  await phone.sees('确认支付')
  await phone.back()
  await phone.back()
  await phone.sees('父亲')
  await phone.tap('提交订单')
  await phone.sees('确认支付')
  expect(phone.asked(storeApi.submit).map(order => order.user_address_id)).toEqual([own.id, 2])
})

it('buys a product after choosing a location, unless the store is closed', async () => {
  const phone = await open('mch/o2o/goods/index?proId=201&source=3')
  await phone.tap('取消')
  await phone.misses('选择位置')
  await phone.sees('我们需要知道您在哪里？')
  chosenPlace.keep({ name: '文三路', address: '', latitude: 30.27, longitude: 120.12 })
  await push('mch/o2o/goods/index', { proId: 601 })
  // The poster has a link of its own, and doesn't change the shopper's source.
  await phone.user.click((await phone.find('收藏')).previousElementSibling!)
  await phone.tap('关闭海报')
  expect(phone.calls.find(({ path }) => path === goodsApi.poster.path)!.headers['x-source']).toBe('8')
  expect(session.source.get()).toBe('3')
  await phone.tap('立即购买')
  expect(phone.text()).not.toMatch(/加入购物车|选择规格/)
  await push('mch/o2o/goods/index', { proId: 201, sign: 'short_video', related_user_id: 7 })
  await phone.tap('加入购物车')
  await phone.tap('确定')
  await phone.sees('购物车加入成功')
  await phone.tap('立即购买')
  await phone.tap('确定')
  await phone.tap('提交订单')
  await phone.sees('确认支付')
  expect(phone.asked(storeApi.submit)).toMatchObject([
    { lat: 30.27, lng: 120.12, sign: 'short_video', related_user_id: '7' },
  ])
})

it('settles one store of the cart, without invalid lines', async () => {
  const member = findMember('13800000004')!
  carts(member).splice(
    0,
    Infinity,
    lineOf(LATTE, 20101, 1, CAFE),
    lineOf(CAKE, 20501, 2, CAFE),
    lineOf(401, 40101, 1, 4),
  )
  const [sku] = findGoods(LATTE).skus
  const { stock } = sku!
  sku!.stock = 0
  const phone = await open('mch/o2o/cart/index', { as: '13800000004' })
  await phone.sees('失效商品')
  await phone.tap('选择海盐巧克力蛋糕')
  // With invalid lines a store isn't marked as completely chosen.
  expect((await phone.find('选择听泉咖啡的全部商品')).getAttribute('aria-checked')).toBe('false')
  await phone.tap('选择听泉咖啡的全部商品')
  await phone.sees('总价 ¥ 58 .00')
  phone.offline = true
  await phone.tap('清空失效商品')
  await phone.sees('网络不给力')
  await phone.sees('失效商品')
  phone.offline = false
  await phone.tap('清空失效商品')
  await phone.misses('失效商品')
  await phone.tap('去结算')
  await phone.sees('提交订单')
  sku!.stock = stock
  expect(shopOrderData.get()).toMatchObject([{ id: CAKE, num: 2, cart_id: expect.any(Number) }])
})

it('settles a bag with several stores, then the cart offers each one', async () => {
  const member = findMember('13800000006')!
  carts(member).splice(0, Infinity, lineOf(CAKE, 20501, 1, CAFE), lineOf(401, 40101, 1, 4))
  const phone = await open('mch/o2o/good-product/index', { as: member.mobile })
  await phone.rests()
  await phone.tap('去结算')
  await phone.sees('不同门店的商品请分别结算')
  await phone.sees('清空购物车')
  expect(phone.address()).toBe('/mch/o2o/cart/index')
})

it('pays at the counter, then can pay again only after a refusal', async () => {
  const member = findMember('13800000001')!
  const phone = await open('mch/o2o/shop-pay/index?store_id=10')
  await phone.tap('优惠买单')
  await phone.sees('请输入价格')
  for (const key of ['1', '.', '5']) await phone.tap(key)
  await phone.tap('优惠买单')
  await phone.sees('待付款金额')
  expect(counterAmount.get()).toMatchObject({ price_text: '1.5' })
  const [before, count] = [holding(member, 'balance'), orders(member).length]
  await phone.tap('确认支付')
  await phone.typePassword('654321')
  await phone.sees('支付密码错误')
  expect(orders(member)).toHaveLength(count)
  await phone.tap('现金支付')
  const button = await phone.find('确认支付')
  await phone.user.dblClick(button)
  await phone.sees('支付成功!')
  await phone.user.click(button)
  await phone.sees('炉边小馆')
  expect(phone.asked(storeApi.payAtCounter).map(({ pay_type, money }) => [pay_type, money])).toEqual([
    ['balance', '1.5'],
    ['cash', '1.5'],
  ])
  expect(phone.asked(storeApi.payAtCounter)[1]!.transaction_password).toBeUndefined()
  expect(orders(member)).toHaveLength(count + 1)
  expect(holding(member, 'balance')).toBe(before)
  // The keypad is empty again.
  await phone.back()
  await phone.sees('优惠买单')
  expect(phone.text()).not.toContain('1.5')
})

it('pays at the counter, and the page reloads while the payment app is open, then sees the orders', async () => {
  const phone = await open('mch/o2o/shop-pay/index?store_id=10')
  await phone.tap('5')
  await phone.tap('优惠买单')
  await phone.tap('微信支付')
  await phone.tap('确认支付')
  await phone.sees('模拟支付')
  await phone.reload()
  await phone.sees('没有收到结果，可能已经成功')
  await phone.tap('去查看')
  await phone.sees('炉边小馆 到店买单')
  expect(phone.address()).toBe('/pages/order/list?status=-1')
  await phone.back()
  await phone.sees('优惠买单')
})

it('pays at the counter after the points were used on another phone, then sees the new sum first', async () => {
  const member = findMember('13800000001')!
  const phone = await open('mch/o2o/shop-pay/index?store_id=10')
  for (const name of ['1', '0', '0', '优惠买单', '使用积分']) await phone.tap(name)
  await phone.sees('80.00')
  const points = holding(member, 'score')
  move(member, 'score', -points, '', '')
  await phone.tap('确认支付')
  await phone.typePassword()
  await phone.sees('付款金额已变动')
  await phone.sees('100.00')
  expect(phone.asked(storeApi.payAtCounter)).toEqual([])
  move(member, 'score', points, '', '')
})

it('switches points on while the counter checks the sum, then nothing is paid', async () => {
  const phone = await open('mch/o2o/shop-pay/index?store_id=10')
  for (const name of ['1', '0', '0', '优惠买单', '现金支付']) await phone.tap(name)
  phone.hold = true
  await phone.tap('确认支付')
  await phone.tap('使用积分')
  await until(() => phone.release(1))
  phone.release(0)
  await phone.sees('付款金额已变动')
  expect(phone.asked(storeApi.payAtCounter)).toEqual([])
})

it('pays at the counter with a second tap when the first one could not check the sum', async () => {
  const phone = await open('mch/o2o/shop-pay/index?store_id=10')
  for (const name of ['1', '0', '0', '优惠买单', '现金支付']) await phone.tap(name)
  phone.deaf = true
  await phone.tap('确认支付')
  await phone.sees('未能更新')
  phone.deaf = false
  await phone.tap('确认支付')
  await phone.sees('支付成功!')
})

it('uses points that the mall refuses at the counter, then can still pay', async () => {
  const preview = {
    total_price: '5.00',
    score_enable: 1,
    list: [{ same_goods_list: [{ goods_id: 1 }] }, {}],
    to_pay: { supportPayTypes: ['cash'] },
  }
  answer(storeApi.counterPreview, ({ use_score }) => (use_score ? refuse('积分不足') : preview) as never)
  const phone = await open('mch/o2o/shop-pay/index?store_id=10')
  await phone.sees('付款金额')
  await phone.user.keyboard('6{Backspace}5')
  await phone.tap('优惠买单')
  await phone.tap('使用积分')
  await phone.sees('积分不足')
  expect((await phone.find('使用积分')).getAttribute('aria-checked')).toBe('false')
  await phone.tap('确认支付')
  await phone.sees('支付成功!')
})

it('asks before a payment at the counter is cancelled of which the mall has not heard yet', async () => {
  const to_pay = { supportPayTypes: ['wechat'], fast_card: [] }
  answer(storeApi.counterPreview, () => ({ total_price: '5.00', list: [], to_pay }) as never)
  answer(paymentAppApi.confirm, () => null)
  const phone = await open('mch/o2o/shop-pay/index?store_id=10')
  for (const name of ['5', '优惠买单', '确认支付']) await phone.tap(name)
  await phone.sees('模拟支付')
  await phone.tap('确认支付')
  await phone.sees('支付成功')
  await phone.tap('待付款')
  await phone.sees('到店买单')
  await phone.tap('取消订单')
  await phone.sees('这笔订单可能已付款')
})

it("pays at the counter while the payment app doesn't open, then has one order", async () => {
  const to_pay = { supportPayTypes: ['joinpay_alipay'], fast_card: [] }
  answer(storeApi.counterPreview, () => ({ total_price: '5.00', list: [], to_pay }) as never)
  answer(storeApi.payAtCounter, () => ({ result: '' }))
  const phone = await open('mch/o2o/shop-pay/index?store_id=10')
  await phone.tap('5')
  await phone.tap('优惠买单')
  await phone.tap('确认支付')
  await phone.sees('支付页面无法打开，请换一种支付方式')
  await until(() => expect(phone.address()).toBe('/pages/order/list?status=0'))
})

it.each([
  ['id=3&scene=x%3Fid%3D2', '山野鲜果'],
  ['scene=mch%2Fo2o%2Fshop%2Findex%3Fid%3D2', '听泉咖啡'],
  ['scene=2', '暂无门店信息'],
])('opens %s, then sees the store', async (query, name) => {
  const phone = await open(`mch/o2o/shop/index?${query}`, { as: false })
  await phone.sees(name)
  // Also after a reload.
  expect(phone.address()).toContain('scene=')
  expect(phone.asked(storeApi.cart)).toEqual([])
})
