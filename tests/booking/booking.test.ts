import { closeToast } from 'vant'
import { expect, it, vi } from 'vitest'
import { answer, refuse } from '../../mall/answer'
import { findGoods } from '../../mall/goods'
import { findMember, logIn } from '../../mall/members'
import { orders, pickupCode } from '../../mall/orders'
import { isOffered } from '../../src/areas/booking/services/is-offered'
import { bookingApi, type BookingField } from '../../src/server/booking'
import { groupBuyApi } from '../../src/server/group-buy'
import { type Order, orderApi, OrderStatus } from '../../src/server/order'
import { session } from '../../src/session/session'
import { orderData } from '../../src/shared/orders/order-data'
import { chosenPlace } from '../../src/shared/places/chosen-place'
import { loses, open, stopClock } from '../phone'

/** Only while the sheet is open: a closed one stays in the page. */
const sheetButton = '.page-frame:not(.covered) .attribute-sheet:not([style*="display: none"]) .foot button'

const isBeforeVisit = ({ detail, status }: Order) => detail![0]!.sign === 'booking' && status === OrderStatus.sent

it('keeps the answers through each preview and another choice of size, and refuses an incomplete booking', async () => {
  const phone = await open('mch/appointment/goods/detail?proId=981&appointment=123')
  await phone.tap('立即预约')
  await phone.tap('大型')
  await phone.user.click(await phone.element(sheetButton))
  await phone.type('特别说明', '它怕吹风机')
  await phone.back()
  await phone.tap('立即预约')
  await phone.tap('小型')
  await phone.user.click(await phone.element(sheetButton))
  await phone.tap('上门')
  await phone.tap('使用积分')
  await phone.rests()
  expect(phone.asked(bookingApi.preview).map(({ type, use_score }) => [type, use_score])).toEqual([
    [1, 0],
    [1, 0],
    [2, 0],
    [2, 1],
  ])
  await phone.tap('去支付')
  await phone.sees('预约时段为必填项*')
  expect(phone.asked(bookingApi.submit)).toEqual([])
  await phone.tap('晚上')
  await phone.tap('去支付')
  await phone.sees('确认支付')
  const [sent] = phone.asked(bookingApi.submit)
  expect(sent).toMatchObject({ type: 2, use_score: 1, list: [{ store_id: 9, delivery: [{ send_type: 'express' }] }] })
  expect(sent!.list[0]!.goods_list[0]!.form!.map(({ value }) => value)).toEqual([
    expect.stringMatching(/^\d{4}-\d\d-\d\d$/),
    '晚上',
    '它怕吹风机',
  ])
  expect(orderData.get()).toBeUndefined()
  await phone.reload()
  await phone.sees('确认支付')
})

it("looks for a store near the member's place, and names a distance only from there", async () => {
  const phone = await open('mch/appointment/goods/detail?proId=281&appointment=123')
  const book = async () => {
    await phone.user.click(await phone.element(sheetButton))
    await phone.sees('去支付')
    await phone.rests()
  }
  await phone.tap('立即预约')
  // The page names the variant, too: a tap there would open the sheet without booking.
  await phone.element(sheetButton)
  await phone.tap('两人同行')
  await book()
  expect(phone.text()).not.toContain('距您')
  await phone.back()
  chosenPlace.keep({ name: '西溪', address: '', latitude: 30.27, longitude: 120.06 })
  // The variant is still chosen.
  await phone.tap('立即预约')
  await book()
  await phone.sees(/距您\d/)
  const place = { latitude: '30.27', longitude: '120.06' }
  expect(phone.asked(bookingApi.stores)[1]).toMatchObject(place)
  expect(phone.asked(bookingApi.preview)[1]).toMatchObject(place)
})

it('takes only answers that the store still offers', () => {
  const day = { key: 'date', name: '日期', min: '2026-12-26 00:00:00', max: '2026-12-31' }
  const hours = { key: 'radio', name: '时段', list: [{ label: '下午' }] }
  const offered = (field: BookingField, answers: string[]) => answers.filter(answer => isOffered(field, answer))
  const last = '2026-12-31 00:00:00'
  expect(offered(day, ['2026-12-25', '2026-12-26', last, '2027-01-01'])).toEqual(['2026-12-26', last])
  expect(offered({ key: 'date', name: '日期', min: '' }, ['2026-12-25'])).toEqual(['2026-12-25'])
  expect(offered(hours, ['上午', '下午'])).toEqual(['下午'])
  expect(offered({ key: 'text', name: '说明' }, ['上午'])).toEqual(['上午'])
})

