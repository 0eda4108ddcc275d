import { expect, it, vi } from 'vitest'
import { addresses } from '../../mall/addresses'
import { findMember } from '../../mall/members'
import { userApi } from '../../src/server/user'
import { orderData } from '../../src/shared/orders/order-data'
import { regionOf } from '../../src/shared/places/choose-region'
import { pickerAddress } from '../../src/shared/places/use-delivery-address'
import { choosePlace, type Place } from '../../src/shell/location'
import { push } from '../../src/shell/stack'
import { loses, open, type Phone, until } from '../phone'

vi.mock('../../src/shell/location', () => ({ choosePlace: vi.fn() }))

async function locate(phone: Phone, address: string, name: string) {
  vi.mocked(choosePlace).mockResolvedValue({ address, name } as Place)
  await phone.tap('从地图选择')
}

it('adds the first address from an order form, in a city without districts, then orders to it', async () => {
  const mobile = '13800000002'
  const phone = await open('pages/cart/index', { as: mobile })
  await phone.rests()
  orderData.set([{ id: 1, goods_attr_id: 101, num: 1, cart_id: 0 }])
  await push('pages/order/submit')
  await phone.tap('请添加收货地址')
  await phone.type('收货人', '周一航')
  await phone.type('手机号码', '138')
  await locate(phone, '广东省东莞市鸿福路 99 号', '市民中心')
  await phone.sees('保存收货地址')
  await phone.tap('保存收货地址')
  await phone.sees('请输入正确的手机号码')
  await phone.type('手机号码', mobile)
  const save = await phone.find('保存收货地址')
  await phone.user.dblClick(save)
  await phone.sees('添加成功')
  await phone.user.click(save)
  await phone.sees('去支付')
  await phone.sees('广东省东莞市鸿福路99号市民中心')
  expect(addresses(findMember(mobile)!)).toMatchObject([
    { city: '东莞市', district_id: 0, district: '', town_id: 0, is_default: 1 },
  ])
})

it('picks another place in the same district, then the town is empty', async () => {
  const phone = await open('pages/user/address/edit?id=1')
  const town = () => document.querySelector('[aria-label^="选择乡镇"]')!.textContent
  await phone.tap('选择乡镇')
  await phone.tap('确定')
  await until(() => expect(town()).toBe('城东街道'))
  await locate(phone, '浙江省杭州市西湖区转塘街道象山路 1 号', '')
  await until(() => expect(town()).toBe('请选择乡镇'))
  await phone.tap('保存收货地址')
  await phone.sees('添加成功')
  expect(phone.asked(userApi.saveAddress)).toMatchObject([{ district: '西湖区', town_id: 0, town: '' }])
})

it('saves a new address whose answer gets lost, then the book has it once', async () => {
  const before = addresses(findMember('13800000001')!).length
  const phone = await open('pages/user/address/edit?id=0')
  await locate(phone, '浙江省杭州市滨江区江南大道 1 号', '滨江天街')
  await phone.type('收货人', '王奶奶')
  await phone.type('手机号码', '13911112222')
  loses(phone, userApi.saveAddress)
  await phone.tap('保存收货地址')
  await phone.sees('添加成功')
  expect(addresses(findMember('13800000001')!)).toHaveLength(before + 1)
})

it('refuses an address or a phone number that is too long, but saves one again that the mall has stored, door number and all', async () => {
  const detail = `${'滨江天街中央公园小区'.repeat(5)}3幢2单元1502室`
  const phone = await open('pages/user/address/edit?id=1')
  await phone.type('手机号码', '139111112222')
  await phone.tap('保存收货地址')
  await phone.sees('手机号码最多11位')
  await phone.type('手机号码', '13911112222')
  await phone.type('收货地址', detail)
  await phone.tap('保存收货地址')
  await phone.sees('收货地址最多50个字')
  expect(phone.asked(userApi.saveAddress)).toEqual([])

  addresses(findMember('13800000001')!)[0]!.detail = detail
  const later = await open('pages/user/address/edit?id=1')
  await later.type('手机号码', '13911112222')
  await later.tap('保存收货地址')
  await later.sees('添加成功')
  expect(later.asked(userApi.saveAddress)).toMatchObject([{ detail }])
})

