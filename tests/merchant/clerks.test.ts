import { expect, it, vi } from 'vitest'
import { answer } from '../../mall/answer'
import { holding } from '../../mall/ledger'
import { redeemOrder } from '../../mall/local-stores/store-orders'
import { findStore } from '../../mall/local-stores/stores'
import { findMember } from '../../mall/members'
import { showCode } from '../../mall/merchant/e-coupons'
import { type KeptOrder, orders, pickupCode } from '../../mall/orders'
import { requestRefund, claims, takeStep } from '../../mall/shopping/refunds'
import { bookingApi } from '../../src/server/booking'
import { clerkApi } from '../../src/server/clerk'
import { eCouponApi, ECouponStatus } from '../../src/server/e-coupon'
import { OrderStatus } from '../../src/server/order'
import { scan } from '../../src/shell/scanner'
import { openUntrusted, push, stack } from '../../src/shell/stack'
import { loses, open, until } from '../phone'

vi.mock('../../src/shell/scanner', () => ({ scan: vi.fn() }))

const CLERK = '13800000001'
const CAFE = findStore(2)

/** An order ready for pickup. */
const pickupOf = (mobile: string): KeptOrder =>
  orders(findMember(mobile)!).find(({ is_offline, status, store_data }) => {
    return is_offline === 1 && status === OrderStatus.unsent && store_data?.type === 'o2o'
  })!

const wish = { returns: false, isReceived: false, reason: '不想要了', remark: '', pic_list: [] }

it('redeems a code once, whether scanned, typed or opened as a link', async () => {
  const [scanned, typed, linked] = ['13800000002', '13800000003', '13800000004'].map(pickupOf)
  const phone = await open('mch/verifier/index', { as: CLERK })
  await phone.tap('核销')
  vi.mocked(scan).mockResolvedValue(`https://mall.example/#/mch/o2o/write-off/blank?code=${pickupCode(scanned!)}`)
  await phone.tap('扫码')
  await phone.tap('确定')
  expect(scanned!.status).toBe(OrderStatus.received)

  await phone.sees(scanned!.order_no)
  expect(stack).toHaveLength(1)
  await phone.tap('核销')
  await phone.type('输入核销码', pickupCode(scanned!))
  await phone.tap('确认')
  await phone.sees('核销码无效或已使用')
  await phone.type('输入核销码', `${pickupCode(typed!)} `)
  await phone.tap('确认')
  await phone.sees('核销成功')
  expect(typed!.status).toBe(OrderStatus.received)

  const address = `mch/o2o/write-off/blank?scene=&code=${pickupCode(linked!)}`
  const link = await open(address, { as: CLERK })
  await link.sees('确定')
  const again = await open(address, { as: CLERK })
  await again.sees('核销码无效或已使用')
  expect([linked!.status, again.asked(clerkApi.redeemByLink).length]).toEqual([3, 1])
})

it('redeems a linked code once, though the clerk leaves for another app and returns before the answer', async () => {
  const phone = await open('mch/verifier/index', { as: CLERK })
  await phone.rests()
  phone.hold = true
  await push('mch/o2o/write-off/blank', { code: pickupCode(pickupOf('13800000006')) })
  await until(() => expect(phone.asked(clerkApi.redeemByLink)).toHaveLength(1))
  document.dispatchEvent(new Event('visibilitychange'))
  await new Promise(done => setTimeout(done, 50))
  phone.hold = false
  phone.calls.forEach(call => call.answer())
  await phone.sees('确定')
  expect(phone.asked(clerkApi.redeemByLink)).toHaveLength(1)
})

it.each([
  ['mch/o2o/write-off/blank?code=12345678', clerkApi.redeemByLink.path],
  ['mch/appointment/destory/index?pickCode=12345678', bookingApi.redeem.path],
])("doesn't redeem a code once the network is back, when the customer may have left: %s", async (address, path) => {
  const phone = await open('mch/verifier/index', { as: CLERK })
  await phone.rests()
  phone.offline = true
  await openUntrusted(address)
  await phone.sees('网络不给力')
  phone.offline = false
  dispatchEvent(new Event('online'))
  await until(() => expect(phone.address()).toBe('/mch/verifier/index'))
  expect(phone.calls.map(call => call.path)).not.toContain(path)
})

it('refuses to redeem an order with an open refund', () => {
  const order = pickupOf('13800000007')
  requestRefund(findMember('13800000007')!, order.detail![0]!.id, wish)
  expect(() => redeemOrder(findMember(CLERK)!, pickupCode(order))).toThrow('订单售后中，暂不能核销')
  // Otherwise it would be refunded during a later test.
  takeStep(claims(order.seller())[0]!, 'refused')
})

it('refuses scanned codes without a known page, but takes digits that were typed into the scanner', async () => {
  const phone = await open('mch/o2o/review/write_off', { as: CLERK })
  vi.mocked(scan).mockResolvedValue('javascript:alert(1)')
  await phone.tap('扫码')
  await phone.sees('未识别到可打开的页面')
  expect(phone.address()).toBe('/mch/o2o/review/write_off')
  vi.mocked(scan).mockResolvedValue('12345678')
  await phone.tap('扫码')
  await until(() => expect(phone.top.querySelector('input')!.value).toBe('12345678'))
})

