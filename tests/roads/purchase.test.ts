import { expect, it } from 'vitest'
import { readSms } from '../../mall/sms'
import { addAddress, button, front, openPhone, useBrowser } from './browser'

useBrowser()

it('searches, logs in for the first time, adds an address and pays an order', async () => {
  const phone = await openPhone()
  await front(phone).getByText('羽绒服', { exact: true }).first().click()
  // Searches for the placeholder, which is the word that was tapped.
  await front(phone).getByPlaceholder('羽绒服').press('Enter')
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
  await front(phone).locator('.order-card').first().getByRole('button', { name: '查看物流' }).click()
  await front(phone).getByText('已发货').first().waitFor()
  // The password is neither in the storage nor in the address.
  expect(await phone.evaluate(() => JSON.stringify(localStorage) + location.href)).not.toContain('123456')
  expect(phone.errors).toEqual([])
})
