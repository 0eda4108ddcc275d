import { expect, it, vi } from 'vitest'
import { answer, refuse } from '../../mall/answer'
import { usableCoupons } from '../../mall/coupons'
import { holding, movements } from '../../mall/ledger'
import { findMember } from '../../mall/members'
import { readSms } from '../../mall/sms'
import { orderApi } from '../../src/server/order'
import { paymentApi } from '../../src/server/payment'
import { userApi } from '../../src/server/user'
import { open, until } from '../phone'

const RECHARGE = 'pages/user/recharge/recharge'

it('recharges through a payment app, then balance and gifts are there once', async () => {
  const member = findMember('13800000003')!
  const [coupons, points] = [usableCoupons(member).length, holding(member, 'score')]
  const phone = await open(RECHARGE, { as: member.mobile })
  await phone.tap(/充值奖励/)
  await phone.sees('单次充500元 送120积分 满199减30元*1张优惠券')
  await phone.back()
  await phone.tap(/^500/)
  await phone.tap('立即充值')
  await phone.tap('确认支付')
  await phone.sees('支付成功')
  await phone.user.click(phone.top.querySelector('.sticky-bar button')!)
  await until(() => expect(phone.address()).toBe('/pages/index/index'))
  expect(phone.asked(paymentApi.pay)).toEqual([{ union_id: 0, pay_price: 500, pay_type: 'wechat' }])
  expect(holding(member, 'balance')).toBe(700)
  expect(holding(member, 'score')).toBe(points + 120)
  expect(usableCoupons(member)).toHaveLength(coupons + 1)
  expect(movements(member)).toContainEqual(expect.objectContaining({ kind: 'recharge', amount: 500 }))
  expect(sessionStorage.getItem('rechargeOrderId')).toBeNull()
})

it('types an amount from the minimum on, then pays it by card', async () => {
  const member = findMember('13800000004')!
  const phone = await open(RECHARGE, { as: member.mobile })
  await phone.tap('其他金额')
  await phone.tap('银行卡支付')
  for (const [text, word] of [
    ['', '请输入要充值的金额'],
    ['0', '请输入要充值的金额'],
    ['.', '请输入要充值的金额'],
    // The field ignores signs and a third decimal.
    ['-9.999', '最低充值金额10元'],
  ] as const) {
    await phone.type('请输入需要充值的金额', text)
    await phone.tap('立即充值')
    await phone.sees(word)
  }
  expect(phone.asked(paymentApi.pay)).toEqual([])
  await phone.type('请输入需要充值的金额', '12.5')
  await phone.tap('立即充值')
  await phone.sees('接收验证码: 138****0004')
  await phone.type('验证码', readSms(member.mobile)!)
  await phone.tap('确认支付')
  await phone.sees('支付成功 ¥12.50')
  expect(phone.asked(paymentApi.pay)[0]).toMatchObject({ pay_price: 12.5 })
  expect(holding(member, 'balance')).toBe(212.5)
})

it('returns after paying in another app, then sees that the recharge has succeeded', async () => {
  const phone = await open('pages/user/balance/details', { as: '13800000005' })
  sessionStorage.setItem('rechargeOrderId', '77')
  answer(orderApi.isPaid, ({ payment_order_union_id }) => ({ is_pay: payment_order_union_id === 77 ? 1 : 0 }))
  await phone.tap('充值')
  await phone.rests()
  phone.hold = true
  await until(() => expect(phone.asked(orderApi.isPaid)).toHaveLength(1))
  phone.hold = false
  // The first answer comes while another page is in front.
  await phone.tap(/充值奖励/)
  await phone.sees('单次充')
  phone.release(0)
  await phone.rests()
  await phone.back()
  await phone.sees('充值成功')
  expect(sessionStorage.getItem('rechargeOrderId')).toBeNull()
})

it('asks twenty times for the outcome of a payment by app, then once whenever the page shows', async () => {
  const phone = await open('pages/user/balance/details', { as: '13800000005' })
  sessionStorage.setItem('rechargeOrderId', '79')
  answer(orderApi.isPaid, () => ({ is_pay: 0 }))
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await phone.tap('充值')
  const waits = async (turns: number) => {
    for (let turn = 0; turn < turns; turn++) {
      await phone.rests()
      vi.advanceTimersByTime(2000)
    }
  }
  await waits(22)
  expect(phone.asked(orderApi.isPaid)).toHaveLength(20)
  await phone.tap(/充值奖励/)
  await phone.sees('单次充')
  await phone.back()
  await waits(3)
  expect(phone.asked(orderApi.isPaid)).toHaveLength(21)
  vi.useRealTimers()
})

it('takes no earlier payment by app for the one under way', async () => {
  const phone = await open('pages/user/balance/details', { as: '13800000005' })
  sessionStorage.setItem('rechargeOrderId', '80')
  answer(orderApi.isPaid, () => ({ is_pay: 1 }))
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await phone.tap('充值')
  await phone.rests()
  phone.hold = true
  await phone.tap('立即充值')
  await until(() => expect(phone.asked(paymentApi.pay)).toHaveLength(1))
  phone.hold = false
  await until(() => {
    vi.advanceTimersByTime(2000)
    expect(phone.text()).toContain('上一笔充值已到账')
  })
  phone.release(0)
  await phone.tap('确认支付')
  await phone.sees('支付成功')
  vi.useRealTimers()
})

it("leaves right after a payment, then the mall isn't asked about it again", async () => {
  const phone = await open('pages/user/balance/details', { as: '13800000006' })
  await phone.tap('充值')
  await phone.tap('立即充值')
  await phone.tap('确认支付')
  await phone.sees('支付成功')
  await phone.back()
  await until(() => expect(sessionStorage.getItem('rechargeOrderId')).toBeNull())
})

it('opens the recharge page while recharges are closed, then it says so and goes back', async () => {
  answer(userApi.rechargeSettings, () => refuse('系统维护'))
  const phone = await open(RECHARGE)
  await phone.sees('充值不可用')
  answer(userApi.rechargeSettings, () => null)
  await phone.tap('返回首页')
  await phone.tap('充值')
  await phone.sees('当前未开通充值功能')
  await until(() => expect(phone.address()).toBe('/pages/user/index'))
})

it('comes back from a payment page before the mall has the money, then waits for it', async () => {
  const payment = [{ pay_type: 'joinpay_alipay' as const, name: '支付宝', icon: '' }]
  const list = { def_recharge_num: ['100'], is_user_recharge_num: 0, min_recharge_num: '', has_give: 0 }
  answer(userApi.rechargeSettings, () => ({ balance_name: '余额', payment, list }))
  answer(paymentApi.pay, () => ({ payment_order_union_id: 78, result: 'https://pay.invalid/' }))
  let is_pay = 0
  answer(orderApi.isPaid, () => ({ is_pay }))
  const phone = await open('pages/user/balance/details', { as: '13800000005' })
  await phone.tap('充值')
  await phone.tap('立即充值')
  await phone.sees('网页由 pay.invalid 提供')
  await phone.back()
  await phone.sees('暂未确认到账，如已支付请稍候')
  is_pay = 1
  await phone.sees('充值成功')
})
