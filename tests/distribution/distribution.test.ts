import { expect, it, vi } from 'vitest'
import { termsOf, withdrawals } from '../../mall/account/withdrawals'
import { answer, refuse, dispatch } from '../../mall/answer'
import { DAY } from '../../mall/clock'
import { findGoods } from '../../mall/goods'
import { holding, movements } from '../../mall/ledger'
import { findMember } from '../../mall/members'
import { orders, placeOrder, setStatus } from '../../mall/orders'
import { bankCards } from '../../mall/shopping/bank-cards'
import { settle } from '../../mall/shopping/cashier'
import { readSms, sendCode } from '../../mall/sms'
import { achievementApi } from '../../src/server/achievement'
import { customerApi } from '../../src/server/customer'
import { distributionApi } from '../../src/server/distribution'
import { identityApi } from '../../src/server/identity'
import { OrderStatus } from '../../src/server/order'
import { withdrawalApi } from '../../src/server/withdrawal'
import { session } from '../../src/session/session'
import { cardName } from '../../src/shared/payment/pay-types'
import { questions } from '../../src/shell/overlays'
import { say } from '../chains/say'
import { open, type Phone, until } from '../phone'

const me = '13800000001'
const figure = (phone: Phone, name: string) => Number(new RegExp(`([\\d.]+)元 ${name}`).exec(phone.text())?.[1])

it('pays a commission once the customer has the goods, and shows the same sums everywhere', async () => {
  let phone = await open('plugins/extensions/distribution/index', { as: me })
  await phone.sees('未结算')
  const frozen = figure(phone, '未结算')
  const settled = figure(phone, '已结算')

  const order = orders(findMember('13800000002')!).find(({ status }) => status === OrderStatus.sent)!
  setStatus(order, OrderStatus.received)
  const amount = Number(order.total_pay_price) / 10
  phone = await open('plugins/extensions/distribution/index', { as: me })
  await phone.sees('未结算')
  expect(figure(phone, '未结算')).toBeCloseTo(frozen - amount, 2)
  expect(figure(phone, '已结算')).toBeCloseTo(settled + amount, 2)

  const free = holding(findMember(me)!, 'income').toFixed(2)
  phone = await open('plugins/extensions/index', { as: me })
  await phone.sees(`${free}元`)
  const [total, waiting, income, withdrawn] = ['总金额 \\(元\\)', '待结算', '可提现', '已提现'].map(name =>
    Number(new RegExp(`${name} ([\\d.]+)`).exec(phone.text())?.[1]),
  )
  expect(total).toBeCloseTo(waiting! + income! + withdrawn!, 2)
  await phone.tap('提现明细')
  await phone.sees(`${free}元 可提现金额`)
})

it('shows sums that add up, and a list of commissions that matches them', async () => {
  let phone = await open('plugins/extensions/index', { as: me })
  await phone.sees('总金额')
  const [total, ...parts] = [/总金额 \(元\) ([\d.]+)/, /待结算 ([\d.]+)/, /可提现 ([\d.]+)/, /已提现 ([\d.]+)/].map(
    sum => Number(sum.exec(phone.text())![1]),
  )
  expect(parts.reduce((sum, part) => sum + part, 0)).toBeCloseTo(total!, 2)

  phone = await open('plugins/extensions/distribution/index', { as: me })
  await phone.rests()
  while (!phone.text().includes('没有更多了')) {
    await phone.tap('加载更多')
    await phone.rests()
  }
  const listed = [...phone.text().matchAll(/[直间]推佣金： ([\d.]+)元/g)].reduce(
    (sum, [, amount]) => sum + Number(amount),
    0,
  )
  expect(listed).toBeCloseTo(figure(phone, '总收益'), 2)
  // Refunded orders stay in the list.
  expect(phone.text()).toMatch(/已退款.{0,99}推佣金： 0\.00元/s)
})

it('keeps the typed payee while a payment password is set, and pays this payee', async () => {
  const other = '13800000002'
  findMember(other)!.paymentPassword = ''
  const phone = await open('plugins/extensions/cash/edit?from=2', { as: other })
  await phone.type(/最高可提现/, '20')
  await phone.type('点我输入支付宝真实姓名', '许母')
  await phone.type('点我输入支付宝账号', '13911112222')
  await phone.tap('确认提现')
  await phone.sees('是否需要跳转设置')
  await phone.tap('确定')
  await phone.tap('发送验证码')
  await phone.sees('发送成功')
  await phone.type('请输入验证码', readSms(other)!)
  for (const field of document.querySelectorAll<HTMLInputElement>('.page-frame:not(.covered) .digits input')) {
    await phone.user.clear(field)
    await phone.user.type(field, '123456')
  }
  await phone.tap('确认提交')
  await phone.sees('提现方式')
  await phone.rests()
  await phone.tap('支付宝')
  phone.deaf = true
  await phone.tap('确认提现')
  await phone.typePassword()
  // Withdrawals from the balance are listed in its statement.
  await phone.sees('请先查看余额明细')
  expect(phone.asked(withdrawalApi.submit)).toMatchObject([{ name: '许母', mobile: '13911112222', from: '2' }])
  phone.deaf = false
  await phone.tap('去查看')
  await phone.sees(/提现\d.*¥20\.00/)
})

