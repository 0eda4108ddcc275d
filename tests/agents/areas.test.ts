import { expect, it, vi } from 'vitest'
import { addresses } from '../../mall/addresses'
import { answer, refuse } from '../../mall/answer'
import { findGoods } from '../../mall/goods'
import { addMember, findMember } from '../../mall/members'
import { placeOrder } from '../../mall/orders'
import { settle } from '../../mall/shopping/cashier'
import { olderAreaAgentApi, areaAgentApi, consumptionAreaApi } from '../../src/server/area-agent'
import { loses, open, type Phone, stopClock, until } from '../phone'

const newcomer = '13800000008'

async function chooseIdentity(phone: Phone, name: string) {
  await phone.tap('代理身份')
  await phone.tap(name)
}
async function chooseRegion(phone: Phone) {
  await phone.tap('申请区域')
  await phone.sees('北京市')
  await phone.tap('确定')
}

it.each([
  ['plugins/extensions/area2', areaAgentApi, '镇代', '市代', 3],
  ['protect/consumer/area2', consumptionAreaApi, '乡镇代理', '市级代理', 2],
] as const)(
  'applies for an area, then only the ids of that area are sent: %s',
  async (folder, api, town, city, level) => {
    const phone = await open(`${folder}/applicationForAgency/applicationForAgency`, { as: newcomer })
    await phone.type('请输入真实姓名', ' 顾南 ')
    await phone.type('请输入电话号码', newcomer)
    await chooseIdentity(phone, town)
    await chooseRegion(phone)
    await phone.tap('提交')
    await phone.sees('请选择镇/街道')
    await phone.tap('镇/街道')
    await phone.sees('湖滨街道')
    await phone.tap('确定')

    await chooseIdentity(phone, city)
    await phone.tap('提交')
    await phone.sees('请选择代理区域')
    await chooseRegion(phone)
    stopClock()
    await phone.tap('提交')
    await phone.sees('已提交审核，请等待平台审核')
    expect(phone.asked(api.apply)).toEqual([
      {
        realname: '顾南',
        mobile: newcomer,
        level,
        province_id: 110_000,
        city_id: 110_100,
        district_id: 0,
        town_id: 0,
        marks: '',
      },
    ])

    await phone.tap('返回')
    await phone.sees('审核中')
    const now = Date.now()
    vi.spyOn(Date, 'now').mockReturnValue(now + 60_000)
    const later = await open(`${folder}/auditList/auditList`, { as: newcomer })
    await later.tap('查看')
    await later.sees('区域: 北京市')

    const list = [
      {
        mch_id: 0,
        goods_list: [{ id: 12, goods_attr_id: findGoods(12).skus[0]!.id, num: 1, cart_id: 0 }],
        use_coupon_list: [],
      },
    ]
    const buyer = findMember('13800000006')!
    const person = { id: 1, name: '何景行', mobile: buyer.mobile, is_default: 1 }
    const beijing = { province_id: 110_000, province: '北京市', city_id: 110_100, city: '北京市' }
    const street = { district_id: 110_101, district: '东城区', town_id: 0, town: '', detail: '长安街 1 号' }
    addresses(buyer).push({ ...person, ...beijing, ...street })
    settle(placeOrder(buyer, { list, user_address_id: 1, use_score: 0, deduct_currencies: [] }))
    const paid = await open(later.address(), { as: newcomer })
    await paid.sees(/[1-9][\d.]*元 未结算/)
  },
)

it('reloads the application, then only the name is gone, and choosing the same level keeps the region', async () => {
  const phone = await open('plugins/extensions/area2/applicationForAgency/applicationForAgency', { as: newcomer })
  await phone.type('请输入真实姓名', '顾南')
  await phone.type('请输入电话号码', newcomer)
  await chooseIdentity(phone, '镇代')
  await chooseRegion(phone)
  await phone.tap('镇/街道')
  await phone.sees('湖滨街道')
  await phone.tap('确定')
  await phone.leaveAndReload()
  await chooseIdentity(phone, '镇代')
  await phone.tap('提交')
  await phone.sees('请输入真实姓名')
  await phone.type('请输入真实姓名', '顾南')
  await phone.tap('提交')
  await phone.sees('已提交审核，请等待平台审核')
})

it('applies again after a lost answer, then the mall has one application', async () => {
  const phone = await open('plugins/extensions/area2/applicationForAgency/applicationForAgency', { as: '13800000007' })
  await phone.type('请输入真实姓名', '唐糖')
  await phone.type('请输入电话号码', '13800000007')
  await chooseIdentity(phone, '区代')
  await chooseRegion(phone)
  loses(phone, areaAgentApi.apply)
  await phone.tap('提交')
  await phone.sees('已提交审核，请等待平台审核')

  const as = addMember('13900000031').mobile
  const older = await open('plugins/extensions/area/index', { as })
  await older.type('请输入您的真实姓名', '唐糖')
  await older.type('请输入您的手机号码', as)
  await older.tap('所属区域:')
  await older.tap('确定')
  await older.tap('选择乡镇:')
  await older.sees('湖滨街道')
  await older.tap('确定')
  await older.tap('同意协议')
  loses(older, olderAreaAgentApi.apply)
  await older.tap('确认提交')
  await older.sees('申请已提交')
})

it('applies again without a network before, though there is an application for a town of the same name', async () => {
  answer(areaAgentApi.applications, () => ({
    list: [{ status: 0, level: 2, realname: '', address: '沈阳市 东城区', marks: '', created_at: '', agent_id: 0 }],
    page_count: 1,
  }))
  const phone = await open('plugins/extensions/area2/applicationForAgency/applicationForAgency', { as: newcomer })
  await phone.type('请输入真实姓名', '顾南')
  await phone.type('请输入电话号码', newcomer)
  await chooseIdentity(phone, '区代')
  await chooseRegion(phone)
  phone.offline = true
  await phone.tap('提交')
  await phone.sees('网络不给力')
  phone.offline = false
  await phone.tap('提交')
  await phone.sees('已提交审核，请等待平台审核')
  expect(phone.asked(areaAgentApi.apply)).toHaveLength(2)
})

const identity = () => document.querySelector('.page-frame:not(.covered) [aria-label^=代理身份]')?.textContent

it('opens regions, then the path fits them, also after a failed request', async () => {
  const steps = () => [...document.querySelectorAll('[aria-label=当前位置] button')].map(step => step.textContent)
  const phone = await open('plugins/extensions/area2/myArea/myArea')
  await phone.tap('浙江省')
  await phone.sees('杭州市')
  phone.offline = true
  await phone.tap('杭州市')
  await phone.sees('未能更新')
  expect(steps()).toEqual(['全国', '浙江省'])
  phone.offline = false
  await phone.tap('点击重试')
  await phone.tap('西湖区')
  await phone.sees('城东街道')
  expect(steps()).toEqual(['全国', '浙江省', '杭州市', '西湖区'])
  await phone.tap('申请代理')
  await until(() => expect(identity()).toBe('镇代'))
})

it('applies for an area though the mall refuses the list of regions', async () => {
  answer(areaAgentApi.regionsBelow, () => refuse('暂无权限'))
  const phone = await open('plugins/extensions/area2/myArea/myArea')
  await phone.sees('暂无权限')
  await phone.tap('申请代理')
  await phone.sees('真实姓名')
})

it('opens a refused application, then sees the reason and the form', async () => {
  const phone = await open('protect/consumer/area2/auditList/auditList')
  await phone.sees('该区域已有代理')
  await phone.tap('重新申请')
  await until(() => expect(identity()).toBe('省级代理'))
})
