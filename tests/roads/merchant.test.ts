import { expect, it } from 'vitest'
import { holding } from '../../mall/ledger'
import { findMember } from '../../mall/members'
import { merchants } from '../../mall/merchants'
import { button, front, openPhone, type RealPhone, useBrowser } from './browser'

useBrowser()

const go = (phone: RealPhone, address: string) => phone.evaluate(to => (location.hash = `#/${to}`), address)

const member = findMember('13800000001')!
const shop = merchants[0]!
const held = () => [member, shop].map(who => holding(who, 'balance'))

it('sells a cup, sends it, takes it back and returns the money', async () => {
  const before = held()
  const shopper = await openPhone('pages/public/login')
  await front(shopper).getByText('密码登录').click()
  await shopper.getByPlaceholder('请输入您的手机号').fill(member.mobile)
  await shopper.getByPlaceholder('请输入账号密码').fill('123456')
  await front(shopper).getByRole('checkbox').first().click()
  await button(shopper, '登录').click()
  await front(shopper).locator('.composed-page').waitFor()
  await go(shopper, 'pages/goods/detail?proId=49')
  await button(shopper, '立即购买').click()
  await shopper.getByRole('button', { name: '确定' }).click()
  await button(shopper, '去支付').click()
  await front(shopper).getByText('余额支付').click()
  await button(shopper, '确认支付').click()
  for (const digit of '123456') await shopper.getByRole('button', { name: digit, exact: true }).last().click()
  await front(shopper).getByText('我的订单').waitFor()
  const [spent, earned] = held().map((now, at) => now - before[at]!)
  expect(spent).toBeLessThan(0)
  expect(earned).toBeCloseTo(-spent!)

  const seller = await openPhone('mch/merchant/business/index')
  await seller.getByPlaceholder('请输入您的账号').fill(member.mobile)
  await seller.getByPlaceholder('请输入您的密码').fill('123456')
  await button(seller, '登录').click()
  await button(seller, '订单管理').click()
  await front(seller).getByRole('tab', { name: '待发货' }).click()
  await button(seller, '发货').click()
  await button(seller, /请选择快递公司/).click()
  await seller.getByText('云雀快运').click()
  await front(seller).getByPlaceholder('请输入快递单号').fill('YQ20261223')
  await button(seller, '确认提交').click()
  await seller.getByText('发货成功').waitFor()
  await seller.picture('merchant-orders')

  await go(shopper, 'pages/order/list?status=2')
  await button(shopper, '确认收货').click()
  await shopper.getByText('确认收货成功').waitFor()
  await go(shopper, 'pages/order/list?status=3')
  await front(shopper).getByText('手作陶瓷马克杯').first().click()
  await button(shopper, '退换').click()
  await front(shopper).getByText('我要退货退款').click()
  await front(shopper).getByText('退款原因').click()
  await shopper.getByText('质量问题').click()
  await shopper.getByRole('button', { name: '确定' }).click()
  // The next button is in the same place: an earlier tap would count as a double tap.
  await shopper.waitForTimeout(600)
  await button(shopper, '提交').click()
  await front(shopper).getByText('已收到您的售后退款信息').waitFor()

  await go(seller, 'mch/merchant/business/orderList')
  await front(seller).getByRole('tab', { name: '售后列表' }).click()
  await button(seller, '同意').click()
  await seller.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await front(seller).getByText('退货组').click()
  await button(seller, '同意').click()
  await front(seller).getByText('待买家发货').nth(1).waitFor()

  await go(shopper, 'pages/order/refund/list')
  await button(shopper, '查看详情').click()
  await button(shopper, /快递公司/).click()
  await shopper.getByText('迅达快递').click()
  await front(shopper).getByPlaceholder('请输入您的快递单号').fill('XD20261224')
  await button(shopper, '填写完成').click()

  await front(seller).getByRole('tab', { name: '待卖家处理' }).click()
  // A double tap confirms the returned goods, and doesn't press the button for the payment.
  await button(seller, '确认收货').dblclick()
  await button(seller, '确认打款').waitFor()
  await seller.waitForTimeout(700)
  expect(held()).not.toEqual(before)
  await button(seller, '确认打款').click()
  await seller.getByText('退款成功').waitFor()
  held().forEach((now, at) => expect(now).toBeCloseTo(before[at]!))
  await go(shopper, 'pages/order/refund/list')
  await front(shopper).getByText('已退款').waitFor()
  expect([...shopper.errors, ...seller.errors]).toEqual([])
})
