import { expect, it } from 'vitest'
import { answer } from '../../mall/answer'
import { findMember } from '../../mall/members'
import { bankCards } from '../../mall/shopping/bank-cards'
import { readSms } from '../../mall/sms'
import { bankCardApi } from '../../src/server/bank-card'
import { OrderStatus } from '../../src/server/order'
import { quickPayApi } from '../../src/server/quick-pay'
import { getBankBin } from '../../src/shared/payment/bank-bin'
import { orderId, orderOf } from '../orders'
import { open, type Phone, until } from '../phone'

// Each test has its own member. Card 1 is signed for quick pay, card 2 isn't.
const SIGNING = 'pages/bankCard/add_card/add_card'

async function fillIn(phone: Phone, mobile: string) {
  await phone.type('持卡人', '林小满')
  await phone.type('身份证号', '110101199506180018')
  await phone.type('手机号', mobile)
}

it("signs a card with the bank's SMS code, then pays an order with it", async () => {
  const member = findMember('13800000003')!
  const phone = await open('plugins2/bankCard/bankCardList', { as: member.mobile })
  await phone.tap(/去认证/)
  await phone.tap('下一步')
  await phone.sees('中国建设银行 储蓄卡')
  await fillIn(phone, '13900000000')
  await phone.tap('下一步')
  await phone.sees('接收验证码: 13900000000')
  await phone.sees(/\d+秒后重发/)
  await phone.tap('确定签约')
  await phone.sees('请输入验证码')
  // Phones with little memory reload the page while the member reads the message with the code.
  await phone.leaveAndReload()
  await phone.type('验证码', '000')
  await phone.tap('确定签约')
  await phone.tap('签约')
  await phone.sees('验证码错误')
  await phone.type('验证码', readSms('13900000000')!)
  await phone.tap('确定签约')
  await phone.tap('签约')
  await phone.misses('未认证')
  expect(phone.asked(quickPayApi.addCard)).toMatchObject([{ card_no: '6217000010000001234', expire_date: '', cvv: '' }])
  expect(phone.address() + JSON.stringify({ ...localStorage })).not.toContain('6217000010000001234')

  await until(() => expect(phone.address()).toBe('/plugins2/bankCard/bankCardList'))
  const bought = orderOf(member.mobile, 2)
  bought.total_pay_price = '12.50'
  const cashier = await open(`pages/order/pay?orderId=${bought.id}`, { as: member.mobile })
  await cashier.tap('银行卡支付')
  await cashier.tap(/招商银行/)
  await cashier.tap(/中国建设银行/)
  await cashier.tap('确认支付')
  await cashier.sees('接收验证码: 139****0000')
  await cashier.sees(/\d+秒后重发/)
  await cashier.tap('确认支付')
  await cashier.sees('请输入验证码')
  await cashier.leaveAndReload()
  await cashier.type('验证码', readSms('13900000000')!)
  expect(cashier.asked(quickPayApi.sendCode)).toHaveLength(1)
  await cashier.tap('确认支付')
  await cashier.sees('支付成功 ¥12.50')
  expect(bought.status).toBe(OrderStatus.unsent)
  await cashier.leaveAndReload()
  await cashier.misses('确认支付')
})

it('shows why a card payment failed, with buttons to go on', async () => {
  const order = JSON.stringify({ union_id: orderId('13800000004', 2), card_id: 1 })
  const phone = await open(`${SIGNING}?type=10&order=${encodeURIComponent(order)}`, {
    as: '13800000004',
    isHanded: true,
  })
  await phone.rests()
  // The bank sends no code when only a link was opened.
  expect(phone.asked(quickPayApi.sendCode)).toEqual([])
  await phone.tap('获取验证码')
  await phone.sees('接收验证码: 138****0004')
  await phone.type('验证码', '1')
  await phone.tap('确认支付')
  await phone.sees('支付失败')
  await phone.tap('返回绑定银行卡')
  await phone.sees('添加银行卡')
})

