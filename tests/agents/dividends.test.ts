import { expect, it, vi } from 'vitest'
import { addresses } from '../../mall/addresses'
import { answer } from '../../mall/answer'
import { findMember } from '../../mall/members'
import { placeOrder, setStatus } from '../../mall/orders'
import { OrderStatus } from '../../src/server/order'
import { storeBonusApi } from '../../src/server/store-bonus'
import { push } from '../../src/shell/stack'
import { say } from '../chains/say'
import { orderOf } from '../orders'
import { open, type Phone, stopClock } from '../phone'

const newcomer = '13800000008'
const clerkDecides = () => vi.setSystemTime(Date.now() + 10_000)

async function apply(phone: Phone, name: string) {
  await phone.type('店铺名称(必填)', name)
  await phone.type('填写姓名(必填)', '顾南')
  await phone.type('手机号(必填)', newcomer)
  await phone.tap('确定提交')
  await phone.sees('请选择地址')
  await phone.user.click(phone.top.querySelector('.region-picker .van-cell')!)
  await phone.tap('确定')
  await phone.type('详细地址', '文三路 1 号')
  stopClock()
  await phone.tap('确定提交')
  await phone.sees('资料审核中')
}

it('buys the entry product, then opens a store under a free name', async () => {
  let phone = await open('mch/dividend/index', { as: newcomer })
  await phone.sees('成为店长的条件')
  const line = { id: 9201, goods_attr_id: 920_101, num: 1, cart_id: 0 }
  const list = [{ mch_id: 0, goods_list: [line], use_coupon_list: [] }]
  const ask = { list, user_address_id: 0, use_score: 0, deduct_currencies: [] }
  const [entrance] = placeOrder(findMember(newcomer)!, ask, { pickup: '线上开通' })
  setStatus(entrance!, OrderStatus.unsent)

  phone = await open('mch/dividend/index', { as: newcomer })
  await apply(phone, '知夏花房')
  clerkDecides()
  await phone.reload()
  await phone.sees('店铺名称已被使用')
  await phone.tap('重新填写')
  // The form keeps the other fields, except the owner's name.
  await phone.type('店铺名称(必填)', '南风小店')
  await phone.type('填写姓名(必填)', '顾南')
  await phone.tap('确定提交')
  await phone.sees('资料审核中')
  expect(phone.asked(storeBonusApi.apply)[1]).toMatchObject({ mobile: newcomer, address: '文三路 1 号' })
  clerkDecides()
  phone = await open('mch/dividend/index', { as: newcomer })
  await phone.sees('南风小店')
  await phone.sees('今日营业额')
  phone = await open('mch/dividend/setting/index', { as: newcomer })
  await phone.type('填写推荐人信息', '林小满')
  await phone.tap('保存')
  await phone.sees('保存成功')
  expect(phone.asked(storeBonusApi.saveProfile)).toMatchObject([{ suggest_name: '林小满' }])

  phone = await open(`pages/order/refund/type?id=${entrance!.detail![0]!.id}`, { as: newcomer })
  await phone.sees('店铺已开通，开店商品不能退款')
})

it('pays for the entry product, then finds the form, and leaves it with one step back', async () => {
  const member = findMember('13800000004')!
  const person = { id: 1, name: '陈默', mobile: member.mobile, is_default: 1 }
  const city = { province_id: 110_000, province: '北京市', city_id: 110_100, city: '北京市' }
  const street = { district_id: 110_101, district: '东城区', town_id: 0, town: '', detail: '长安街 1 号' }
  addresses(member).push({ ...person, ...city, ...street })
  const phone = await open('pages/user/index', { as: member.mobile })
  await phone.rests()
  await push('mch/dividend/index')
  await phone.tap('店铺代理启动礼包')
  await phone.tap('立即购买')
  await phone.tap('确定')
  await phone.tap('去支付')
  await phone.tap('确认支付')
  await phone.typePassword()
  await phone.sees('填写申请资料')
  await phone.back()
  expect(phone.address()).toBe('/pages/user/index')
})