it("logs in a clerk by name and number, with the clerk's own account only", async () => {
  const clerk = findMember('13800000004')!
  const phone = await open('mch/o2o/review/review_info', { as: clerk.mobile })
  await phone.sees('请先绑定核销员身份')
  await phone.type('请输入您的姓名', '周一航')
  await phone.type('请输入您手机号码', '13800000002')
  await phone.tap('登录')
  await phone.sees('请登录核销员本人的账号')
  await phone.type('请输入您的姓名', clerk.nickname)
  await phone.type('请输入您手机号码', clerk.mobile)
  await phone.tap('登录')
  await phone.sees('总核销金额')
})

it('pays for activating a coupon, then redeems it once', async () => {
  const member = findMember('13800000005')!
  const [balance, till] = [holding(member, 'balance'), holding(CAFE, 'balance')]
  const phone = await open('mch/e_coupon/list', { as: member.mobile })
  await phone.sees('总数量:5 已激活:2 待激活:3')
  await phone.tap('立即激活')
  await phone.tap('增加')
  await phone.tap('立即激活')
  await phone.tap('确认支付')
  await phone.typePassword()
  await phone.sees('激活成功')
  await phone.sees('总数量:5 已激活:4 待激活:1')
  expect(holding(member, 'balance')).toBeCloseTo(balance - 19.8)
  expect(holding(CAFE, 'balance')).toBeCloseTo(till + 19.8)
  expect(() => requestRefund(member, orders(member)[0]!.detail![0]!.id, wish)).toThrow('电子券已激活，不能退款')

  const holdingId = phone.asked(eCouponApi.submit)[0]!.user_e_coupon_id
  const code = showCode(member, holdingId, 3)
  const desk = await open(`mch/e_coupon/approval?code=${code}`, { as: CLERK })
  await desk.tap('确定核销')
  await desk.sees('核销数量:3张')
  await desk.tap('确认')
  await desk.sees('核销成功')
  const late = await open(`mch/e_coupon/approval?code=${code}`, { as: CLERK })
  await late.sees('核销码已使用')
  const wallet = await open('mch/e_coupon/list?status=0', { as: member.mobile })
  await wallet.sees('已激活:1')
})

it('claims a coupon, then shows it in the wallet', async () => {
  const as = '13800000004'
  let phone = await open('mch/e_coupon/center', { as })
  await phone.tap('立即领取')
  await phone.sees('领取成功')
  await phone.rests()
  expect(phone.asked(eCouponApi.offers)).toHaveLength(1)
  phone = await open('mch/e_coupon/list', { as })
  await phone.sees('总数量:6 已激活:2 待激活:4')
})

it.each([
  ['9', '激活数量不能超过'],
  ['0', '您输入的数量不对'],
])('activates nothing when %s coupons are typed', async (typed, reason) => {
  const phone = await open('mch/e_coupon/list', { as: '13800000006' })
  await phone.tap('立即激活')
  await phone.type('数量', typed)
  await phone.tap('立即激活')
  await phone.sees(reason)
  expect(phone.asked(eCouponApi.submit)).toEqual([])
})

it('gives coupons to another member', async () => {
  const phone = await open('mch/e_coupon/list', { as: '13800000006' })
  await phone.tap('立即激活')
  await phone.tap('赠送')
  phone.hold = true
  await phone.type('请输入好友ID', '7')
  await phone.type('请输入赠送数量', '2')
  await phone.type('请输入好友ID', '8')
  phone.hold = false
  phone.release(0)
  await phone.tap('确定')
  await phone.sees('请选择赠送好友')
  expect(phone.text()).not.toContain('唐糖')
  await phone.sees('顾南')
  await phone.tap('确定')
  await phone.sees(/名称:顾南\s好友ID:8\s数量:2张/)
  await phone.tap('确认')
  await phone.sees('总数量:3 已激活:2 待激活:1')
  expect(phone.asked(eCouponApi.give)).toEqual([
    { e_coupon_id: 1, receiver_user_id: 8, amount: 2, status: ECouponStatus.inactive },
  ])
  const friend = await open('mch/e_coupon/list', { as: '13800000008' })
  await friend.sees('总数量:7 已激活:2 待激活:5')
})

it('shows the coupons that were given when no answer comes, and finds no friend in an empty one', async () => {
  const phone = await open('mch/e_coupon/list?status=0', { as: '13800000007' })
  await phone.tap('去使用')
  await phone.tap('赠送')
  await phone.type('请输入好友ID', '8')
  await phone.type('请输入赠送数量', '2')
  await phone.sees('顾南')
  await phone.tap('确定')
  loses(phone, eCouponApi.give)
  await phone.tap('确认')
  await phone.tap('去查看')
  await until(() => expect(phone.address()).toBe('/mch/verifier/e_coupon?status=0'))

  answer<never, unknown>(eCouponApi.findMember, () => ({}))
  await phone.tap('去使用')
  await phone.tap('赠送')
  await phone.type('请输入好友ID', '99')
  await phone.type('请输入赠送数量', '1')
  await phone.sees('用户不存在')
})
