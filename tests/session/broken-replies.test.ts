import { afterEach, expect, it, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { answer, pageOf } from '../../mall/answer'
import { articleApi } from '../../src/server/article'
import { bookingApi } from '../../src/server/booking'
import { couponApi } from '../../src/server/coupon'
import { friendApi } from '../../src/server/friend'
import { goodsApi } from '../../src/server/goods'
import { agentApi } from '../../src/server/programme'
import { protectedBalanceApi } from '../../src/server/protected-balance'
import { shortVideoApi } from '../../src/server/short-video'
import { storeApi } from '../../src/server/store'
import { readReply } from '../../src/session/read-reply'
import LoadState from '../../src/shared/requests/LoadState.vue'
import { useLoad } from '../../src/shared/requests/use-load'
import { numFormatVal } from '../../src/shared/texts/money'
import { page } from '../../src/shell/page'
import { pageTable, push } from '../../src/shell/stack'
import { open, until } from '../phone'

afterEach(() => vi.restoreAllMocks())

const ADDRESS = 'pages/user/privacyPolicy/privacyPolicy'

/** A page with a loaded record and other content beside it. */
const withRecord = (draw: () => string) =>
  defineComponent(() => {
    const from = useLoad(async () => ({}))
    return () => [h('p', '其余内容'), h(LoadState, { from }, { default: draw })]
  })

it.each([
  ['page', (draw: () => string) => defineComponent(() => draw), ''],
  ['record', withRecord, '其余内容'],
])('shows an error in place of a %s that cannot be drawn, and draws it after 点击重试', async (_, component, rest) => {
  const phone = await open('pages/index/index')
  await phone.rests()
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
  let isBroken = true
  const draw = () => (isBroken ? expect.fail('nothing to draw') : '画好了')
  pageTable[ADDRESS] = page({ titleBar: 'own' }, async () => ({ default: component(draw) }), {})
  await push(ADDRESS)
  await phone.sees('出错啦~')
  expect(phone.text()).toContain(rest)
  expect(logged).toHaveBeenCalled()
  isBroken = false
  await phone.tap('点击重试')
  await phone.sees('画好了')
})

it('reads the time of what has not happened yet as absent', () => {
  expect(readReply('{"pay_at":0,"send_at":"0","check_time":"0000-00-00 00:00:00","surplus_time":0}')).toEqual({
    surplus_time: 0,
  })
})

it('reads switches as numbers, however they are written', () => {
  expect(readReply('{"is_open":true,"is_new":"false","is_top":"1"}')).toEqual({ is_open: 1, is_new: 0, is_top: 1 })
})

it('reads amounts without the rounding errors of the server', () => {
  expect(readReply('[19.989999999999998, 120, 30.27554321, "12.50"]')).toEqual([19.99, 120, 30.27554321, '12.50'])
})

it('counts with amounts of a thousand and more, written as 1,300.00', () => {
  expect(numFormatVal('12,000.00')).toBe('1万+')
})

it('reads a list from which rows were removed as a list, but not the kinds of a filter', () => {
  const [pay_type, form_type] = [
    { 0: 'balance', 2: 'alipay' },
    { 1: '充值', 2: '提现' },
  ]
  const day = { 1: { id: 5 }, total: 8 }
  expect(readReply(JSON.stringify({ list: { 1: { id: 5 }, 3: { id: 7 } }, day, pay_type, form_type }))).toEqual({
    list: [{ id: 5 }, { id: 7 }],
    day,
    pay_type: ['balance', 'alipay'],
    form_type,
  })
})

it('leaves out null records, and shows all records with the same texts', async () => {
  const log = {
    nickname: '周一航',
    user_id: 2,
    goods_name: '羽绒服',
    goods_price: '10.00',
    price: '1.00',
    order_no: 'A1',
  }
  answer(agentApi.log, ({ page }) => pageOf([null, ...[1, 2, 3].map(id => ({ ...log, id }))] as never[], page))
  answer(shortVideoApi.salesAwards, () => pageOf([log, log].map(row => ({ ...row, avatar_url: '', created_at: 0 }))))
  for (const [address, count] of [
    ['plugins/extensions/dealer/index', 3],
    ['plugins/short-video/dividends/index', 2],
  ] as const) {
    const phone = await open(address)
    await phone.sees('没有更多了')
    expect(phone.top.querySelectorAll('.record-row')).toHaveLength(count)
  }
})

it('ends a list that the mall does not page, also after a lost answer', async () => {
  const friends = [1, 2, 3].map(id => ({ id, nickname: `朋友${id}`, avatar_url: '', mobile: '' }))
  answer(friendApi.list, () => ({ list: friends }))
  const phone = await open('pages/index/index')
  await phone.rests()
  phone.hold = true
  await push('protect/friend/friend')
  const asked = async (times: number) => {
    await until(() => expect(phone.asked(friendApi.list)).toHaveLength(times))
    return phone.calls.findLast(({ path }) => path === friendApi.list.path)!
  }
  ;(await asked(1)).answer()
  const second = await asked(2)
  phone.deaf = true
  second.answer()
  await phone.sees('点击重试')
  phone.deaf = phone.hold = false
  await phone.tap('点击重试')
  await phone.sees('没有更多了')
  expect(phone.asked(friendApi.list)).toHaveLength(3)
  expect(phone.text().match(/朋友\d/g)).toHaveLength(3)
})

it.each([
  ['counts no pages', (page: number) => (page < 3 ? [`${page}.00`] : []), 2],
  ['has no pages, and sends all rows each time', () => ['8.00'], 1],
  ['ends with a row like the one before it', (page: number) => [['1.00', '8.00'], ['8.00']][page - 1] ?? [], 3],
])('shows a short list whole where the mall %s', async (_, sums, count) => {
  const created_at = '2026-12-01 08:00:00'
  answer(protectedBalanceApi.log, ({ page }) => ({
    list: sums(Number(page)).map(money => ({ created_at, desc: '收益', type: 1, money })),
  }))
  const phone = await open('protect/balance_royal/index')
  await phone.sees('没有更多了')
  expect(phone.top.querySelectorAll('.ledger-row')).toHaveLength(count)
})

it('leaves out a coupon that cannot be drawn, and shows the others', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const terms = { name: '满减券', min_price: '99', expire_type: 2, begin_at: '2026-01-01', end_at: '2027-01-01' }
  const coupons = [20260101, '2026-01-01'].map((begin_at, id) => ({
    id,
    type: 2,
    sub_price: '10.00',
    is_use: 0,
    coupon_data: { ...terms, name: `${id}号券`, begin_at },
  }))
  answer(couponApi.list, ({ page }) => pageOf(coupons as never[], page))
  const phone = await open('pages/user/coupon/coupon', { manner: 'words' })
  await phone.sees('1号券')
  expect(phone.text()).not.toContain('0号券')
})

