import { expect, it, vi } from 'vitest'
import { answer, dispatch, refuse } from '../../mall/answer'
import { holding } from '../../mall/ledger'
import { addMember, findMember, logIn } from '../../mall/members'
import { bankCards } from '../../mall/shopping/bank-cards'
import { readSms } from '../../mall/sms'
import { friendApi } from '../../src/server/friend'
import { orderApi } from '../../src/server/order'
import { payeeCodeApi } from '../../src/server/payee-code'
import type { PayType } from '../../src/server/payment'
import { protectedBalanceApi } from '../../src/server/protected-balance'
import { voucherApi } from '../../src/server/voucher'
import { loses, open, until } from '../phone'

const one = '13800000001'
const other = '13800000002'

/** The balance on an account's home page, checked against its ledger. */
async function stands(as: string, home: string, kind?: string) {
  const phone = await open(home, { as })
  if (kind) await phone.tap(kind)
  await phone.rests()
  while (!phone.text().includes('没有更多了')) {
    await phone.tap('加载更多')
    await phone.rests()
  }
  const lines = [...document.querySelectorAll('.ledger-row .much b')].map(({ textContent }) => Number(textContent))
  const held = Number(document.querySelector('.wallet-head strong')!.textContent)
  expect(lines.reduce((sum, amount) => sum + amount, 0)).toBeCloseTo(held, 2)
  return held
}

const allOf = async (as: string) => ({
  vouchers: await stands(as, 'protect/consumer/index', '消费保'),
  shops: await stands(as, 'protect/merchant_consumer/index', '消费保'),
  protected: await stands(as, 'protect/balance_royal/index'),
  balance: holding(findMember(as)!, 'balance'),
})

it('buys, pays with, gives and withdraws vouchers, with matching ledgers for both members', async () => {
  const friendOf = findMember(other)!
  friendOf.paymentPassword = '123456'
  // Names may contain characters that have a meaning in addresses.
  friendOf.nickname = 'x&user_id=9#%'
  const before = [await allOf(one), await allOf(other)] as const

  let phone = await open('protect/consumer/recharge_consumer', { as: one })
  await phone.tap(/^200/)
  await phone.tap('立即充值')
  await phone.typePassword()
  await phone.sees('充值成功')

  phone = await open('protect/consumer/capital/capital_beenout', { as: one })
  await phone.tap('复购消费券')
  await phone.tap(/^100 ?个/)
  await phone.tap('确认')
  await phone.typePassword()
  await phone.sees('复购成功')
  await phone.sees('-100.00')

  phone = await open('protect/cashier/payment?id=2', { as: one })
  await phone.sees(friendOf.nickname)
  await phone.type('请输入金额', '8.8')
  await phone.tap('确认转账')
  await phone.sees('请选择支付方式')
  await phone.tap('余额支付')
  await phone.tap('确认转账')
  await phone.typePassword()
  await phone.sees('付款成功')

  phone = await open('protect/friend/friend?type=consumer', { as: one })
  await phone.tap(friendOf.nickname)
  await phone.sees('编号：2')
  await phone.type('请输入金额', '12.5')
  await phone.tap('确认转账')
  await phone.typePassword()
  await phone.sees('转账成功')

  phone = await open('protect/friend/friend?type=balance_royal&title=储值宝', { as: one })
  await phone.tap(friendOf.nickname)
  await phone.sees('请收积分')
  await phone.tap('更多')
  await phone.tap('转账')
  await phone.type('请输入金额', '5')
  await phone.tap('确认转账')
  await phone.tap('确定')
  await phone.sees('转账成功')

  for (const [account, way, amount] of [
    ['consumer', '转入余额', '50'],
    ['merchant_consumer', '转入储值宝', '20'],
  ] as const) {
    phone = await open(`protect/${account}/consumer_withdraw?from=2&merchant_cash_type=2`, { as: other })
    await phone.tap(way)
    await phone.type(/^最高可提现/, amount)
    await phone.tap('确认提现')
    await phone.typePassword()
    await phone.sees(way.replace('转入', '已转入'))
  }

  const after = [await allOf(one), await allOf(other)] as const
  // A purchase activates an earlier order of 300.
  expect(after[0].vouchers).toBeCloseTo(before[0].vouchers + 200 + 300 + 95 - 12.5, 2)
  expect(after[0].balance).toBeCloseTo(before[0].balance - 200 - 8.8, 2)
  expect(after[0].protected).toBeCloseTo(before[0].protected - 5, 2)
  expect(after[1].vouchers).toBeCloseTo(before[1].vouchers + 12.5 - 50, 2)
  expect(after[1].balance).toBeCloseTo(before[1].balance + 8.8 + 50, 2)
  expect(after[1].shops).toBeCloseTo(before[1].shops - 20, 2)
  expect(after[1].protected).toBeCloseTo(before[1].protected + 5 + 20, 2)

  phone = await open('protect/cashier/proceeds_record', { as: other })
  await phone.sees(/林小满.*8\.80/)
  phone = await open('protect/consumer/dialogue/consumer_dialogue?user_id=1', { as: other })
  await phone.sees('数量 12.50')
})

