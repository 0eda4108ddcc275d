import { expect, it } from 'vitest'
import { merchantApi } from '../../src/server/merchant'
import { push } from '../../src/shell/stack'
import { open } from '../phone'

it('filters merchants by name, category and opening state', async () => {
  const phone = await open('mch/merchant/mchList', { as: false })
  await phone.tap('全部分类')
  await phone.tap('全部')
  await phone.misses('全部分类')
  await phone.tap('营业状态')
  await phone.tap('未营业')
  await phone.misses('朵拉米生活馆')
  await phone.sees('玛瑞旗舰店')
  await phone.type('搜索', '朵拉米')
  await phone.tap('搜索')
  await phone.sees('暂无店铺信息哦~')
  await phone.type('搜索', '')
  await phone.tap('玛瑞旗舰店')
  await phone.sees('热销推荐')
  expect(phone.asked(merchantApi.list).map(({ keyword, status }) => [keyword, status])).toEqual([
    ['', -1],
    ['', -1],
    ['', 0],
    ['朵拉米', 0],
    ['', 0],
  ])
})

it("sorts a shop's goods, and filters them by category", async () => {
  const phone = await open('mch/merchant/index?id=1', { as: false })
  await phone.tap('全部')
  await phone.tap('价格')
  await phone.rests()
  await phone.tap('价格')
  await phone.rests()
  await phone.tap('分类')
  await phone.tap('手提包')
  await phone.misses('尖头细跟单鞋')
  await phone.sees('复古锁扣真皮手提包')
  await phone.tap('综合')
  await phone.sees('尖头细跟单鞋')
  expect(
    phone.asked(merchantApi.goods).map(({ sort, price_sort_type, cat_id }) => [sort, price_sort_type, cat_id]),
  ).toEqual([
    [1, 0, ''],
    [1, 0, ''],
    [3, 1, ''],
    [3, 0, ''],
    [3, 0, 23],
    [1, 0, ''],
  ])
})

it("fills the shop's application again after a reload, but for names and passwords, and only there", async () => {
  const phone = await open('pages/cart/index', { as: '13800000008' })
  await push('mch/merchant/business/apply')
  await phone.type('请输入店铺名称', '知夏花房')
  await phone.type('请输入联系人名称', '顾南')
  await phone.type('请输入您的密码', 'secret1')
  await phone.reload()
  await phone.sees('店铺名称')
  const valueOf = (hint: string) => phone.top.querySelector<HTMLInputElement>(`[placeholder='${hint}']`)!.value
  expect(['请输入店铺名称', '请输入联系人名称', '请输入您的密码'].map(valueOf)).toEqual(['知夏花房', '', ''])
  expect(JSON.stringify({ ...sessionStorage, ...localStorage })).not.toMatch(/顾南|secret1/)
  await phone.back()
  expect(JSON.stringify(sessionStorage)).not.toContain('知夏花房')
})
