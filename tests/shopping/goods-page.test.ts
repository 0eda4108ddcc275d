import { expect, it } from 'vitest'
import { ref } from 'vue'
import { findGoods } from '../../mall/goods'
import { cartApi } from '../../src/server/cart'
import { favouriteApi } from '../../src/server/favourite'
import type { Sku } from '../../src/server/goods'
import { session } from '../../src/session/session'
import { orderFormQuery } from '../../src/shared/goods/goods-purchase'
import { readShareScene } from '../../src/shared/goods/referrer'
import { useSkuChoice } from '../../src/shared/goods/use-sku-choice'
import { orderData } from '../../src/shared/orders/order-data'
import { back, push } from '../../src/shell/stack'
import { open } from '../phone'

const sku = (id: number, sign_id: string) =>
  ({
    id,
    sign_id,
    price: `${id}`,
    attr_list: sign_id.split(':').map(attr_id => ({ attr_id: +attr_id, attr_name: attr_id })),
  }) as Sku
const group = (attr_group_id: number, ...ids: number[]) => ({
  attr_group_id,
  attr_group_name: `${attr_group_id}`,
  attr_list: ids.map(attr_id => ({ attr_id, attr_name: `${attr_id}` })),
})
const jacket = {
  id: 1,
  use_attr: 1,
  attr_groups: [group(1, 11, 12), group(2, 21, 22)],
  attr_list: [sku(1, '11:21'), sku(2, '12:21'), sku(3, '22:11')],
}
/** A single id may be sent as a number. */
const shirt = {
  id: 4,
  use_attr: 1,
  attr_groups: [group(1, 11, 12)],
  attr_list: [sku(1, '11'), { ...sku(2, '12'), sign_id: 12 as unknown as string }],
}
const cup = { id: 2, use_attr: 0, attr_list: [sku(9, '0')] }

it.each([
  ['the first value of each group', jacket, undefined, [], 1, '11， 21'],
  ['the combination of a link', jacket, 2, [], 2, '12， 21'],
  ['the first values when a link names none of them', jacket, 77, [], 1, '11， 21'],
  ['ids written in another order', jacket, undefined, [[2, 22]], 3, '11， 22'],
  ['nothing that does not exist', jacket, 1, [[2, 22], [1, 12]], undefined, '12， 22'], // prettier-ignore
  ['the value of a single group', shirt, undefined, [[1, 12]], 2, '12'],
  ['the only one', cup, undefined, [], 9, '0'],
] as const)('chooses %s', (_, goods, linked, taps, id, names) => {
  const record = ref<typeof jacket | typeof shirt | typeof cup>(goods)
  const choice = useSkuChoice(() => record.value, linked)
  taps.forEach(([of, value]) => choice.choose(of, value))
  expect([choice.sku?.id, choice.names]).toEqual([id, names])
  // The chosen attributes stay after a reload of the product, but not for another product.
  record.value = { ...goods }
  expect(choice.names).toBe(names)
  record.value = { ...goods, id: 3 }
  expect(choice.hasChosen).toBe(false)
})

it.each([
  [{}, 0, { uid: '' }],
  [{ uid: '8', sign: 'live', recorId: '7' }, 3, { uid: '8', mchId: '3' }],
  [
    { sign: 'short_video', related_user_id: '5', jump_url: '/a' },
    0,
    { sign: 'short_video', related_user_id: '5', uid: '' },
  ],
  [
    { sign: 'course', courseIds: '[1]', course_activity_id: '2' },
    0,
    { sign: 'course', courseIds: '[1]', activityCourseId: '2' },
  ],
  [
    { jump_url: '/a?b=1&c=2', content_id: '4', fundraising_id: '6' },
    3,
    { jump_url: '/a?b=1&c=2', content_id: '4', fundraising_id: '6' },
  ],
])('tells the order form of %j', (query, mchId, told) => {
  expect(orderFormQuery(query as Record<string, string>, mchId)).toEqual(told)
})

it.each([
  [{ scene: '12,3,77', mall_id: '2' }, 2],
  [{ scene: '12,3,77&mall_id=5' }, 5],
  [{ scene: '12,3,77' }, undefined],
  [{ scene: '12,3,77', mall_id: '商城' }, undefined],
  [{ scene: '12,3,77', mall_id: '66666666666' }, undefined],
  [{ scene: '12,3,77', mall_id: '2' }, undefined, 'a login'],
])('reads the scene %j', (query, mall, token = '') => {
  session.mallId.remove()
  session.token.set(token)
  expect(readShareScene(query as Record<string, string>)).toEqual(['12', '3', '77'])
  expect(session.mallId.get()).toBe(mall && `${mall}`)
})

it('stores the referrer, unless it is invalid in a header', async () => {
  const phone = await open('pages/goods/detail?proId=1&pid=88&source=旧')
  await phone.sees('轻薄羽绒服')
  expect(phone.calls.find(call => call.path === 'api/goods/detail')!.headers).toMatchObject({
    'x-parent-id': '88',
    'x-source': '0',
  })
})

it('refuses a combination of attributes that does not exist', async () => {
  const coat = findGoods(2)
  coat.skus = coat.skus.filter(({ attr_list }) => attr_list.map(one => one.attr_name).join() !== '墨绿,XL')
  const phone = await open('pages/goods/detail?proId=2')
  await phone.tap('立即购买')
  await phone.tap('墨绿')
  const soldOut = [...phone.top.querySelectorAll('[title=无货]')].map(one => one.textContent)
  expect(soldOut).toEqual(['XL'])
  await phone.tap('XL')
  await phone.sees('已选:墨绿， XL')
  await phone.tap('确定')
  await phone.sees('该商品已没有库存!')
  expect(orderData.get()).toBeUndefined()
})