it('shows a payment to the payee who is looking at the proceeds, and still to the payer after the message', async () => {
  const payer = await open('protect/cashier/payment?id=2', { as: one })
  await payer.type('请输入金额', '3.2')
  await payer.tap('余额支付')
  await payer.tap('确认转账')
  await payer.typePassword()
  await payer.sees(/20\d\d-\d\d-\d\d \d\d:\d\d 付款成功 ¥ 3 \.20/)

  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const payee = await open('protect/cashier/proceeds_record', { as: other })
  await payee.sees('3.20')
  const headers = { 'x-access-token': logIn(findMember(one)!) }
  await dispatch(payeeCodeApi.pay, { id: 2, pay_price: '4.5', pay_type: 'balance' }, headers)
  vi.advanceTimersByTime(10_000)
  await payee.sees('4.50')
  vi.useRealTimers()
})

it("doesn't send the private note of a payment", async () => {
  const phone = await open('protect/friend/friendpayment?id=2', { as: one })
  await phone.tap('添加备注')
  await phone.type('只在本页显示，不会发给对方', '昨天的午饭')
  await phone.tap('确认')
  await phone.sees('昨天的午饭 修改')
  await phone.type('请输入金额', '6')
  await phone.tap('确认转账')
  await phone.tap('确定')
  await phone.sees('付款成功')
  expect(phone.asked(payeeCodeApi.pay)).toEqual([{ pay_price: '6', pay_type: 'balance', id: '2' }])
})

it('transfers nothing after the number of the payee was edited', async () => {
  const phone = await open('protect/consumer/dialogue/consumer_accounts')
  await phone.type('请输入金额', '10')
  await phone.type('请输入会员手机号', '13800000003')
  await phone.tap('搜索')
  await phone.sees('许知夏')
  await phone.type('请输入会员手机号', '13800000004')
  await phone.misses('许知夏')
  await phone.tap('确认转账')
  await phone.sees('请输入转送会员')
  expect(phone.asked(voucherApi.transfer)).toEqual([])
})

it.each([
  ['protect/cashier/payment?id=2', '确认转账', payeeCodeApi.pay, 'pages/user/balance/list'],
  ['protect/friend/friendpayment?id=2', '确认转账', payeeCodeApi.pay, 'pages/user/balance/list'],
  ['protect/balance_royal/shifttopay', '确认转入', voucherApi.rechargeProtectedBalance, 'protect/balance_royal/index'],
  ['protect/balance_royal/rollout', '确认转出', protectedBalanceApi.withdraw, 'protect/balance_royal/index'],
  ['protect/consumer/consumer_withdraw', '确认提现', voucherApi.withdraw, 'protect/consumer/index'],
  [
    'protect/merchant_consumer/consumer_withdraw?merchant_cash_type=1',
    '确认提现',
    voucherApi.withdraw,
    'protect/merchant_consumer/index',
  ],
  [
    'protect/merchant_consumer/consumer_withdraw?merchant_cash_type=2',
    '确认提现',
    voucherApi.withdraw,
    'protect/merchant_consumer/index',
  ],
  ['protect/friend/transfer?user_id=2', '确认转账', friendApi.transfer, 'protect/friend/dialogue'],
  [
    'protect/consumer/dialogue/consumer_transfer?user_id=2',
    '确认转账',
    voucherApi.transfer,
    'protect/consumer/dialogue/comsumer_transfer_list',
  ],
] as const)('%s opens the ledger when no answer comes, and sends nothing twice', async (...row) => {
  const [address, button, deal, proof] = row
  const phone = await open(address)
  await phone.type(/^(请输入金额|最高可)/, '-10.009')
  await phone.find(button)
  if (address.startsWith('protect/cashier/')) await phone.tap('余额支付')
  phone.deaf = true
  await phone.tap(button)
  if (address.startsWith('protect/friend/')) await phone.tap('确定')
  else await phone.typePassword()
  await phone.sees('没有收到结果')
  phone.deaf = false
  await phone.tap('去查看')
  await until(() => expect(phone.address()).toContain(proof))
  const asked = phone.calls.filter(({ path }) => path === deal.path).map(({ ask }) => ask.price ?? ask.pay_price)
  expect(asked).toEqual(['10.00'])
})

