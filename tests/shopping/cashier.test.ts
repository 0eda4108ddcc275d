import { expect, it, vi } from 'vitest'
import { addresses } from '../../mall/addresses'
import { answer, refuse } from '../../mall/answer'
import { holding, movements } from '../../mall/ledger'
import { findMember } from '../../mall/members'
import { startPayment } from '../../mall/payment-app'
import { payData } from '../../mall/shopping/cashier'
import { eCouponApi } from '../../src/server/e-coupon'
import { orderApi, OrderStatus } from '../../src/server/order'
import { paymentApi } from '../../src/server/payment'
import { storeApi } from '../../src/server/store'
import { push, runOnShow } from '../../src/shell/stack'
import { orderId, orderOf, unpaidOrder } from '../orders'
import { open, until } from '../phone'

// Each test has its own member, whose order 2 is unpaid.
const openCashier = (as: string) =>
  open(`pages/order/pay?orderId=${orderId(as, 2)}&jump_url=/pages/user/privacyPolicy/privacyPolicy`, {
    as,
    isHanded: true,
  })

it('pays from the balance once, however often the button is tapped', async () => {
  const member = findMember('13800000003')!
  const order = orderOf(member.mobile, 2)
  order.total_pay_price = '120.50'
  const phone = await openCashier(member.mobile)
  await phone.tap('确认支付')
  await phone.tap('请稍候...')
  await phone.typePassword()
  await phone.tap('请稍候...')
  await phone.sees('账号与登录')
  expect(phone.asked(paymentApi.pay)).toEqual([
    { union_id: order.id, pay_type: 'balance', transaction_password: '123456' },
  ])
  expect(order.status).toBe(OrderStatus.unsent)
  expect(holding(member, 'balance')).toBe(79.5)
  expect(movements(member)[0]).toMatchObject({ amount: -120.5, rest: 79.5, note: order.order_no })
  expect(phone.address() + JSON.stringify({ ...localStorage })).not.toContain('123456')
})

it('asks again after a wrong password, and after a lost connection', async () => {
  const member = findMember('13800000004')!
  orderOf(member.mobile, 2).total_pay_price = '50.00'
  const phone = await openCashier(member.mobile)
  await phone.tap('确认支付')
  await phone.typePassword('000000')
  await phone.sees('支付密码错误')
  phone.offline = true
  await phone.tap('确认支付')
  await phone.typePassword()
  await phone.sees('网络不给力，请稍后再试~')
  phone.offline = false
  await phone.tap('确认支付')
  await phone.typePassword()
  await phone.sees('支付成功!')
  expect(phone.asked(paymentApi.pay)).toMatchObject(
    ['000000', '123456'].map(transaction_password => ({ transaction_password })),
  )
})

it('asks for the orders of all sellers again after a reload', async () => {
  const phone = await open('pages/cart/index', { as: '13800000001' })
  await phone.tap('全选')
  await phone.tap('结算(4)')
  await phone.tap('去支付')
  await phone.sees('确认支付')
  await phone.reload()
  await phone.sees('确认支付')
  const [first, again] = phone.asked(orderApi.toPay)
  expect(first!.token).not.toBe('')
  expect(again).toEqual(first)
})

it('opens the orders when the answer to a payment was lost', async () => {
  const member = findMember('13800000006')!
  unpaidOrder(member.mobile, '50.00')
  const before = holding(member, 'balance')
  const phone = await open('pages/order/list?status=0', { as: member.mobile })
  await phone.tap('去支付')
  await phone.sees('确认支付')
  phone.deaf = true
  await phone.tap('确认支付')
  await phone.typePassword()
  await phone.sees('没有收到结果')
  phone.deaf = false
  await phone.tap('去查看')
  await until(() => expect(phone.address()).toBe('/pages/order/list?status=-1'))
  expect(phone.asked(paymentApi.pay)).toHaveLength(1)
  expect(holding(member, 'balance')).toBe(before - 50)
})

it('opens the orders when the order was cancelled elsewhere', async () => {
  const member = findMember('13800000008')!
  const phone = await openCashier(member.mobile)
  await phone.tap('微信支付')
  orderOf(member.mobile, 2).status = 5
  await phone.tap('确认支付')
  await phone.sees('我的订单')
})

