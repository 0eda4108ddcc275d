import { expect, it } from 'vitest'
import { findMember, logIn } from '../../mall/members'
import { home, openPhone, useBrowser } from './browser'

useBrowser()

it('finds a store nearby, orders and pays there, and shows the code for picking it up', async () => {
  const phone = await openPhone()
  const front = phone.locator('.page-frame:not(.covered)')
  const tap = (name: string | RegExp) => front.getByRole('button', { name }).first().click()
  // In front of the café, in GPS coordinates.
  await phone.context().grantPermissions(['geolocation'])
  await phone.context().setGeolocation({ latitude: 30.2774, longitude: 120.1199 })
  await phone.evaluate(token => localStorage.setItem('token', JSON.stringify(token)), logIn(findMember('13800000001')!))
  await phone.goto(`${home}#/mch/o2o/index`)

  await phone.getByLabel('地点名称').fill('文三路 100 号')
  await phone.picture('place')
  const map = phone.locator('.leaflet-map-pane')
  const unmoved = await map.getAttribute('style')
  const fingers = await phone.context().newCDPSession(phone)
  await fingers.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: 200, y: 300 }] })
  await fingers.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [{ x: 170, y: 300 }] })
  await fingers.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  expect(await map.getAttribute('style')).not.toBe(unmoved)
  await phone.getByRole('button', { name: '确定', exact: true }).click()
  await front.getByText('文三路 100 号').waitFor()
  await phone.picture('stores')
  await tap(/听泉咖啡/)

  await front.getByRole('tab', { name: '全部商品' }).click()
  await tap('选购燕麦拿铁')
  await front.getByRole('radio', { name: '冰' }).click()
  await tap('确定')
  await front.getByText('¥26.00', { exact: true }).first().waitFor()
  await phone.picture('store')
  await tap('去结算')
  await front.getByText('商家地址').waitFor()
  await tap('提交订单')
  await tap('确认支付')
  for (const digit of '123456')
    await phone.locator('.password-keypad').getByRole('button', { name: digit, exact: true }).click()

  await front.getByText('燕麦拿铁').first().click()
  await tap('查看提货码')
  await front.getByAltText('提货码').waitFor()
  await phone.picture('pickup')
  expect(phone.errors).toEqual([])
})
