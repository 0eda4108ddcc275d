import { expect, it } from 'vitest'
import { answer } from '../../mall/answer'
import { holding } from '../../mall/ledger'
import { findMember } from '../../mall/members'
import { userApi } from '../../src/server/user'
import { WithdrawalStatus } from '../../src/server/withdrawal'
import { cents } from '../../src/shared/texts/money'
import { open, type Phone } from '../phone'

/** Releases all held answers, including those to requests from the start. */
function release(phone: Phone) {
  phone.hold = false
  phone.calls.forEach(call => call.answer())
}

/** In cents. */
const sumOfLines = (list: Element) =>
  [...list.querySelectorAll('.ledger-row b')].reduce(
    (sum, amount) => sum + cents(amount.textContent!.replace(/[^\d.-]/g, '')),
    0,
  )

const held = (mobile: string, account: string) => cents(holding(findMember(mobile)!, account))

it.each([
  ['pages/user/balance/transferMoney?modal_type=get_user', '转送金额', '确认转送'],
  ['pages/user/balance/details_old', '转送余额', '确定'],
])('%s gives to the confirmed member once, also if the form changes or answers are late', async (path, label, send) => {
  const giver = '13800000003'
  const [before, second, fourth] = [giver, '13800000002', '13800000004'].map(mobile => held(mobile, 'balance'))
  const phone = await open(path, { as: giver })
  await phone.rests()
  const isSheet = path.endsWith('_old')
  if (isSheet) await phone.tap('我要转送')
  await phone.type('转送会员', '2')
  phone.hold = true
  await phone.tap('搜索')
  await phone.type('转送会员', '4')
  release(phone)
  await phone.tap('搜索')
  await phone.sees('陈默')
  expect(phone.text()).not.toContain('周一航')
  await phone.type(label, '50')
  await phone.tap(send)
  if (!isSheet) {
    await phone.sees('陈默（ID：4）')
    await phone.tap('确定')
  }
  phone.hold = true
  await phone.typePassword()
  if (!isSheet) await phone.user.click(document.querySelector('.transfer-form button[type=submit]')!)
  release(phone)
  await phone.sees('转送成功')
  await phone.rests()
  expect(phone.asked(userApi.giveBalance)).toEqual([{ user_id: '4', balance: '50', transaction_password: '123456' }])
  expect(held(giver, 'balance')).toBe(before! - 5000)
  expect(held('13800000002', 'balance')).toBe(second)
  expect(held('13800000004', 'balance')).toBe(fourth! + 4950)
})

const transfers = 'pages/user/balance/transferMoney?modal_type='

it.each([
  [`${transfers}score`, '转送积分', 'score'],
  [`${transfers}currency_user&currencyCode=shopping_gold`, '转送货币', 'shopping_gold'],
  [`${transfers}currency_user&currencyCode=red_packet`, '转送货币', 'red_packet'],
  ['pages/user/score/details_old', '转送积分', 'score'],
])('%s gives an amount, then the receiver has it without the fee', async (path, label, account) => {
  const [me, friend] = ['13800000001', '13800000004']
  const [spent, gained] = [held(me, account), held(friend, account)]
  const phone = await open(path)
  const isSheet = path.endsWith('_old')
  if (isSheet) await phone.tap('我要转送')
  await phone.type(label, '10')
  const fee = Number(/(?:手续费：|需扣除)([\d.]+)%/.exec(phone.text())?.[1] ?? 0)
  await phone.type('转送会员', '4')
  // Without a search the name appears only now: the giver has to confirm it.
  await phone.tap(isSheet ? '确定' : '确认转送')
  await phone.sees('陈默（ID：4）')
  await phone.tap('确定')
  await phone.typePassword()
  await phone.sees('转送成功')
  expect([held(me, account), held(friend, account)]).toEqual([spent - 1000, gained + 1000 - 10 * fee])
})

it.each([
  ['pages/user/balance/details_old', '余额转积分', '转积分余额', 'balance', 'score'],
  ['pages/user/score/details_old', '转余额', '转余额积分', 'score', 'balance'],
])('%s converts an amount at the displayed rate', async (path, button, label, from, into) => {
  const me = '13800000001'
  const [spent, gained] = [held(me, from), held(me, into)]
  const phone = await open(path)
  await phone.tap(button)
  await phone.type(label, '100')
  const shown = cents(/转成\S+ ?([\d.]+)/.exec(phone.text())![1])
  await phone.tap('确定')
  await phone.typePassword()
  await phone.sees('兑换成功')
  expect([held(me, from), held(me, into)]).toEqual([spent - 10000, gained + shown])
})