it('shows the prices of the chosen combination when another answer arrives late', async () => {
  const phone = await open('pages/goods/detail?proId=1')
  await phone.tap('立即购买')
  phone.hold = true
  await phone.tap('枫叶红')
  await phone.tap('XXL')
  phone.release(1)
  await phone.sees('479')
  phone.release(0)
  await phone.rests()
  expect(phone.text()).not.toContain('459')
  expect(phone.top.querySelector('del')!.textContent).toBe('¥919.00')
})

it('restores the last quantity that the mall allowed', async () => {
  const phone = await open('pages/goods/detail?proId=1')
  await phone.tap('立即购买')
  await phone.tap('增加')
  await phone.rests()
  await phone.tap('减少')
  await phone.tap('减少')
  await phone.sees('至少选择一件商品')
  phone.hold = true
  await phone.type('数量', '9999')
  await phone.tap('增加')
  phone.release(0)
  await phone.sees('库存不足')
  phone.release(1)
  phone.hold = false
  await phone.rests()
  await phone.tap('确定')
  await phone.rests()
  expect(orderData.get()).toEqual([{ id: 1, goods_attr_id: 101, num: 1, cart_id: 0, source: {} }])
})

it('orders nothing in place of a quantity that is refused', async () => {
  const phone = await open('pages/goods/detail?proId=1')
  await phone.tap('立即购买')
  phone.hold = true
  await phone.type('数量', '9999')
  await phone.tap('确定')
  phone.release(0)
  await phone.sees('库存不足')
  phone.hold = false
  phone.release(1)
  await phone.rests()
  await phone.type('数量', '0')
  await phone.tap('确定')
  await phone.rests()
  expect(orderData.get()).toBeUndefined()
})

it.each([
  ['２', 2],
  ['20.', 20],
])('orders a quantity that was typed as %s', async (typed, num) => {
  const phone = await open('pages/goods/detail?proId=1')
  await phone.tap('立即购买')
  await phone.type('数量', typed)
  await phone.tap('确定')
  await phone.rests()
  expect(orderData.get()).toMatchObject([{ num }])
})

it('orders what the sheet shows after the mall agrees, and nothing once the sheet is closed', async () => {
  const phone = await open('pages/goods/detail?proId=1')
  const answerAll = async () => {
    phone.hold = false
    phone.calls.forEach(call => call.answer())
    await phone.rests()
  }
  await phone.tap('立即购买')
  phone.hold = true
  await phone.type('数量', '9999')
  await phone.tap('确定')
  await phone.tap('关闭')
  await answerAll()
  expect(orderData.get()).toBeUndefined()

  await phone.tap('立即购买')
  phone.hold = true
  await phone.tap('确定')
  await phone.tap('XXL')
  await answerAll()
  await phone.sees('去支付')
  expect(orderData.get()).toMatchObject([{ goods_attr_id: 105, num: 1 }])
})

it('shows the new stock after an order form that was refused for it', async () => {
  const phone = await open('pages/goods/detail?proId=5', { as: '13800000002' })
  await phone.tap('立即购买')
  const [sku] = findGoods(5).skus
  sku!.stock = 0
  await phone.tap('确定')
  await phone.sees('库存不足')
  await phone.back()
  await phone.tap('立即购买')
  await phone.sees('库存:0')
})

it('sends with cart and order where the product was found, but not for other products', async () => {
  const phone = await open('pages/index/index')
  const context = { source: { sign: 'album', album_id: 4 }, sign: 'album', name: '外套' }
  await push('pages/goods/detail', { proId: 1, context: JSON.stringify(context) })
  await push('pages/goods/detail', { proId: 2 })
  for (const isOther of [true, false]) {
    await phone.tap('加入购物车')
    await phone.tap('确定')
    await phone.sees('购物车加入成功')
    if (isOther) back()
    await phone.rests()
  }
  const line = { num: 1, mch_id: 0 }
  expect(phone.asked(cartApi.add)).toEqual([
    { goods_id: 2, attr: 201, ...line },
    { goods_id: 1, attr: 101, ...line, ...context, source: '{"sign":"album","album_id":4}' },
  ])
  await phone.tap('立即购买')
  await phone.tap('确定')
  await phone.sees('去支付')
  expect(orderData.get()).toMatchObject([{ id: 1, source: context }])
})

it.each([
  ['goods for other members', 58, '该商品为指定会员购买'],
  ['goods of a closed shop', 69, '该店铺暂未营业'],
])('refuses to sell %s', async (_, proId, why) => {
  const phone = await open(`pages/goods/detail?proId=${proId}`, { as: '13800000003' })
  await phone.tap('立即购买')
  if (proId === 58) await phone.tap('确定')
  await phone.sees(why)
  expect(orderData.get()).toBeUndefined()
  if (proId === 58) await phone.tap('取消')
})

it('adds and removes a favourite', async () => {
  const phone = await open('pages/goods/detail?proId=3')
  await phone.tap('收藏')
  await phone.sees('收藏成功')
  await phone.rests()
  await phone.tap('收藏')
  await phone.sees('取消收藏成功')
  expect(phone.asked(favouriteApi.remove)).toHaveLength(1)
})

it('goes back from a product that no longer exists', async () => {
  const phone = await open('pages/goods/detail?proId=404404')
  await phone.sees('商品不存在')
  await phone.tap(/确[认定]/)
  await phone.misses('商品不存在')
  expect(phone.address()).toBe('/pages/index/index')
})

it('shows comments of one kind', async () => {
  const phone = await open('pages/goods/commentList?proId=1')
  await phone.sees('商家回复')
  await phone.tap(/中评/)
  await phone.misses('面料很舒服')
  await phone.sees('一般般')
})