it('opens the vouchers when the result of a card payment is unknown', async () => {
  const phone = await open('protect/consumer/recharge_consumer', { as: one })
  await phone.tap('银行卡支付')
  await phone.tap('立即充值')
  await phone.sees('接收验证码')
  await phone.type('验证码', readSms(one)!)
  phone.deaf = true
  await phone.tap('确认支付')
  await phone.sees('请先查看订单明细')
  phone.deaf = false
  await phone.tap('去查看')
  await phone.sees('+ ¥100.00')
  expect(phone.address()).toContain('protect/consumer/recharge_detail')
})

it.each([
  [
    'confirms a card payment to another member once the mall knows it',
    false,
    '支付成功 返回商城首页',
    'protect/cashier/add_card',
  ],
  ['refers to the bank when the mall never knows the result', true, '请先查看银行的扣款记录', 'pages/user/index'],
] as const)('%s', async (_, staysDeaf, words, next) => {
  const before = holding(findMember(other)!, 'balance')
  const phone = await open('protect/cashier/payment?id=2', { as: one })
  await phone.type('请输入金额', '7')
  await phone.tap('银行卡支付')
  await phone.tap('添加银行卡')
  await phone.tap(new RegExp(`^${bankCards(findMember(one)!)[0]!.bank}`))
  await phone.tap('确认转账')
  await phone.sees('接收验证码')
  await phone.type('验证码', readSms(one)!)
  phone.hold = true
  phone.deaf = true
  await phone.tap('确认支付')
  await until(() => phone.release(0))
  // The page asks for the payment's state.
  await until(() => expect(phone.asked(orderApi.isPaid)).toHaveLength(1))
  phone.deaf = staysDeaf
  phone.hold = false
  phone.release(1)
  await phone.sees(words)
  if (staysDeaf) await phone.tap('知道了')
  await until(() => expect(phone.address()).toContain(next))
  expect(holding(findMember(other)!, 'balance')).toBeCloseTo(before + 7, 2)
})

it('keeps the payee of a withdrawal while another tab is open, but not the amount', async () => {
  const held = holding(findMember(one)!, 'balance_protect')
  const phone = await open('protect/balance_royal/rollout', { as: one })
  await phone.type(/^最高可/, '20')
  await phone.tap('支付宝')
  await phone.type('点我输入支付宝账号', '13911112222')
  await phone.tap('转出到余额')
  await phone.sees('转出积分')
  await phone.type(/^最高可/, '5')
  await phone.tap('确认转出')
  await phone.typePassword()
  await phone.sees('已转入余额')
  await phone.tap('转出')
  await phone.sees('折扣说明')
  const typed = [...document.querySelectorAll('input')].map(({ value }) => value)
  expect(typed).toContain('13911112222')
  expect(typed).not.toContain('20')
  // The other tab has withdrawn from the same balance.
  await phone.type(`最高可转出${(held - 5).toFixed(2)}元`, '1')
})