it('asks for a payment password before it pays from the balance', async () => {
  const bought = orderOf('13800000002', 2)
  bought.total_pay_price = '150.00'
  const phone = await openCashier('13800000002')
  await phone.tap('确认支付')
  await phone.sees('您没有设置支付密码,是否需要跳转设置？')
  await phone.tap('确定')
  await phone.sees('设置支付密码')
  expect(phone.asked(paymentApi.pay)).toEqual([])
})

it('pays with the payment app without a password, and shows when it was not paid', async () => {
  const member = findMember('13800000005')!
  const phone = await openCashier(member.mobile)
  await phone.tap('支付宝支付')
  await phone.tap('确认支付')
  await phone.tap('取消')
  await phone.sees('未支付')
  expect(phone.asked(paymentApi.pay)).toEqual([{ union_id: orderId(member.mobile, 2), pay_type: 'alipay' }])
  expect(orderOf(member.mobile, 2).status).toBe(OrderStatus.unpaid)
})

it('offers only the balance for a free order', async () => {
  const member = findMember('13800000006')!
  unpaidOrder(member.mobile, '0.00')
  const phone = await openCashier(member.mobile)
  await phone.sees('余额支付')
  expect(phone.text()).not.toContain('微信支付')
})

it('pays with signed cards only', async () => {
  const phone = await openCashier('13800000007')
  await phone.tap('银行卡支付')
  await phone.tap(/招商银行/)
  await phone.sees('中国建设银行(1234) 该银行卡未认证，不支持当前交易')
  await phone.tap(/中国建设银行/)
  expect((await phone.find(/招商银行\(/)).getAttribute('aria-pressed')).toBe('true')
})

it.each([
  ['from=o2o', storeApi.pay, 'plugin/o2o_store/api/order/success'],
  ['type=coupon', eCouponApi.pay, 'plugin/e_coupon/api/order/to-pay'],
])('sends the payment of an order with %s to its own address', async (query, doPay, next) => {
  const order = unpaidOrder('13800000008', '1.00')
  const phone = await open(`pages/order/pay?orderId=${order.id}&order_id=${order.id}&${query}`, { as: '13800000008' })
  await phone.tap('确认支付')
  await phone.typePassword()
  await until(() => expect(phone.calls.map(call => call.path)).toContain(next))
  expect(phone.asked(doPay)).toHaveLength(1)
  expect(phone.asked(paymentApi.pay)).toEqual([])
})

it('asks before an order is paid twice while the mall has not heard of the first payment', async () => {
  const member = findMember('13800000008')!
  unpaidOrder(member.mobile)
  answer(paymentApi.pay, () => startPayment('5.00', () => {}))
  const phone = await open('pages/order/list?status=0', { as: member.mobile })
  await phone.tap('去支付')
  await phone.tap('微信支付')
  await phone.tap('确认支付')
  await phone.sees('取消')
  await phone.tap('确认支付')
  await phone.sees('支付成功')
  await phone.tap('待付款')
  await phone.tap('去支付')
  await phone.tap('余额支付')
  await phone.tap('确认支付')
  await phone.sees('这笔订单可能已付款')
  await phone.tap('取消')
  expect(phone.asked(paymentApi.pay)).toHaveLength(1)
  await phone.tap('确认支付')
  await phone.tap('再付一次')
  await phone.typePassword()
  await until(() => expect(phone.asked(paymentApi.pay)).toHaveLength(2))
})

it('asks before an order is paid twice when the phone has ended the page while the payment app was open', async () => {
  const order = unpaidOrder('13800000008')
  answer(paymentApi.pay, () => startPayment('5.00', () => {}))
  const phone = await open(`pages/order/pay?orderId=${order.id}&order_id=${order.id}`, { as: '13800000008' })
  for (const name of ['微信支付', '确认支付', '取消']) await phone.tap(name)
  await phone.sees('未支付')
  // The member has given up, so nothing is asked.
  await push('pages/order/pay', { orderId: order.id, order_id: order.id })
  for (const name of ['微信支付', '确认支付']) await phone.tap(name)
  await phone.sees('模拟支付')
  await phone.reload()
  // Only the next payment is given up.
  for (const name of ['微信支付', '确认支付', '再付一次', '取消', '取消订单']) await phone.tap(name)
  await phone.sees('这笔订单可能已付款')
})

it.each([
  ['the answer was lost', '13800000008', 'deaf'],
  ['the phone has ended the page', '13800000007', 'hold'],
] as const)('asks before an order is cancelled that a bank card may have paid, since %s', async (_, as, trouble) => {
  const order = unpaidOrder(as)
  answer(paymentApi.pay, () => ({}))
  const phone = await open(`pages/order/pay?orderId=${order.id}`, { as })
  for (const name of ['银行卡支付', '确认支付']) await phone.tap(name)
  await phone.sees('接收验证码')
  await phone.type('验证码', '123456')
  phone[trouble] = true
  await phone.tap('确认支付')
  if (trouble === 'hold') {
    await until(() => expect(phone.asked(paymentApi.pay)).toHaveLength(1))
    phone.hold = false
    await phone.reload()
  }
  await phone.sees('没有收到结果')
  phone.deaf = false
  for (const name of ['去查看', '待付款', '取消订单']) await phone.tap(name)
  await phone.sees('这笔订单可能已付款')
  expect(phone.asked(orderApi.cancel)).toEqual([])
})

it('asks before an order is paid again that was paid with those of other sellers, but not before an older one', async () => {
  const as = '13800000007'
  addresses(findMember(as)!).push(...addresses(findMember('13800000001')!))
  answer(paymentApi.pay, () => startPayment('5.00', () => {}))
  // The mall may give the whole purchase a number of its own.
  answer(orderApi.toPay, ({ id, queue_id }, { member }) => ({
    ...payData(member, id || queue_id),
    ...(queue_id && { orderNo: 'P1' }),
  }))
  const phone = await open('pages/cart/index', { as })
  for (const name of ['全选', '结算(3)', '去支付', '微信支付', '确认支付']) await phone.tap(name)
  await phone.sees('取消')
  await phone.tap('确认支付')
  await phone.sees('支付成功')
  for (const name of ['待付款', '去支付', '微信支付', '确认支付']) await phone.tap(name)
  await phone.sees('这笔订单可能已付款')
  await phone.tap('取消')
  await push('pages/order/detail', { orderId: orderId(as, 2) })
  await phone.tap('去支付')
  await phone.tap('确认支付')
  await phone.sees('请输入支付密码')
})

it('asks for each of two orders that were paid one after the other, also before one is cancelled', async () => {
  const as = '13800000008'
  const unpaid = [2, 3].map(index => orderOf(as, index))
  for (const order of unpaid) Object.assign(order, { total_pay_price: '5.00', status: OrderStatus.unpaid })
  answer(paymentApi.pay, () => startPayment('5.00', () => {}))
  const phone = await open('pages/user/index', { as })
  for (const { id } of unpaid) {
    await push('pages/order/pay', { orderId: id })
    for (const name of ['微信支付', '确认支付']) await phone.tap(name)
    await phone.sees('模拟支付')
    await phone.tap('确认支付')
    await phone.sees('待评价')
  }
  await push('pages/order/pay', { orderId: unpaid[0]!.id })
  await phone.tap('确认支付')
  await phone.sees('这笔订单可能已付款')
  await phone.tap('取消')
  await push('pages/order/detail', { orderId: unpaid[1]!.id })
  await phone.tap('取消订单')
  await phone.sees('这笔订单可能已付款')
  expect(phone.asked(orderApi.cancel)).toEqual([])
})

it('shows an order as paid when the mall accepts it with an empty answer', async () => {
  answer(paymentApi.pay, () => null as never)
  const phone = await openCashier('13800000007')
  await phone.tap('确认支付')
  await phone.typePassword()
  await phone.sees('支付成功!')
  await phone.sees('账号与登录')
})

it.each([
  ['', '取消'],
  ['&type=coupon', '账号与登录'],
])('goes on to the page that the mall names instead of the payment app for coupons only (%s)', async (query, seen) => {
  const member = findMember('13800000005')!
  const id = orderId(member.mobile, 2)
  const payload = { alipay_content: 'order', payed_url: '/pages/user/privacyPolicy/privacyPolicy' }
  for (const { pay } of [paymentApi, eCouponApi]) answer(pay, () => payload)
  const phone = await open(`pages/order/pay?orderId=${id}&order_id=${id}${query}`, { as: member.mobile })
  await phone.tap('支付宝支付')
  await phone.tap('确认支付')
  await phone.sees(seen)
})

it("stays open for another way to pay when the payment app can't be opened", async () => {
  const member = findMember('13800000006')!
  unpaidOrder(member.mobile)
  answer(orderApi.toPay, ({ id }) => ({ ...payData(member, id), supportPayTypes: ['joinpay_alipay' as const] }))
  answer(paymentApi.pay, () => ({ result: 'https://pay.example/1' }))
  const phone = await openCashier(member.mobile)
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('MicroMessenger')
  await phone.tap('确认支付')
  await phone.sees('请换一种')
  const button = await phone.find('请稍候...')
  await until(() => expect(button.textContent).toContain('确认支付'))
  expect(phone.address()).toContain('pages/order/pay')
})

it('pays in another way when the payment app did not open, after a question if the payment page may stand beside the client', async () => {
  const member = findMember('13800000006')!
  const order = unpaidOrder(member.mobile)
  const supportPayTypes = ['joinpay_alipay', 'balance', 'joinpay_fast'] as const
  answer(orderApi.toPay, ({ id }) => ({ ...payData(member, id), supportPayTypes: [...supportPayTypes] }))
  answer(paymentApi.pay, () => ({ result: 'https://pay.example/1' }))
  const phone = await openCashier(member.mobile)
  const userAgent = vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('iPhone')
  const opened = vi.spyOn(window, 'open').mockReturnValue(null)
  await phone.tap('确认支付')
  await until(() => expect(opened).toHaveBeenCalled())
  // A new window is offered after three seconds in sight.
  await phone.sees('支付宝没有打开')
  await phone.tap('取消')
  // The member has given up, so nothing is asked.
  userAgent.mockReturnValue('Windows')
  await phone.tap('确认支付')
  await phone.tap('去支付')
  await phone.tap('银行卡支付')
  await phone.tap(/已选/)
  await phone.tap('添加新银行卡')
  await phone.sees('下一步')
  await phone.back()
  await phone.tap('余额支付')
  await phone.tap('确认支付')
  await phone.tap('再付一次')
  await phone.sees('请输入支付密码')
  // Looks at another app before typing it, and the merchant changes the price meanwhile.
  order.total_pay_price = '6.00'
  runOnShow()
  await phone.sees('6.00')
  await phone.typePassword()
  await phone.sees('支付金额已变动')
  expect(phone.address()).toContain('pages/order/pay')
})

it('shows the orders when the payment app has opened late', async () => {
  const member = findMember('13800000006')!
  unpaidOrder(member.mobile)
  answer(orderApi.toPay, ({ id }) => ({ ...payData(member, id), supportPayTypes: ['joinpay_alipay' as const] }))
  answer(paymentApi.pay, () => ({ result: 'https://pay.example/1' }))
  const phone = await openCashier(member.mobile)
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Android')
  vi.spyOn(window, 'open').mockReturnValue(null)
  await phone.tap('确认支付')
  await phone.sees('支付宝没有打开')
  const isHidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  document.dispatchEvent(new Event('visibilitychange'))
  isHidden.mockReturnValue(false)
  await phone.rests()
  document.dispatchEvent(new Event('visibilitychange'))
  await phone.sees('我的订单')
  expect(phone.text()).not.toContain('支付宝没有打开')
})

it('offers all ways to pay when the mall sends only one of the two sums', async () => {
  const member = findMember('13800000006')!
  unpaidOrder(member.mobile)
  answer(orderApi.toPay, ({ id }) => ({ ...payData(member, id), order_amount: undefined }))
  const phone = await openCashier(member.mobile)
  await phone.sees('微信支付')
})

it('sends a free order without a way to pay when the mall has no balance, and shows its answer', async () => {
  const member = findMember('13800000006')!
  unpaidOrder(member.mobile, '0.00')
  answer(orderApi.toPay, ({ id }) => ({ ...payData(member, id), supportPayTypes: ['wechat' as const] }))
  answer(paymentApi.pay, () => refuse('请联系客服'))
  const phone = await openCashier(member.mobile)
  await phone.tap('确认支付')
  await phone.sees('请联系客服')
  expect(phone.asked(paymentApi.pay)).toEqual([{ union_id: orderId(member.mobile, 2) }])
})
