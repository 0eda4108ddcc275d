import { expect, it } from 'vitest'
import { addAddress, front, home, payFromBalance, phoneOf, type RealPhone, useBrowser } from './browser'

useBrowser()

const tap = (phone: RealPhone, name: string | RegExp) => front(phone).getByRole('button', { name }).first().click()

it('books a service, shows its code to the clerk who writes it off, and reviews it', async () => {
  const phone = await phoneOf('13800000003', 'mch/appointment/index')
  await phone.picture('services')
  await tap(phone, /猫狗洗护/)
  await tap(phone, '立即预约')
  await front(phone).getByRole('radio', { name: '中型' }).click()
  await front(phone).getByRole('button', { name: '立即预约' }).last().click()

  await front(phone).getByText('毛球球宠物').waitFor()
  await front(phone).getByPlaceholder('如过敏、停车、几位同行').fill('它怕吹风机')
  await tap(phone, '去支付')
  await phone.getByText('预约时段为必填项*').waitFor()
  await front(phone).getByRole('radio', { name: '下午' }).click()
  await phone.picture('booking-form')
  await tap(phone, '去支付')
  await payFromBalance(phone)

  await tap(phone, '核销码')
  const code = await front(phone).locator('.redemption-code b').innerText()
  await tap(phone, '查看订单')
  await front(phone).getByText('它怕吹风机').waitFor()
  await phone.picture('booking')
  const number = await front(phone)
    .getByText(/^\s*D\d{16}/)
    .innerText()
  await tap(phone, '查看核销码')
  await front(phone).getByAltText('核销码').waitFor()

  // The address that the code holds: the clerk has scanned it.
  const clerk = await phoneOf('13800000001', `mch/appointment/destory/index?pickCode=${code}`)
  await clerk.getByText('核销成功').waitFor()
  await clerk.goto(`${home}#/mch/verifier/index`)
  await front(clerk).getByText(number.trim().slice(0, 17)).waitFor()

  await phone.reload()
  await tap(phone, '去评价')
  await front(phone)
    .getByPlaceholder(/商品满足你的期待吗/)
    .fill('洗得香香的，一点没闹')
  await tap(phone, '确认发布')
  await front(phone).getByText('评价成功').first().waitFor()
  expect([...phone.errors, ...clerk.errors]).toEqual([])
})

it('opens a group, and sees it succeed once a friend has joined', async () => {
  const opener = await phoneOf('13800000001', 'mch/group-buy/list')
  await opener.picture('group-offers')
  await front(opener).getByText('羊毛双面呢系带大衣').click()
  await front(opener)
    .getByRole('button', { name: /发起拼单/ })
    .click()
  await opener.picture('group-attributes')
  await tap(opener, '确定')
  await tap(opener, '去支付')
  await payFromBalance(opener)
  await front(opener).getByText('还差1位好友即可完成拼团').waitFor()
  await opener.picture('group')

  const friend = await phoneOf('13800000003', new URL(opener.url()).hash.slice(2))
  await tap(friend, '加入拼团')
  await tap(friend, '确定')
  await addAddress(friend, '许知夏', '13800000003')
  await tap(friend, '去支付')
  await front(friend).getByText('微信支付').click()
  await tap(friend, '确认支付')
  await friend.getByRole('dialog').getByRole('button', { name: '确认支付' }).click()
  await front(friend).getByText('恭喜您，拼团成功啦！').waitFor()

  await opener.reload()
  await front(opener).getByText('恭喜您，拼团成功啦！').waitFor()
  expect([...opener.errors, ...friend.errors]).toEqual([])
})