it('adds a service to the favourites, and removes it', async () => {
  const phone = await open('mch/appointment/goods/detail?proId=881')
  await phone.tap('收藏')
  await phone.sees('收藏成功')
  await phone.rests()
  await phone.tap('收藏')
  await phone.sees('取消收藏成功')
})

it('sends no order when no store is near', async () => {
  answer(bookingApi.stores, () => ({ list: [] }))
  const phone = await open('mch/appointment/goods/detail?proId=881&appointment=123')
  await phone.tap('立即预约')
  await phone.tap('资深')
  await phone.user.click(await phone.element(sheetButton))
  await phone.tap('上午')
  await phone.tap('去支付')
  await phone.sees('附近没有可预约的门店')
  expect(phone.asked(bookingApi.submit)).toEqual([])
})

it('ignores an empty code, and shows why a code was refused', async () => {
  const empty = await open('mch/appointment/destory/index')
  await empty.sees('无效的核销码')
  expect(empty.asked(bookingApi.redeem)).toEqual([])
  const phone = await open('mch/appointment/destory/index?pickCode=12345678')
  await phone.sees('核销码无效或已使用')
  await phone.sees('核销未完成：核销码无效或已使用')
  await phone.reload()
  await phone.sees('核销未完成：核销码无效或已使用')
  expect(phone.asked(bookingApi.redeem)).toHaveLength(1)
})

it('redeems a code once, though the phone reloads before the clerk has read the result', async () => {
  const booked = orders(findMember('13800000003')!).find(isBeforeVisit)!
  const phone = await open(`mch/appointment/destory/index?pickCode=${pickupCode(booked)}`)
  await phone.sees('核销成功')
  await phone.rests()
  await phone.reload()
  await phone.sees('我的订单')
  await phone.rests()
  expect([booked.status, phone.asked(bookingApi.redeem).length]).toEqual([OrderStatus.received, 1])
})

it('requests a refund for a service, and shows no code meanwhile', async () => {
  const booked = orders(findMember('13800000005')!).find(({ detail }) => detail![0]!.sign === 'booking')!
  const phone = await open(`mch/appointment/order/detail?orderId=${booked.id}`, { as: '13800000005' })
  await phone.tap('退款')
  await phone.tap('我要退款(无需退货)')
  await phone.tap('退款原因')
  await phone.tap('时间有变')
  await phone.tap('确定')
  stopClock()
  await phone.tap('提交')
  await phone.sees('提交成功')
  expect(phone.asked(orderApi.requestRefund)).toMatchObject([{ type: '0', reason: '时间有变' }])

  // While the refund is open there is neither a code nor a receipt to confirm.
  for (const page of ['detail', 'new-detail']) {
    const visit = await open(`mch/appointment/order/${page}?orderId=${booked.id}`, { as: '13800000005' })
    await visit.sees('售后申请')
    expect(visit.text()).not.toMatch(/核销码|确认核销|保存到相册/)
  }
})

it('confirms a visit on the page with its code, then the title follows and the code is gone', async () => {
  const booked = orders(findMember('13800000002')!).find(isBeforeVisit)!
  const order = await open(`mch/appointment/order/detail?orderId=${booked.id}`, { as: '13800000002' })
  await order.tap('确认收货')
  await order.sees('店员不能再扫码核销')
  await order.tap('取消')
  expect(order.asked(orderApi.confirm)).toEqual([])
  const phone = await open(`mch/appointment/order/new-detail?orderId=${booked.id}`, { as: '13800000002' })
  await phone.sees('待收货 待核销')
  await phone.tap('确认核销')
  await phone.tap('确定')
  await phone.sees('待评价')
  expect(phone.text()).not.toContain('保存到相册')
})

it('books a service unless the mall refuses this member', async () => {
  const phone = await open('mch/appointment/goods/detail?proId=981&appointment=123')
  const confirm = async () => phone.user.click(await phone.element(sheetButton))
  await phone.tap('立即预约')
  answer(orderApi.checkMemberLevel, () => refuse('本月已约满', 9))
  await confirm()
  await phone.sees('本月已约满')
  answer(orderApi.checkMemberLevel, () => refuse('没有会员设置', 5))
  await confirm()
  await phone.sees('去支付')
})

