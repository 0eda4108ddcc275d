import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { answer, refuse } from '../../mall/answer'
import { findMember } from '../../mall/members'
import { placeOrder, setStatus } from '../../mall/orders'
import { placeParts } from '../../src/areas/local-stores/joining/place-parts'
import type { Endpoint } from '../../src/server/endpoint'
import { OrderStatus } from '../../src/server/order'
import { storeApi, type StoreJoinState } from '../../src/server/store'
import { logout } from '../../src/session/profile'
import { push } from '../../src/shell/stack'
import { loses, open, type Phone } from '../phone'

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }))
afterEach(() => void vi.useRealTimers())

async function markPlace(phone: Phone, name: string, address?: string) {
  await phone.type('地点名称', name)
  if (address) await phone.type('详细地址', address)
  await phone.tap('确定')
  await phone.misses('地点名称')
}

it('chooses a location on the first visit, then sees the stores around it', async () => {
  const phone = await open('mch/o2o/index')
  await phone.sees('炉边小馆')
  expect(phone.asked(storeApi.home)[0]).toEqual({ lat: '25', lng: '25', page: '1' })
  // The mall counts distances from that made-up position.
  expect(phone.text()).not.toContain('km')
  await phone.tap('取消')
  await phone.sees('我们需要知道您在哪里？')
  await phone.misses('地点名称')
  await phone.tap('获取位置')
  await markPlace(phone, '翠苑新村')
  await phone.sees('翠苑新村')
  await phone.sees(/\dkm/)
  await phone.tap('选择位置')
  await phone.tap('取消')
  await phone.sees('翠苑新村')
  expect([...new Set(phone.asked(storeApi.home).map(({ lat }) => lat))]).toEqual(['25', '30.2755'])

  logout('')
  await push('mch/o2o/index')
  await phone.sees('所选位置')
  expect(phone.text()).not.toContain('翠苑新村')
})

it('chooses a location on a product, then the pages below show the stores around it', async () => {
  const phone = await open('mch/o2o/index')
  await phone.tap('取消')
  await phone.sees('我们需要知道您在哪里？')
  await push('mch/o2o/classify/classifyTwo', { cateId: 2 })
  await phone.tap('听泉咖啡')
  await push('mch/o2o/goods/index', { proId: 201 })
  await markPlace(phone, '翠苑新村')
  for (const entry of [storeApi.detail, storeApi.storesInCategory, storeApi.home]) {
    await phone.back()
    await phone.rests()
    expect(phone.calls.findLast(({ path }) => path === entry.path)!.ask.lat).toBe('30.2755')
  }
  await phone.sees('附近推荐')
})

const unknown = { lat: '', lng: '' }
const somewhere = { lat: '25', lng: '25' }
it.each<[string, Endpoint<never, unknown>, object, string]>([
  [
    'mch/o2o/classify/classifyTwo?cateId=1&name=美食',
    storeApi.storesInCategory,
    { ...somewhere, c_id: '1', page: '1' },
    '麦田面包房',
  ],
  [
    'mch/o2o/classify/classifyThree?cateId=11&name=家常菜',
    storeApi.storesInCategory,
    { ...somewhere, c_id: '11' },
    '炉边小馆',
  ],
  ['mch/o2o/good-shop/index', storeApi.nearbyStores, somewhere, '休息中'],
  ['mch/o2o/good-shop/category-store?c_id=61', storeApi.storesInCategory, { ...unknown, c_id: '61' }, '澳粒数码'],
  [
    'mch/o2o/search/search-shop?searchKey=咖啡&select_index=1',
    storeApi.findStores,
    { ...unknown, type: 1, key_word: '咖啡' },
    '听泉咖啡',
  ],
  [
    'mch/o2o/search/search-pro?searchKey=草莓&select_index=2',
    storeApi.findGoods,
    { lat: 25, lng: 24, type: 2, key_word: '草莓' },
    '奶油草莓一斤',
  ],
])('%s without a chosen location lists stores', async (address, entry, ask, found) => {
  const phone = await open(address)
  await phone.sees(found)
  expect(phone.asked(entry)).toEqual([ask])
})

it('searches for stores, then clears the search words if the mall does', async () => {
  const phone = await open('mch/o2o/index')
  await phone.tap('取消')
  await phone.tap('搜索')
  await phone.sees('水果')
  await phone.tap('清空搜索历史')
  phone.offline = true
  await phone.tap('清空')
  await phone.sees('网络不给力')
  expect(phone.text()).toContain('水果')
  phone.offline = false
  await phone.tap('商品')
  await phone.tap('门店')
  await phone.type('请输入商品名', ' 面包 ')
  await phone.tap('搜索')
  await phone.sees('麦田面包房')
  expect(phone.asked(storeApi.findStores).at(-1)).toMatchObject({ type: 1, key_word: '面包' })
  await phone.back()
  await phone.sees('附近好店')
})

it('finds a city by its initials, then goes back', async () => {
  const phone = await open('mch/o2o/shipAddress/index')
  await phone.tap('广州')
  await phone.type('输入城市名称或首字母查询', 'bj')
  await phone.misses('所有城市')
  await phone.tap('北京')
  await phone.sees('收货地址')
})