it("shows a store's goods without those whose record is missing", async () => {
  const goodsWarehouse = { name: '桂花拿铁', cover_pic: '' }
  const goods_list = [null, goodsWarehouse].map((goodsWarehouse, id) => ({ id, price: '1.00', goodsWarehouse }))
  const store = { id: 1, name: '听泉咖啡', logo_img: '', virtual_sales: 1, service_list: [], goods_list }
  answer(storeApi.nearbyStores, () => ({ data: { store_list: [store] } }) as never)
  const phone = await open('mch/o2o/good-shop/index')
  await phone.sees(/听泉咖啡.*桂花拿铁/)
})

it.each([
  ['pages/goods/detail?proId=1', goodsApi.detail, null],
  // The page reads a field of the record.
  ['pages/article/detail?id=1', articleApi.detail, null],
  // The record has other fields.
  ['mch/o2o/order/detail?orderId=1', storeApi.order, { detail: null, store: { id: 1 } }],
  // An empty list in place of a record.
  ['mch/appointment/order/detail?orderId=1', bookingApi.order, { detail: [] }],
  ['mch/appointment/goods/detail?proId=881', bookingApi.service, { list: null }],
])('opens %s without a record, then shows 没有找到 and a way back', async (address, entry, reply) => {
  const phone = await open('pages/index/index')
  await phone.rests()
  answer<never, unknown>(entry, () => reply)
  const [path, query] = address.split('?')
  await push(path as never, Object.fromEntries(new URLSearchParams(query)))
  await phone.sees('没有找到')
  await phone.tap('返回')
  await phone.sees('全部分类')
})

it('finds an empty record in place of a member, then says that there is none', async () => {
  answer(couponApi.findMember, () => [] as never)
  const phone = await open('pages/user/balance/transferMoney?modal_type=get_user')
  await phone.type('转送会员', '99')
  await phone.tap('搜索')
  await phone.sees('暂未搜索到相关会员')
  expect(phone.text()).not.toContain('ID：')
})