it('opens a new group after looking at another, with no more pieces than in stock', async () => {
  const { skus } = findGoods(2)
  Object.assign(skus[1]!, { stock: 3 })
  const phone = await open('mch/group-buy/good?proId=2')
  await phone.tap('去拼团')
  await phone.tap('关闭')
  await phone.tap(/发起拼单/)
  await phone.type('数量', '5')
  await phone.tap('M')
  await phone.sees('库存:3')
  await phone.tap('确定')
  await phone.sees('去支付')
  expect(phone.asked(groupBuyApi.preview)).toMatchObject([
    { active_id: '', now_active_id: '1', list: [{ goods_list: [{ id: 2, goods_attr_id: skus[1]!.id, num: 3 }] }] },
  ])
  await phone.tap('去支付')
  await phone.sees('确认支付')
  await phone.reload()
  await phone.sees('确认支付')
})

it("shows the buttons for an order's current state, not for its tab", async () => {
  const phone = await open('mch/group-buy/orderList')
  await phone.sees('待分享')
  await phone.rests()
  expect(phone.text()).not.toContain('提醒发货')
  await phone.tap('待收货')
  await phone.misses('邀请好友')
  await phone.tap(/法式碎花收腰连衣裙/)
  await phone.sees('订单编号')
  await phone.back()
  // The list is reloaded, since an order may have changed its state.
  await phone.tap('邀请好友')
  await phone.sees('还差 1位 好友即可完成拼团')
})

it('shows a failed refresh once, then retries silently', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const phone = await open('mch/group-buy/detail?detailId=1&goods_id=2', { as: '13800000009' })
  await phone.rests()
  phone.deaf = true
  vi.advanceTimersByTime(15_000)
  // The toast; the page's own note says 未能更新：.
  await phone.sees('未能更新，')
  closeToast(true)
  await phone.misses('未能更新，')
  vi.advanceTimersByTime(15_000)
  await phone.rests()
  expect(phone.text()).not.toContain('未能更新，')
  phone.deaf = false
  vi.advanceTimersByTime(15_000)
  await phone.misses('未能更新')
  vi.useRealTimers()
})

it('joins a group after the product failed to load', async () => {
  const phone = await open('mch/group-buy/detail?detailId=1&goods_id=2', { as: '13800000009' })
  loses(phone, groupBuyApi.detail)
  await phone.rests()
  loses(phone, groupBuyApi.detail)
  await phone.tap('加入拼团')
  await phone.sees('网络不给力')
  await phone.tap('加入拼团')
  await phone.sees('已选:')
})

it('leads a visitor who begins a group to the order form, which asks for the login', async () => {
  const phone = await open('mch/group-buy/good?proId=2', { as: false })
  await phone.tap(/发起拼单/)
  await phone.tap('确定')
  await phone.sees('您还未登录')
  expect(phone.address()).toContain('mch/group-buy/submit')
})

it('closes the choice of variants for a visitor who logs in and is in the group already', async () => {
  const phone = await open('mch/group-buy/detail?detailId=1&goods_id=2', { as: false })
  await phone.tap('加入拼团')
  await phone.tap('确定')
  await phone.tap('去登录')
  await phone.sees('密码登录')
  session.token.set(logIn(findMember('13800000001')!))
  await phone.back()
  await phone.sees('邀请好友')
  await phone.misses('已选:')
})

it('lets no member join again whose payment the mall has heard of in the meantime', async () => {
  const phone = await open('mch/group-buy/detail?detailId=1&goods_id=2', { as: '13800000009' })
  await phone.rests()
  // From now on, the mall answers as for a member of this group.
  session.token.set(logIn(findMember('13800000001')!))
  await phone.tap('加入拼团')
  await phone.sees('邀请好友')
  await phone.misses('已选:')
})

it('shows a group whose offer has ended, and why nobody can join', async () => {
  answer(groupBuyApi.detail, () => refuse('该商品没有拼团活动'))
  const member = await open('mch/group-buy/detail?detailId=1&goods_id=2')
  await member.tap('邀请好友')
  await member.sees('生成海报')
  const friend = await open('mch/group-buy/detail?detailId=1&goods_id=2', { as: '13800000009' })
  await friend.tap('加入拼团')
  await friend.sees('该商品没有拼团活动')
})

it('congratulates the members of a full group, not a friend who comes too late', async () => {
  const group = { status: 2, people: 2, end_at: '2026-01-02 03:04:05', group_buy_price: '9.90', activeItems: [] }
  answer(groupBuyApi.group, () => ({ ...group, is_self: 0 }) as never)
  const friend = await open('mch/group-buy/detail?detailId=345&goods_id=2', { as: '13800000009' })
  await friend.sees('该团已成团')
  expect(friend.text()).not.toContain('恭喜您')
  answer(groupBuyApi.group, () => ({ ...group, is_self: 1 }) as never)
  const member = await open('mch/group-buy/detail?detailId=345&goods_id=2')
  await member.sees('恭喜您，拼团成功啦！')
})