it('withdraws once, and opens the records when the answer was lost', async () => {
  const before = holding(findMember(me)!, 'income')
  const phone = await open('plugins/extensions/cash/edit', { as: me })
  await phone.type(/最高可提现/, '20')
  await phone.sees('19.88元')
  phone.deaf = true
  await phone.tap('确认提现')
  await phone.typePassword()
  await phone.sees('没有收到结果')
  phone.deaf = false
  await phone.tap('去查看')
  await phone.sees('待审核')
  expect(phone.asked(withdrawalApi.submit)).toHaveLength(1)
  expect(holding(findMember(me)!, 'income')).toBeCloseTo(before - 20)
})

it('pays out to the card that was chosen last', async () => {
  const [first, second] = bankCards(findMember(me)!)
  const phone = await open('plugins/extensions/cash/edit', { as: me })
  await phone.type(/最高可提现/, '20')
  await phone.tap('银行卡')
  await phone.tap('添加新银行卡')
  await phone.tap(cardName(first!))
  await phone.tap(cardName(first!))
  await phone.tap(cardName(second!))
  await phone.tap('确认提现')
  await phone.typePassword()
  await phone.sees('请等待审核')
  const { payer_name: name, bank: bank_name, bank_card_no: bank_account } = second!
  expect(phone.asked(withdrawalApi.submit)).toMatchObject([{ type: 'bank', name, bank_name, bank_account, mobile: '' }])
})

it('shows why a withdrawal was refused, and that the whole amount was returned', async () => {
  const income = async () => {
    const phone = await open('plugins/extensions/income/income', { as: me })
    await phone.sees(/总收入:[\d.]+元/)
    return /总收入:([\d.]+)元/.exec(phone.text())![1]
  }
  const before = await income()
  const why = '没有支付宝账号“abc”，请核对后重新提现'
  let phone = await open('plugins/extensions/cash/edit', { as: me })
  await phone.type(/最高可提现/, '50')
  await phone.type('点我输入支付宝账号', 'abc')
  await phone.tap('确认提现')
  await phone.typePassword()
  await phone.sees('请等待审核')
  const { id } = withdrawals(findMember(me)!)[0]!

  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 10_000)
  phone = await open('plugins/extensions/cash/details', { as: me })
  await phone.sees(`已驳回 驳回原因： ${why} 已退回： +50.00元`)
  phone = await open(`pages/user/balance/withdraw?id=${id}`, { as: me })
  await phone.sees('提现失败')
  expect(await income()).toBe(before)
})

it.each([
  ['5', '最少提现10元'],
  ['99999', '您的可提现金额不足以提现'],
])('refuses to withdraw %s', async (amount, words) => {
  const phone = await open('plugins/extensions/cash/edit', { as: me })
  await phone.type(/最高可提现/, amount)
  await phone.tap('确认提现')
  await phone.sees(words)
  expect(phone.asked(withdrawalApi.submit)).toEqual([])
})

it('lets other members apply, and shows why an application was refused', async () => {
  const as = '13800000008'
  const apply = async (phone: Phone, mobile: string) => {
    await phone.type('请输入您的真实姓名', '顾南')
    await phone.type('请输入您的手机号码', mobile)
    await phone.tap('确认提交')
  }
  const clerkDecides = () => vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 10_000)
  let phone = await open('plugins/extensions/distribution/index', { as })
  await apply(phone, '1380000')
  await phone.sees('请正确填写手机号码')
  const login = session.token.get()!
  session.token.set('ended')
  await apply(phone, as)
  await phone.sees('您还未登录')
  await new Promise(done => setTimeout(done, 1700))
  session.token.set(login)
  await phone.tap('再逛会')
  await apply(phone, '13800000007')
  await phone.sees('申请已提交')
  expect(phone.asked(distributionApi.apply)).toHaveLength(2)

  clerkDecides()
  phone = await open('plugins/extensions/distribution/index', { as })
  await phone.sees('手机号与您的账号不一致')
  await phone.tap('重新申请')
  await apply(phone, as)
  await phone.sees('申请已提交')
  clerkDecides()
  phone = await open('plugins/extensions/distribution/index', { as })
  await phone.sees('未结算')
})

