import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { expect, it, onTestFinished } from 'vitest'
import { answer } from '../../mall/answer'
import { readSms } from '../../mall/sms'
import { paymentApi } from '../../src/server/payment'
import { userApi } from '../../src/server/user'
import { addAddress, button, front, home, openPhone, phoneOf, useBrowser } from './browser'

useBrowser()

it('searches, logs in for the first time, adds an address and pays an order', async () => {
  const phone = await openPhone()
  await front(phone).getByText('羽绒服', { exact: true }).first().click()
  await front(phone).getByPlaceholder('请输入商品名').fill('羽绒服')
  await phone.keyboard.press('Enter')
  await front(phone).locator('.goods-grid > button').first().click()
  await front(phone).locator('.goods-title').getByText('羽绒服').waitFor()
  await phone.picture('goods')
  await button(phone, '立即购买').click()
  await phone.picture('attributes')
  await phone.getByRole('button', { name: '确定' }).click()

  await phone.getByRole('button', { name: '去登录' }).click()
  await phone.getByPlaceholder('请输入您的手机号').fill('13911112222')
  await phone.getByText('获取验证码').click()
  await expect.poll(() => readSms('13911112222')).toBeTruthy()
  await phone.getByPlaceholder('请输入手机验证码').fill(readSms('13911112222')!)
  await front(phone).getByRole('checkbox').first().click()
  await button(phone, '登录').click()
  await front(phone).locator('.goods-title').waitFor()

  // The choice is still there after the login.
  await phone.getByRole('button', { name: '确定' }).click()
  await addAddress(phone, '林小满', '13911112222')
  await phone.picture('order-form')

  await button(phone, '去支付').click()
  await front(phone).getByText('微信支付').click()
  await button(phone, '确认支付').click()
  await phone.getByRole('dialog').getByRole('button', { name: '确认支付' }).click()
  await front(phone).getByText('待发货').last().waitFor()
  expect(phone.errors).toEqual([])
})

it('orders nothing while a mouse is down on the button and the typed quantity is refused', async () => {
  const phone = await phoneOf('13800000002', 'pages/goods/detail?proId=1')
  await button(phone, '立即购买').click()
  await phone.getByLabel('数量').getByRole('textbox').fill('0')
  await phone.getByRole('button', { name: '确定' }).click({ delay: 100 })
  await phone.getByText('至少选择一件商品').waitFor()
  await phone.getByRole('button', { name: '确定' }).click()
  await button(phone, '去支付').waitFor()
})

it('buys through the cart with a coupon and the balance, and follows the order', async () => {
  const phone = await openPhone('pages/public/login')
  await front(phone).getByText('密码登录').click()
  await phone.getByPlaceholder('请输入您的手机号').fill('13800000001')
  await phone.getByPlaceholder('请输入账号密码').fill('123456')
  await front(phone).getByRole('checkbox').first().click()
  await button(phone, '登录').click()
  await front(phone).locator('.composed-page').waitFor()

  await phone.evaluate(() => (location.hash = '#/pages/goods/detail?proId=2'))
  await button(phone, '加入购物车').click()
  await phone.getByRole('button', { name: '确定' }).click()
  await phone.getByText('购物车加入成功').waitFor()
  await button(phone, /购物车/).click()
  await front(phone).getByRole('checkbox').first().click()
  await phone.picture('cart')
  await button(phone, /结算/).click()
  await front(phone).getByText('优惠券').first().click()
  await phone.getByRole('dialog').getByRole('button', { name: '使用' }).first().click()
  await front(phone).getByText('请选择优惠券').waitFor({ state: 'hidden' })
  await phone.picture('coupon')
  await button(phone, '去支付').click()

  await front(phone).getByText('余额支付').click()
  // A double tap pays once.
  await button(phone, '确认支付').dblclick()
  for (const digit of '123456') await phone.getByRole('button', { name: digit, exact: true }).last().click()
  await front(phone).getByText('我的订单').waitFor()
  await phone.picture('orders')
  await front(phone).getByText('待发货').nth(1).waitFor()
  await button(phone, '提醒发货').click()
  const parcel = front(phone).locator('.order-card').first().getByRole('button', { name: '查看物流' })
  await parcel.waitFor()
  // A button that has just appeared takes no taps yet.
  await phone.waitForTimeout(600)
  await parcel.click()
  await front(phone).getByText('已发货').first().waitFor()
  // The password is neither in the storage nor in the address.
  expect(await phone.evaluate(() => JSON.stringify(localStorage) + location.href)).not.toContain('123456')
  expect(phone.errors).toEqual([])
})

it("closes the payment provider's page when it leads back to the mall", async () => {
  // On a port of its own: browsers don't let a page that a test has made up lead to this machine.
  const provider = createServer((_, out) => out.end(`<a href="${home}">paid</a>`)).listen(0, '127.0.0.1')
  onTestFinished(() => void provider.close())
  const payment = [{ pay_type: 'joinpay_alipay' as const, name: '支付宝', icon: '' }]
  const list = { def_recharge_num: [50], is_user_recharge_num: 0, min_recharge_num: 0, has_give: 0 }
  answer(userApi.rechargeSettings, () => ({ payment, balance_name: '余额', list }))
  answer(paymentApi.pay, () => ({ result: `http://127.0.0.1:${(provider.address() as AddressInfo).port}` }))
  const phone = await phoneOf('13800000004', 'pages/user/recharge/recharge')
  await button(phone, '立即充值').click()
  await phone.frameLocator('iframe').getByText('paid').waitFor()
  // A page that has just opened takes no taps.
  await phone.waitForTimeout(500)
  await phone.frameLocator('iframe').getByText('paid').click()
  await button(phone, '立即充值').waitFor()
  await phone.waitForTimeout(1500)
  await phone.goBack()
  await front(phone).locator('.composed-page').waitFor()
})
