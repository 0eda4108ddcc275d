import { expect, it } from 'vitest'
import { holding } from '../../mall/ledger'
import { findMember } from '../../mall/members'
import { orders, setStatus } from '../../mall/orders'
import { cash } from '../../src/server/cash'
import { distribution } from '../../src/server/distribution'
import { open, type Phone } from '../phone'

const me = '13800000001'
const figure = (phone: Phone, name: string) => Number(new RegExp(`([\\d.]+)元 ${name}`).exec(phone.text())?.[1])

async function typePassword(phone: Phone) {
  await phone.sees('请输入支付密码')
  for (const digit of '123456') await phone.tap(digit)
}

it('pays a commission once the customer has the goods, and shows the same sums everywhere', async () => {
  let phone = await open('plugins/extensions/distribution/index', { as: me })
  await phone.sees('未结算')
  const frozen = figure(phone, '未结算')
  const settled = figure(phone, '已结算')

  const order = orders(findMember('13800000002')!).find(({ status }) => status === 2)!
  setStatus(order, 3)
  const amount = Number(order.total_pay_price) / 10
  phone = await open('plugins/extensions/distribution/index', { as: me })
  await phone.sees('未结算')
  expect(figure(phone, '未结算')).toBeCloseTo(frozen - amount, 2)
  expect(figure(phone, '已结算')).toBeCloseTo(settled + amount, 2)

  const free = holding(findMember(me)!, 'income').toFixed(2)
  phone = await open('plugins/extensions/index', { as: me })
  await phone.sees(`可提现 ${free}元`.replace('可提现 ', ''))
  await phone.tap('提现明细')
  await phone.sees(`${free}元 可提现金额`)
})

it('takes money out once, and leads to the records when nobody has said so', async () => {
  const before = holding(findMember(me)!, 'income')
  const phone = await open('plugins/extensions/cash/edit', { as: me })
  await phone.type(/最高可提现/, '20')
  await phone.sees('19.88元')
  phone.deaf = true
  await phone.tap('确认提现')
  await typePassword(phone)
  await phone.sees('没有收到结果')
  phone.deaf = false
  await phone.tap('去查看')
  await phone.sees('待审核')
  expect(phone.asked(cash.submit)).toHaveLength(1)
  expect(holding(findMember(me)!, 'income')).toBe(before - 20)
})

it.each([
  ['5', '最少提现10元'],
  ['99999', '您的可提现金额不足以提现'],
])('does not send a withdrawal of %s', async (amount, words) => {
  const phone = await open('plugins/extensions/cash/edit', { as: me })
  await phone.type(/最高可提现/, amount)
  await phone.tap('确认提现')
  await phone.sees(words)
  expect(phone.asked(cash.submit)).toEqual([])
})

it('lets members apply who earn nothing yet', async () => {
  const phone = await open('plugins/extensions/distribution/index', { as: '13800000008' })
  await phone.type('请输入您的真实姓名', '顾南')
  await phone.type('请输入您的手机号码', '1380000')
  await phone.tap('确认提交')
  await phone.sees('请正确填写手机号码')
  await phone.type('请输入您的手机号码', '13800000008')
  await phone.tap('确认提交')
  await phone.sees('申请已提交')
  expect(phone.asked(distribution.apply)).toHaveLength(1)
})
