import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import '../../mall/http'
import { payOut, termsOf } from '../../mall/account/withdrawals'
import { dispatch } from '../../mall/answer'
import { DAY } from '../../mall/clock'
import { holding, move, movements } from '../../mall/ledger'
import { addMember, findMember, logIn, type Member, initialMembers } from '../../mall/members'
import { merchants } from '../../mall/merchants'
import { refundOrder } from '../../mall/order-book'
import { type KeptOrder, setStatus } from '../../mall/orders'
import { recalculateDues } from '../../mall/programmes'
import { addReferral } from '../../mall/referrals'
import { type AssetOverview, incomeApi } from '../../src/server/distribution'
import { mallApi } from '../../src/server/mall'
import { OrderStatus } from '../../src/server/order'
import { withdrawalApi, type CashSetting, WithdrawalStatus } from '../../src/server/withdrawal'
import { orderOf } from '../orders'

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }))
afterEach(() => void vi.useRealTimers())

/** A member's income from one order. */
const earnedWith = (member: Member, { order_no }: KeptOrder) =>
  movements(member).reduce(
    (sum, { account, note, amount }) => sum + (account === 'income' && note === order_no ? amount : 0),
    0,
  )

const upToDate = () => dispatch(mallApi.userCentre, {}, {})

it('no balance was ever negative', () => {
  const all = [...initialMembers, ...merchants].flatMap(holder => movements(holder))
  expect(all.filter(({ rest }) => rest < 0)).toEqual([])
})

it('pays shareholders once a day and once a week', async () => {
  const member = findMember('13800000001')!
  const paid = () => movements(member).flatMap(({ title }) => (title.includes('股东分红') ? title : []))
  await upToDate()
  const before = paid().length
  setStatus(orderOf('13800000002', 1), OrderStatus.received)
  for (let days = 0; days < 9; days++) {
    vi.setSystemTime(Date.now() + DAY * 1000)
    await upToDate()
  }
  // One dividend for all orders, one for large ones.
  const daily = ['股东分红', '股东分红']
  expect(paid().slice(0, -before).toSorted()).toEqual([...daily, ...daily.map(title => `门店${title}`)])
})

it('pays new shareholders nothing for earlier orders', async () => {
  const member = addMember('13911114444')
  addReferral(addMember('13911115555'), member.id)
  recalculateDues()
  await upToDate()
  expect(movements(member)).toEqual([])
})

it('takes back the commission on a refunded order, from later income if necessary', async () => {
  const referrer = findMember('13800000003')!
  const [first, second] = [orderOf('13800000007', 1), orderOf('13800000007', 3)]
  const income = () => holding(referrer, 'income')
  const headers = { 'x-access-token': logIn(referrer) }
  await upToDate()
  const before = income()
  setStatus(first, OrderStatus.received)
  await upToDate()
  expect(income()).toBeGreaterThan(before + 60)

  move(referrer, 'income', -income(), '提现', 'withdraw')
  refundOrder(first)
  await upToDate()
  expect(income()).toBe(0)
  const owed = earnedWith(referrer, first)
  expect(owed).toBeGreaterThan(0)
  const sums = (await dispatch(incomeApi.info, {}, headers)).data as AssetOverview
  const [all, waiting, taken] = [sums.total_income, sums.income_frozen, sums.total_cash].map(Number)
  expect(all).toBeCloseTo(waiting! + taken! - owed, 2)
  const { data } = await dispatch(withdrawalApi.settings, { from: 1 }, headers)
  expect((data as CashSetting).notice!.content).toContain(`有${owed.toFixed(2)}元佣金待扣回`)
  setStatus(second, OrderStatus.received)
  await upToDate()
  expect(income()).toBe(0)
  expect(earnedWith(referrer, first)).toBeLessThan(owed)
})

it('pays withdrawals out, and returns the money when the payee does not exist', async () => {
  const member = findMember('13800000001')!
  const before = holding(member, 'balance')
  const payee = {
    name: '林小满',
    bank_name: '',
    bank_account: '',
    bank_account_type: '',
    content: '',
    wechat_qrcode: '',
  }
  const payout = { ...payee, price: '20', type: 'alipay' as const, transaction_password: '123456' }
  const terms = termsOf(member, 'balance', { ways: [{ type: 'alipay', name: '支付宝' }] })
  const [lost, paid] = ['1380000', member.mobile].map(mobile => payOut(member, 'balance', { ...payout, mobile }, terms))
  vi.setSystemTime(Date.now() + 10_000)
  await upToDate()
  expect([lost!.status, paid!.status]).toEqual([WithdrawalStatus.refused, WithdrawalStatus.paid])
  expect(lost!.reject_content).toContain('1380000')
  expect(holding(member, 'balance')).toBeCloseTo(before - 20)
})