it.each([
  ['浙江省杭州市西湖区文三路 100 号', '浙江省 杭州市 西湖区 文三路100号'],
  ['上海市上海市浦东新区世纪大道1号', '上海市 上海市 浦东新区 世纪大道1号'],
  ['广西南宁市青秀区民族大道', '广西壮族自治区 南宁市 青秀区 民族大道'],
  ['四川省凉山彝族自治州西昌市长安东路', '四川省 凉山彝族自治州 西昌市 长安东路'],
  ['吉林市船营区北京路', '吉林省 吉林市 船营区 北京路'],
  ['杭州西湖区文三路100号', '浙江省 杭州市 西湖区 文三路100号'],
  ['广东省东莞市长安镇沙头工业区3号', '广东省 东莞市 长安镇沙头工业区3号'],
  ['江苏省鼓楼区中山路1号', '江苏省鼓楼区中山路1号'],
  ['杭州市西湖区 阳光花园 8 1201', '浙江省 杭州市 西湖区 阳光花园8 1201'],
  ['东区3号楼', '东区3号楼'],
  ['中山市场3号铺', '中山市场3号铺'],
])('splits the address %s of a place without a name of its own', async (address, parts) => {
  await open('pages/user/address/list')
  const { region, detail } = await regionOf({ address, name: address })
  expect([...region.map(({ name }) => name), detail].join(' ')).toBe(parts)
})

it.each([
  ['重庆市云阳县双江街道 1 号', '重庆市 县 云阳县'],
  ['湖北省仙桃市沔州大道 1 号', '湖北省 省直辖县 仙桃市'],
  ['浙江省义乌市稠州北路 1 号', '浙江省 金华市 义乌市'],
  ['杭州市滨江区江南大道 1 号', '浙江省 杭州市 滨江区'],
  ['浙江省杭州市云阳县 1 号', '自动获取失败'],
])('picks the place %s, then sees %s', async (place, region) => {
  const phone = await open('pages/user/address/edit?id=0')
  await locate(phone, place, '')
  await phone.sees(region)
})

it('picks a place without its region, then sees that this failed, and saves the former address', async () => {
  const phone = await open('pages/user/address/edit?id=1')
  const { province, detail } = addresses(findMember('13800000001')!)[0]!
  await locate(phone, '文三路 8 号', '')
  await phone.sees('自动获取失败')
  await phone.tap('保存收货地址')
  await phone.sees('添加成功')
  expect(phone.asked(userApi.saveAddress)).toMatchObject([{ province, detail }])
})

it('picks an address, then the form that opened the book has it', async () => {
  const phone = await open('pages/user/address/list')
  await phone.tap(/林小满/)
  expect(phone.address()).toBe('/pages/user/address/list')
  await push('pages/user/privacyPolicy/privacyPolicy')
  await push('pages/user/address/list', { name: 'picker_address' })
  await phone.tap(/林小满/)
  await phone.misses('新增收货地址')
  expect(pickerAddress.get()).toMatchObject({ id: 1, user_address: expect.stringContaining('浙江省 杭州市') })
})

it('deletes an address after a confirmation, then the book is empty', async () => {
  const mobile = '13800000004'
  const book = addresses(findMember(mobile)!)
  book.push({ ...addresses(findMember('13800000001')!)[0]!, id: 1 })
  const phone = await open('pages/user/address/list', { as: mobile })
  await phone.tap(/^编辑/)
  await phone.tap('删除收货地址')
  await phone.sees('确定要删除该地址吗?')
  await phone.tap(/^确[认定]/)
  await phone.sees('没有收货地址，快去添加一个吧~')
  expect(book).toEqual([])
})

it('saves an address that was deleted on another phone, then the book has one new address, also after a lost answer', async () => {
  const book = addresses(findMember('13800000001')!)
  const phone = await open('pages/user/address/edit?id=1')
  await phone.type('手机号码', '13911112222')
  book.splice(0, 1)
  const others = book.length
  phone.hold = true
  await phone.tap('保存收货地址')
  // The refusal arrives, the answer to the next save gets lost.
  await until(() => phone.release(0))
  await until(() => expect(phone.asked(userApi.addresses)).toHaveLength(1))
  loses(phone, userApi.saveAddress)
  phone.hold = false
  phone.release(1)
  await phone.sees('添加成功')
  expect(book).toHaveLength(others + 1)
  expect(book.at(-1)).toMatchObject({ mobile: '13911112222' })
})