it("names a referrer while another phone changes the store's logo, then both changes stay", async () => {
  const phone = await open('mch/dividend/setting/index', { as: '13800000002' })
  await phone.sees('一航优选')
  const logo = '/mall/pictures/store-12.webp'
  const member = findMember('13800000002')!
  await say(member, storeBonusApi.saveProfile, { logo, suggest_name: '', suggest_mobile: '' })
  await phone.tap('保存')
  await phone.sees('保存成功')
  expect(phone.asked(storeBonusApi.saveProfile)).toMatchObject([{ logo }])
})

it("a customer receives an order, then the store's share is settled", async () => {
  const read = async () => {
    const phone = await open('mch/dividend/index')
    await phone.sees('已结算收益')
    const [frozen, settled] = [...document.querySelectorAll('.figures dl:last-child dd')].map(sum =>
      Number(sum.textContent.replace('¥', '')),
    )
    return { frozen: frozen!, settled: settled! }
  }
  const before = await read()
  const order = orderOf('13800000002', 1)
  setStatus(order, OrderStatus.received)
  const share = Number(order.total_pay_price) * 0.03
  const after = await read()
  expect(after.settled).toBeCloseTo(before.settled + share, 1)
  expect(after.frozen).toBeCloseTo(before.frozen - share, 1)

  const phone = await open('mch/dividend/storeOrder/index')
  await phone.tap('已结算')
  await phone.sees(order.order_no)
})

it("opens the address of a customer's orders, then asks only for those", async () => {
  answer(storeBonusApi.orders, () => ({ list: [{ nickname: '周一航', avatar_url: '' }], page_count: 1 }) as never)
  const phone = await open('mch/dividend/storeOrder/index?keyword=周一航')
  await phone.sees('周一航')
  expect(phone.asked(storeBonusApi.orders)).toMatchObject([{ keyword: '周一航' }])
  // Without a picture of their own, the customer has the mall's.
  expect(phone.top.querySelector('.face')).toBeTruthy()
})

it("opens a figure whose amounts are written as 1,300.00, then sees each day's point", async () => {
  const dayOf = (day: string, price: string) => ({ day, date: `2026-${day}`, price })
  answer(storeBonusApi.turnoverChart, () => ({
    time: '',
    total: '1,500.00',
    list: [dayOf('12-01', '1,300.00'), dayOf('12-02', '200.00')],
  }))
  const phone = await open('mch/dividend/dataDetails/index?index=0')
  await phone.sees('1,500.00')
  expect(phone.top.querySelector('polyline')!.getAttribute('points')).toMatch(/^[\d.]+,[\d.]+ [\d.]+,[\d.]+$/)
})

it('chooses periods for service stores, then the last one counts', async () => {
  const lastYear = String(new Date().getFullYear() - 1)
  const phone = await open('mch/dividend/serviceShop/index')
  await phone.tap('近7天')
  await phone.tap('服务店铺B')
  await phone.rests()
  await phone.tap('自定义时间')
  await phone.tap('确定')
  await phone.sees('结束时间必须大于开始时间')
  await phone.tap(`${lastYear}年`)
  await phone.tap('确定')
  await phone.rests()
  // A custom period also applies to the other tabs.
  await phone.tap('服务店铺A')
  await phone.rests()
  await phone.tap('昨天')
  await phone.rests()
  const asked = phone.asked(storeBonusApi.serviceStores)
  expect(asked.map(ask => [ask.direct, ask.search_date_type, ask.start_date.slice(0, 4)])).toEqual([
    ['0', '0', ''],
    ['0', '1', ''],
    ['2', '1', ''],
    ['2', '-1', lastYear],
    ['1', '-1', lastYear],
    ['1', '0', ''],
  ])
})

it('opens a new store, whose sums are null, then sees zeros', async () => {
  answer(storeBonusApi.gate, () => 'is_store' as const)
  answer(storeBonusApi.summary, () => ({ name: '新店', forzen_commission: null }) as never)
  answer(storeBonusApi.totals, () => ({ order_num: 0, commission: null }) as never)
  answer(storeBonusApi.serviceStores, () => ({ list: [{ name: '乙店', order_money: null }], page_count: 1 }) as never)
  let phone = await open('mch/dividend/index')
  await phone.sees('今日访客 0 今日新增客户 0 今日下单人数 0 待结算 ¥ 0')
  phone = await open('mch/dividend/businessData/index')
  await phone.sees('总收益 0')
  phone = await open('mch/dividend/serviceShop/index')
  await phone.sees('营业额： 0')
})