it('keeps the amount after a refusal', async () => {
  let phone = await open('protect/consumer/dialogue/consumer_transfer?user_id=2', { as: one })
  await phone.tap('豆享')
  await phone.type('请输入金额', '50')
  await phone.tap('确认转账')
  await phone.typePassword()
  await phone.sees('转账成功')
  phone = await open('protect/consumer/dialogue/consumer_dialogue?user_id=1', { as: other })
  await phone.sees(/数量 49\.00 收到豆享 豆享转账/)

  phone = await open('protect/friend/transfer?user_id=2&type=2', { as: one })
  await phone.tap(/选择方式/)
  await phone.tap('积分')
  await phone.type('请输入金额', '999999{Enter}')
  await phone.rests()
  expect(phone.asked(friendApi.transfer)).toEqual([])
  await phone.tap('确认转账')
  await phone.tap('确定')
  await phone.sees('可用数量不足')
  expect(phone.asked(friendApi.transfer)).toMatchObject([{ type: '1' }])
  expect(document.querySelector<HTMLInputElement>('.amount-field input')!.value).toBe('999999')
})

it.each([[null], [[]]])('offers no payment when the mall answers %j, since it sells no vouchers', async nothing => {
  answer(voucherApi.rechargeSettings, () => nothing as null)
  const phone = await open('protect/consumer/recharge_consumer')
  await phone.sees('当前未开通充值功能')
  expect(phone.text()).not.toContain('立即充值')
})

it('recharges the typed amount after the mall has added another one to choose', async () => {
  const setAmounts = (...amounts: number[]) =>
    answer(voucherApi.rechargeSettings, () => ({
      diy_name: '消费保',
      consumption_protect_money: '5.00',
      payment: [{ pay_type: 'balance' as const, name: '余额支付', icon: '' }],
      list: amounts.map(recharge_money => ({ recharge_money })),
      is_user_recharge_num: 1,
      is_transaction_password: 1,
      is_pay_password: 0,
    }))
  setAmounts(100)
  const phone = await open('protect/consumer/recharge_consumer', { as: one })
  await phone.tap('其他金额')
  await phone.type('请输入需要充值的金额', '50')
  setAmounts(100, 5000)
  await phone.tap('消费保')
  await phone.rests()
  await phone.back()
  await phone.sees('5000')
  await phone.tap('立即充值')
  await until(() => expect(phone.asked(voucherApi.recharge)).toMatchObject([{ pay_price: 50 }]))
})

it('shows the turnover of referred members', async () => {
  const phone = await open('protect/consumer/earnings_salary/team_preformance', { as: one })
  await phone.sees('累计消费券订单')
})

it('adds a friend once, even when the answer is lost', async () => {
  const phone = await open('protect/friend/addfriend', { as: one })
  await phone.type('搜索名单/ID', '顾南')
  await phone.tap('搜索')
  await phone.tap('添加好友')
  loses(phone, friendApi.add)
  await phone.tap('确定')
  await phone.sees('添加成功')
  expect(phone.asked(friendApi.add)).toHaveLength(1)
})

it('applies for a voucher account, then opens it after the review', async () => {
  const as = addMember('13900000016', '123456').mobile
  const phone = await open('protect/consumer/index', { as })
  await phone.sees('请申请消费保')
  await phone.tap('确定')
  loses(phone, voucherApi.apply)
  await phone.tap('提交申请')
  await phone.sees('申请已提交')
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 10_000)
  const home = await open('protect/consumer/index', { as })
  await home.sees('消费券大发送')
})

it.each([
  ['protect/cashier/payment?id=2', voucherApi.payeeTerms],
  ['protect/friend/friendpayment?id=2', payeeCodeApi.toPay],
])('offers no payment to an unknown payee: %s', async (address, terms) => {
  answer<never, unknown>(terms, () => ({ supportPayTypes: ['balance'], user: null }))
  const phone = await open(address, { as: one })
  await phone.sees('没有找到收款人')
  expect(phone.text()).not.toContain('确认转账')
})

it("shows the amounts that belong to a voucher order's state", async () => {
  const sums = { now_money: '100.00', income: '40.00', can_income: '60.00', can_cash_money: '30.00' }
  const list = [0, 1, 2, 3].map(status => ({ ...sums, id: status + 1, status, created_at: '', out_no: '' }))
  answer(voucherApi.orders, () => ({ list, page_count: 1 }) as never)
  const phone = await open('protect/consumer/capital/earnings_beenout')
  await phone.sees(/待赠送 100.00 消费券订单 60.00 待赠送消费券/)
  await phone.sees(/收益中 100.00 消费券订单 40.00 已赠送消费券 60.00 待赠送消费券/)
  await phone.sees(/已赠送 100.00 消费券订单 40.00 已赠送消费券 30.00 已结算消费券/)
  await phone.sees(/待激活 100.00 待激活金额 60.00 待赠送消费券/)
})