it('requires month and whole year of a credit card, and refuses invalid card numbers', async () => {
  const phone = await open(SIGNING)
  await phone.type('银行卡号', '1234567812345678')
  await phone.tap('下一步')
  await phone.sees('银行卡不存在')
  await phone.type('银行卡号', '6225750012345678')
  await phone.tap('下一步')
  await fillIn(phone, '13900000001')
  await phone.type('有效期', '1230')
  await phone.tap('下一步')
  await phone.sees('请输入有效期的月/年')
  await phone.type('有效期', '13{Backspace}{Backspace}{Backspace}122030')
  await phone.type('cvv安全码', '123')
  await phone.tap('下一步')
  await phone.sees('确定签约')
  expect(phone.asked(quickPayApi.addCard)).toMatchObject([{ cardType: 'CC', expire_date: '12/2030', cvv: '123' }])
})

it('asks for the bank of an unknown card', async () => {
  const phone = await open(SIGNING)
  await phone.type('银行卡号', '8888888888888888')
  await phone.tap('下一步')
  await phone.tap('招商银行 信用卡')
  await phone.sees('完善银行卡信息')
  await phone.sees('招商银行 信用卡')
})

it('unsigns a card, then removes it', async () => {
  const phone = await open('pages/bankCard/list/list', { as: '13800000005' })
  await phone.tap('解约')
  await phone.tap('确定解约')
  await phone.sees('解约成功')
  await phone.tap('返回银行卡列表')
  await phone.misses('解约')
  await phone.tap('解绑')
  await phone.tap('确定')
  await phone.sees('解绑成功')
  await phone.misses('6688')
  expect(bankCards(findMember('13800000005')!).map(({ id }) => id)).toEqual([2])
})

it('adds a payout card once all fields are valid, then removes it', async () => {
  const phone = await open('plugins2/bankCard/bankCardList', { as: '13800000006' })
  await phone.tap('添加银行卡')
  for (const [label, text, word] of [
    ['银行卡开户名', '何景行', '请输入开户行名称'],
    ['开户行名称', '高新支行', '请输入正确的银行卡号'],
    ['银行卡号', '622202000000123', '请输入正确的银行卡号'],
    ['银行卡号', '9922020000001234567', '银行卡不存在'],
  ] as const) {
    await phone.type(label, text)
    await phone.tap('确认')
    await phone.sees(word)
  }
  expect(phone.asked(bankCardApi.add)).toEqual([])
  await phone.type('银行卡号', '6222020000007777777')
  await phone.tap('确认')
  await phone.tap(/高新支行/)
  await phone.tap('解除绑定')
  await phone.tap('确认')
  await phone.sees('解绑成功')
  await phone.misses('高新支行')
})

it.each([
  [1, ''],
  [0, '添加银行卡'],
])('with is_open_card %s the page of bank cards shows "%s"', async (is_open_card, shown) => {
  const phone = await open('plugins2/bankCard/bankCardList')
  await phone.sees('添加银行卡')
  await phone.setMall(mall => (mall.mall_setting.setting.is_open_card = is_open_card))
  await (shown ? phone.sees(shown) : phone.misses('添加银行卡'))
})

it.each([
  ['6222021234567890', '中国工商银行 储蓄卡'],
  ['9559981234567890123', '中国农业银行 储蓄卡'],
  ['6225750012345678', '招商银行 信用卡'],
  ['6223330012345678901', '东莞银行 储蓄卡'],
  // Three banks share these digits: two differ in the number's length, the third has a longer prefix.
  ['6212602012345678', '平安银行 信用卡'],
  ['6212602012345678901', '常熟农商银行 储蓄卡'],
  ['6212600012345678901', '咸丰常农商村镇银行 储蓄卡'],
])('recognises %s as %s', async (number, card) => {
  const { bankName, cardTypeName } = await getBankBin(number)
  expect(`${bankName} ${cardTypeName}`).toBe(card)
})

it('shows a number whose middle the mall hides, and the button for a first card whatever an empty list looks like', async () => {
  const card = { id: 1, bank: '招商银行', bank_card_no: '622588******6688', icon: '' }
  answer(bankCardApi.list, () => ({ list: [card] }))
  const phone = await open('plugins2/bankCard/bankCardList')
  await phone.sees('6225 88** **** 6688')
  for (const nothing of [null, []]) {
    answer(bankCardApi.list, () => nothing as never)
    await (await open('plugins2/bankCard/bankCardList')).sees('添加银行卡')
  }
})