it('earns commissions from a member who registered by a shared link, from the first order on', async () => {
  const mobile = '13911118888'
  const invited = await open('pages/index/index?pid=1', { as: false })
  await invited.rests()
  sendCode(mobile)
  const ask = { username: mobile, password: '', captcha: readSms(mobile) }
  const { headers } = invited.calls.at(-1)!
  await dispatch(identityApi.login, ask, headers)
  const goods_list = [{ id: 12, goods_attr_id: findGoods(12).skus[0]!.id, num: 1, cart_id: 0 }]
  const list = [{ mch_id: 0, goods_list, use_coupon_list: [] }]
  const wish = { list, user_address_id: 0, use_score: 0, deduct_currencies: [] }
  settle(placeOrder(findMember(mobile)!, wish, { pickup: '学院路 8 号' }))

  let phone = await open('plugins/extensions/team/index', { as: me })
  await phone.sees('会员8888')
  phone = await open('plugins/extensions/distribution/index', { as: me })
  await phone.sees(/会员8888.*?未结算.*?直推佣金： 17\.90元/)
})

it('ranks sellers by the orders of the chosen days', async () => {
  const phone = await open('plugins/extensions/operation_data/index', { as: me })
  await phone.tap('带货达人榜')
  const best = async () => {
    await phone.rests()
    return Number(/1 林小满 (\d+)单/.exec(phone.text())?.[1])
  }
  const yesterday = await best()
  await phone.tap('近30日')
  expect(await best()).toBeGreaterThan(yesterday)
})

it("calculates a month's reward from the team's orders, and pays it when the month is over", async () => {
  const member = findMember(me)!
  const sum = (amounts: unknown[]) => amounts.reduce<number>((all, amount) => all + Number(amount), 0)
  const { data } = await say(member, achievementApi.rewards, { type: 0, page: 1, limit: 20 })
  const { grant_id, personal_achievement: own, team_achievement: others, award_money } = data.list[0]!
  const { data: team } = await say(member, achievementApi.teamSettlements, { page: 1, grant_id })
  const { data: bought } = await say(member, achievementApi.ownSettlements, { page: 1, grant_id })
  expect(sum(team.list.map(one => one.personal_achievement))).toBeCloseTo(Number(others))
  expect(sum(bought.list.map(({ price }) => price))).toBeCloseTo(Number(own))
  expect(Number(award_money)).toBeCloseTo((Number(own) + Number(others)) * 0.02, 1)
  const phone = await open('plugins/achievement/index', { as: me })
  await phone.tap('查看业绩')
  await phone.sees(team.list[0]!.nickname)

  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 32 * DAY * 1000)
  const { settled } = (await say(member, achievementApi.info, undefined)).data
  const paid = movements(member).filter(({ title }) => title === '业绩奖励')
  expect(Number(settled)).toBeGreaterThanOrEqual(Number(award_money))
  expect(sum(paid.map(({ amount }) => amount))).toBeCloseTo(Number(settled))
})

it('asks for a real name only once, although the mall keeps requiring it', async () => {
  const terms = termsOf(findMember(me)!, 'income', { ways: [{ type: 'wechat', name: '微信' }] })
  answer(withdrawalApi.settings, () => ({ ...terms, user_info: { ...terms.user_info, need_real_auth: 1 } }))
  const phone = await open('plugins/extensions/cash/edit', { as: me })
  await phone.type('请输入姓名', '林小满')
  await phone.type('请输入身份证号码', '11010119900307123x')
  await phone.tap('确认')
  await phone.misses('实名认证')
  await phone.sees('可提现金额')
})

it('fills in no amount from an overdrawn account, and names the ways that the mall leaves without a name', async () => {
  const terms = termsOf(findMember(me)!, 'income', { free: -12, ways: [{ type: 'wechat', name: '' }] })
  answer(withdrawalApi.settings, () => terms)
  const phone = await open('plugins/extensions/cash/edit', { as: me })
  await phone.sees('可提现金额： -12.00元')
  await phone.sees('微信线下转账')
  await phone.tap('全部提现')
  expect(phone.top.querySelector('.amount-field input')).toHaveProperty('value', '')
})

it.each([
  ['plugins/extensions/cash/details', withdrawalApi.detail, '提现状态'],
  ['plugins/extensions/team/index', customerApi.overview, '周一航'],
])('%s shows its records when the mall refuses the sums', async (address, sums, words) => {
  answer<never, unknown>(sums, () => refuse('暂无权限'))
  const phone = await open(address, { as: me })
  await phone.sees(words)
})

it('leaves a programme before the mall refuses it, then sees no dialog about it', async () => {
  answer(distributionApi.info, () => refuse('您还不是分销商', 1, { is_apply: 1, status: 2, reason: '资料不全' }))
  const phone = await open('plugins/extensions/index')
  await phone.rests()
  phone.hold = true
  await phone.tap(/^分销分红/)
  await until(() => expect(phone.asked(distributionApi.info)).toHaveLength(1))
  phone.hold = false
  await phone.back()
  phone.release(0)
  await phone.rests()
  expect(questions).toEqual([])
})