it('leads to the transfer when a member who was found is a friend already', async () => {
  // The friend is far down in the list.
  answer(friendApi.list, () => ({ list: [] }))
  const phone = await open('protect/friend/friend?type=consumer', { as: one })
  await phone.type('搜索名单/ID', '2')
  await phone.tap('搜索')
  await phone.tap('添加好友')
  await phone.tap('确定')
  await phone.sees('你们已经是好友')
  await phone.tap('转豆')
  await phone.sees('当前余额')
})

it('moves protected balance into the balance although the mall offers no way to withdraw', async () => {
  const ask = vi.fn(() => null)
  answer(protectedBalanceApi.withdraw, ask)
  answer<never, unknown>(protectedBalanceApi.withdrawalSettings, () => ({
    setting: { cash_type: [], cash_type_name: [], pay_password_status: '1' },
    // A password counts as set whatever the mall writes for it, except 0 and false.
    user_info: { money: '50.00', is_transaction_password: 'set' },
  }))
  const phone = await open('protect/balance_royal/rollout', { as: one })
  await phone.sees('暂时不能提现')
  await phone.tap('转出到余额')
  await phone.type('最高可转出50.00元', '20')
  await phone.tap('确认转出')
  await phone.typePassword()
  await until(() => expect(ask).toHaveBeenCalled())
  expect(phone.asked(protectedBalanceApi.withdraw)).toMatchObject([{ type: 'balance', price: '20' }])
})

it('sends an empty password with a withdrawal when the mall asks for none', async () => {
  answer(protectedBalanceApi.withdraw, () => null)
  answer<never, unknown>(protectedBalanceApi.withdrawalSettings, () => ({
    setting: { pay_password_status: '0' },
    user_info: { money: '50.00', is_transaction_password: 0 },
  }))
  const phone = await open('protect/balance_royal/rollout', { as: one })
  await phone.tap('转出到余额')
  await phone.type('最高可转出50.00元', '20{Enter}')
  await phone.rests()
  expect(phone.asked(protectedBalanceApi.withdraw)).toEqual([])
  await phone.tap('确认转出')
  await until(() =>
    expect(phone.asked(protectedBalanceApi.withdraw)).toMatchObject([{ price: '20', transaction_password: '' }]),
  )
})

it('withdraws to the chosen card as it is now, and not to one that was removed', async () => {
  const cards = bankCards(findMember(one)!)
  const phone = await open('protect/consumer/consumer_withdraw?from=2', { as: one })
  await phone.type(/^最高可/, '10')
  await phone.tap('银行卡')
  await phone.tap('添加新银行卡')
  await phone.tap(/中国建设银行/)

  /** Leaves the form for the page that adds a card, and returns. */
  async function visitCards(change: () => void) {
    await phone.tap(/^中国建设银行/)
    await phone.tap('添加新银行卡')
    await phone.sees('绑定银行卡')
    await phone.rests()
    change()
    await phone.tap('返回')
  }
  await visitCards(() => (cards[1]!.bank_card_no = '6217000010000005678'))
  await phone.sees('中国建设银行(5678)')
  await phone.tap('确认提现')
  await phone.typePassword()
  await until(() => expect(phone.asked(voucherApi.withdraw)).toHaveLength(1))
  expect(phone.asked(voucherApi.withdraw)[0]).toMatchObject({ bank_account: '6217000010000005678' })

  await phone.type(/^最高可/, '10')
  await phone.tap('银行卡')
  await phone.tap(/中国建设银行/)
  await visitCards(() => cards.pop())
  await phone.sees('添加新银行卡')
  await phone.tap('确认提现')
  await phone.sees('请输入您的银行卡开户名')
  expect(phone.asked(voucherApi.withdraw)).toHaveLength(1)
})