it.each([
  ['modal_type=balance', '可转余额', 'balance', 'score'],
  ['modal_type=score_balance', '可转积分', 'score', 'balance'],
  ['modal_type=currency', '可转余额', 'balance', 'shopping_gold'],
  ['modal_type=currency_balance&currencyCode=shopping_gold', '可转购物金', 'shopping_gold', 'balance'],
  ['modal_type=currency_balance&currencyCode=red_packet&isScore=1', '可转红包', 'red_packet', 'score'],
])('%s converts an amount into what the preview shows', async (query, label, from, into) => {
  const me = '13800000001'
  const [spent, gained] = [held(me, from), held(me, into)]
  const phone = await open(`pages/user/balance/transferMoney?${query}`)
  await phone.type(label, '012')
  await phone.tap('确认兑换')
  await phone.sees('请输入整数')
  await phone.type(label, '99999')
  await phone.tap('确认兑换')
  await phone.sees('输入金额超过当前余额')
  await phone.type(label, '17')
  if (query.endsWith('=currency')) {
    await phone.tap('确认兑换')
    await phone.sees('请选择货币类型')
    await phone.sees(/可兑换 ?0/)
    await phone.tap('货币类型')
    await phone.tap('购物金')
  }
  const preview = cents(/可兑换 ?([\d.]+)/.exec(phone.text())![1])
  await phone.tap('确认兑换')
  await phone.tap('确定')
  await phone.typePassword()
  await phone.sees('兑换成功')
  expect([held(me, from), held(me, into)]).toEqual([spent - 1700, gained + preview])
})

it('opens every statement, then its rows add up to the total', async () => {
  const me = '13800000001'
  const points = 'pages/user/score/details'
  const balance = 'pages/user/balance/details'
  const gold = 'pages/user/score/details?home_type=currency&code=shopping_gold'
  const statements: [statement: string, overview: string, shown: RegExp][] = [
    ['pages/user/balance/list', balance, /当前余额 \(元\) ([\d.]+)/],
    ['pages/user/balance/details_old', balance, /当前余额 \(元\) ([\d.]+)/],
    ['pages/user/balance/typeList?type=1', balance, /累计充值 \(元\) ([\d.]+)/],
    ['pages/user/balance/typeList?type=2', balance, /累计提现 \(元\) ([\d.]+)/],
    ['pages/user/balance/typeList?type=3', balance, /累计消费 \(元\) ([\d.]+)/],
    [points, points, /可用积分 ([\d.]+)/],
    ['pages/user/score/detail', points, /可用积分 ([\d.]+)/],
    ['pages/user/score/details_old', points, /可用积分 ([\d.]+)/],
    [gold, gold, /可用购物金 ([\d.]+)/],
  ]
  for (const [statement, overview, shown] of statements) {
    let phone = await open(overview, { as: me })
    await phone.sees(shown)
    const figure = cents(shown.exec(phone.text())![1])
    phone = await open(statement, { as: me })
    await phone.rests()
    while (phone.text().includes('加载更多')) {
      await phone.tap('加载更多')
      await phone.rests()
    }
    expect([statement, Math.abs(sumOfLines(phone.top))]).toEqual([statement, figure])
    for (const month of phone.top.querySelectorAll('.monthly-log > section')) {
      const [, add, sub] = /收入:([\d.]+)元支出:([\d.]+)元/.exec(month.textContent!)!
      expect(sumOfLines(month)).toBe(cents(add) - cents(sub))
    }
  }
  const withdrawals = await open('pages/user/balance/typeList?type=2', { as: me })
  await withdrawals.tap('¥100.00')
  await withdrawals.sees('提现金额 ¥100.00')

  const another = { status: WithdrawalStatus.refused, price: '7.00', type: 'bank', extra: '', username: '' } as const
  answer(userApi.withdrawal, () => ({ info: another }))
  const records = await open('pages/user/balance/typeList?type=2', { as: me })
  await records.tap('¥100.00')
  await records.sees('没有找到这笔提现的进度')
})

it("shows a month's totals also while one type is chosen", async () => {
  const phone = await open('pages/user/balance/list')
  await phone.tap('类型')
  await phone.tap('充值')
  await phone.tap('确认')
  await phone.sees(/充值 收入:[\d.]+元 支出:[\d.]+元 \(全部类型\)/)
})

it("converts a currency without a known rate, although the answer's fields for other accounts are null", async () => {
  const others = { now_balance: null, score: null, balance_rate: null }
  answer(userApi.balanceTotals, () => ({ name: '购物金', currency_num: '88.00', ...others }) as never)
  const phone = await open(`${transfers}currency_balance&currencyCode=shopping_gold`)
  await phone.sees('当前购物金 88.00')
  expect(phone.text()).not.toContain('可兑换')
  await phone.type('可转购物金', '17')
  await phone.tap('确认兑换')
  await phone.sees('是否确认兑换')
})