it.each<[Partial<StoreJoinState>, string]>([
  [{ status: -99, join_status: 1 }, '填写资料'],
  [{ status: -99, join_status: 0 }, '流量转化'],
  [{ status: -2 }, '您的商家权益: 已过期'],
  [{ status: -1 }, '审核状态'],
  [{ status: 0 }, '审核状态'],
  [{ status: 1, validity_type: 2, validity_end: '2030-01-01' }, '您的商家权益: 2030-01-01'],
])('opens the banner with the store application %j, then sees the right page', async (state, shown) => {
  answer(storeApi.joinState, () => state as StoreJoinState)
  const phone = await open('mch/o2o/index')
  await phone.tap('成为商家')
  await phone.sees(shown)
})

const applicant = '13800000002'
const clerkDecides = () => vi.setSystemTime(Date.now() + 10_000)

async function apply(phone: Phone, store: string, answer: string) {
  await phone.type('店长姓名', '周一航')
  await phone.type('手机号码', '138')
  await phone.tap('保存')
  await phone.sees('请先同意协议!')
  await phone.tap('我已阅读并同意')
  await phone.tap('保存')
  await phone.sees('请输入正确的手机号')
  await phone.type('手机号码', applicant)
  await phone.type('门店名称', store)
  for (const line of ['门店分类', '门店地区']) {
    await phone.tap(line)
    await phone.tap('确定')
    await phone.misses('确定')
  }
  await phone.tap('门店地址')
  await markPlace(phone, '翠苑', '浙江省杭州市西湖区文三路100号')
  await phone.tap('保存')
  await phone.sees('请上传营业执照')
  for (const add of phone.top.querySelectorAll('.upload-grid .add')) {
    await phone.user.click(add)
    const field = document.querySelector<HTMLInputElement>('input[type=file]')!
    await phone.user.upload(field, new File(['picture'], 'picture.png', { type: 'image/png' }))
  }
  await phone.rests()
  await phone.user.dblClick(await phone.find('保存'))
  await phone.sees(answer)
}

it('applies for a store after buying the entry product, then sees a refusal and an approval', async () => {
  const member = findMember(applicant)!
  const phone = await open('mch/o2o/merchant/become', { as: applicant })
  await phone.tap(/立刻开通/)
  await phone.sees('请先购买入驻商品!')
  const line = { id: 9102, goods_attr_id: 910201, num: 1, cart_id: 0 }
  const list = [{ mch_id: 0, goods_list: [line], use_coupon_list: [] }]
  const ask = { list, user_address_id: 0, use_score: 0, deduct_currencies: [] }
  setStatus(placeOrder(member, ask, { pickup: '线上开通' })[0]!, OrderStatus.unsent)

  const form = await open('mch/o2o/fill-data/index', { as: applicant })
  await apply(form, '听泉咖啡', '您的入驻申请正在审核中')
  expect(form.asked(storeApi.apply).filter(ask => ask.name)).toEqual([
    expect.objectContaining({ name: '听泉咖啡', c_id: 111, city: '杭州市', district: '西湖区', lat: '23' }),
  ])

  const review = await open('mch/o2o/merchant/become', { as: applicant })
  await review.sees('正在加急审核中')
  clerkDecides()
  const refused = await open('mch/o2o/fill-data/review', { as: applicant })
  await refused.sees('原因：门店名称“听泉咖啡”已被使用')
  await refused.tap('重新提交资料')
  loses(refused, storeApi.apply)
  await apply(refused, '听雨茶馆', '正在加急审核中')
  clerkDecides()
  const approved = await open('mch/o2o/fill-data/review', { as: applicant })
  await approved.sees('审核通过')
  await approved.sees('••••••••')
  const neighbour = await open('mch/o2o/search/search-shop?searchKey=听雨茶馆&select_index=1')
  await neighbour.tap('听雨茶馆')
  await neighbour.sees('新店开张')
})

it('applies for a store while the conditions get lost, then the pages ask for them again', async () => {
  const phone = await open('mch/o2o/good-shop/index')
  await phone.rests()
  loses(phone, storeApi.joinTerms)
  await push('mch/o2o/merchant/become')
  await phone.rests()
  await phone.tap(/立刻开通/)
  await phone.sees('请先购买入驻商品!')
  loses(phone, storeApi.joinTerms)
  await push('mch/o2o/fill-data/index')
  await phone.tap('点击重试')
  await phone.sees('营业执照')
})

it('opens the review while the mall refuses it, then sees no approval', async () => {
  answer(storeApi.reviewState, () => refuse('系统繁忙'))
  const phone = await open('mch/o2o/merchant/become')
  await phone.sees('系统繁忙')
  await phone.sees('流量转化')
  const review = await open('mch/o2o/fill-data/review')
  await review.sees('系统繁忙')
  expect(review.text()).not.toContain('审核通过')
})

it.each([
  ['浙江省杭州市西湖区文三路100号', '浙江省', '杭州市', '西湖区', '文三路100号翠苑'],
  ['北京市朝阳区建国路1号', '', '北京市', '朝阳区', '建国路1号翠苑'],
  ['内蒙古自治区呼和浩特市新城区北街2号', '', '内蒙古自治区呼和浩特市', '新城区', '北街2号翠苑'],
  ['广东省东莞市鸿福路99号翠苑', '广东省', '东莞市', '', '广东省东莞市鸿福路99号翠苑'],
  ['公海', undefined, undefined, '翠苑', '公海'],
])('splits %s', (whole, province, city, district, address) => {
  expect(placeParts({ name: '翠苑', address: whole })).toEqual({ province, city, district, address })
})