it('orders the chosen amount though the mall offers others meanwhile, and none in its place', async () => {
  const terms = { out_money: '900.00', freeze_out_money: '0', income: '0', pay_password_status: 0 }
  let amounts = ['100', '1,000', '500']
  answer<never, unknown>(voucherApi.giftInfo, () => ({ ...terms, return_info: amounts }))
  answer(voucherApi.turnIntoOrder, () => refuse('请稍后再试'))
  const phone = await open('protect/consumer/capital/capital_beenout', { as: one })
  await phone.tap('复购消费券')
  await phone.tap(/^1,000 ?个/)
  amounts = ['50', '100', '1,000']
  await phone.tap('确认')
  await phone.sees(/50 个/)
  amounts = ['50', '100']
  await phone.tap('确认')
  await phone.misses('1,000 个')
  await phone.tap('确认')
  await phone.sees('请选择复购数量')
  expect(phone.asked(voucherApi.turnIntoOrder).map(({ money }) => money)).toEqual(['1000', '1000'])
})

it("shows a friend's transfer in the open conversation, and asks for its older pages only then", async () => {
  const transfers = Array.from({ length: 30 }, (_, index) => ({
    order_type: 1,
    type: 2,
    created_at: 1_766_000_000 - index,
    price: `${index}.00`,
  }))
  answer(friendApi.transferRecords, ({ page }) => ({
    list: transfers.slice((Number(page) - 1) * 10, Number(page) * 10),
  }))
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const phone = await open('protect/friend/dialogue?user_id=1', { as: other })
  await phone.tap('加载更多')
  await phone.sees('数量 19.00')
  await phone.rests()
  const pagesAsked = () => phone.asked(friendApi.transferRecords).map(({ page }) => Number(page))
  vi.advanceTimersByTime(10_000)
  await until(() => expect(pagesAsked()).toEqual([1, 2, 1]))
  await phone.rests()
  transfers.unshift({ order_type: 2, type: 2, created_at: 1_766_000_100, price: '4.56' })
  vi.advanceTimersByTime(10_000)
  await phone.sees('数量 4.56')
  expect(pagesAsked()).toEqual([1, 2, 1, 1, 1, 2])
  vi.useRealTimers()
})

it('asks for another way to pay when the chosen one is no longer offered', async () => {
  const offer = (...supportPayTypes: PayType[]) =>
    answer(voucherApi.payeeTerms, () => ({
      supportPayTypes,
      user: { nickname: '周一航', avatar_url: '' },
      is_pay_password: 1,
      pay_password_status: 0,
      balance_proctect_name: '储值宝',
      consumption_protect_name: '消费保',
    }))
  offer('balance', 'balance_protect', 'consumption_protect')
  const phone = await open('protect/cashier/payment?id=2', { as: one })
  await phone.tap('消费保支付')
  offer('balance')
  answer(payeeCodeApi.pay, () => refuse('消费保支付已关闭'))
  await phone.type('请输入金额', '5')
  await phone.tap('确认转账')
  await phone.tap('确定')
  await phone.misses('消费保支付 ')
  await phone.type('请输入金额', '5')
  await phone.tap('确认转账')
  await phone.sees('请选择支付方式')
  expect(phone.asked(payeeCodeApi.pay).map(({ pay_type }) => pay_type)).toEqual(['consumption_protect'])
})

it('pays with no card in place of a chosen one that was removed', async () => {
  const cards = [3, 4, 5].map(card_id => ({
    card_id,
    bank: `银行${card_id}`,
    bank_card_no: `622588000000000${card_id}`,
  }))
  const terms = () => ({ pay_info: [{ type: 'joinpay_fast', name: '银行卡支付', bank_card_list: cards }], config: {} })
  answer<never, unknown>(voucherApi.protectedBalanceSettings, terms)
  const phone = await open('protect/balance_royal/shifttopay', { as: one })
  await phone.type('请输入金额', '5')
  await phone.tap('银行3')
  await phone.tap(/^银行4/)
  await phone.tap('添加新银行卡')
  await phone.sees('绑定银行卡')
  cards.splice(1, 1)
  await phone.tap('返回')
  await phone.misses('银行4')
  await phone.tap('确认转入')
  await phone.rests()
  expect(phone.asked(voucherApi.rechargeProtectedBalance)).toEqual([])
})
