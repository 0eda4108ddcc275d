import { expect, it } from 'vitest'
import { findGoods } from '../../mall/goods'
import { findMember } from '../../mall/members'
import { carts } from '../../mall/shopping/cart'
import { cartApi } from '../../src/server/cart'
import { orderData } from '../../src/shared/orders/order-data'
import { open } from '../phone'

const openCart = async (as: string) => {
  const phone = await open('pages/cart/index', { as })
  await phone.sees('失效宝贝2件')
  return phone
}
const jacket = { goods_id: 1, attr: 102 }

it('orders the chosen lines, without those that this member may not buy', async () => {
  const phone = await openCart('13800000002')
  expect(phone.text()).toMatch(/商品库存不足.*商品已下架/s)
  await phone.tap('选择山茶花修护面霜')
  await phone.sees('该商品为指定会员购买')
  await phone.tap('编辑')
  await phone.tap('选择山茶花修护面霜')
  await phone.tap('完成')
  await phone.sees('结算(0)')
  await phone.tap('全选')
  await phone.sees('结算(3)')
  await phone.tap('选择轻薄羽绒服立领短款外套')
  await phone.tap('选择轻薄羽绒服立领短款外套')
  await phone.sees('合计： ¥ 1111 .00')
  await phone.tap('结算(3)')
  await phone.sees('去支付')
  expect(phone.address()).toBe('/pages/order/submit?mchId=0')
  const kept = orderData.get()!
  expect(kept.map(({ id, goods_attr_id, num, mch_id }) => [id, goods_attr_id, num, mch_id])).toEqual([
    [12, 1201, 2, 0],
    [15, 1501, 1, 1],
    [1, 102, 1, 0],
  ])
  await phone.tap('去支付')
  await phone.sees('请添加收货地址!')
  await phone.back()
  await phone.sees('结算(0)')
  expect(orderData.get()).toBeUndefined()
})

it('is ordered once, although the order form is open in two tabs', async () => {
  const phone = await openCart('13800000001')
  await phone.tap('选择轻薄羽绒服立领短款外套')
  await phone.tap('结算(1)')
  await phone.sees('小计： ¥')
  const kept = carts(findMember('13800000001')!)
  const ordered = kept.splice(0)
  await phone.tap('去支付')
  await phone.sees('商品已不在购物车中')
  kept.push(...ordered)
  expect(phone.address()).toBe('/pages/order/submit?mchId=0')
})

it('restores the quantity after a refusal and shows the reason', async () => {
  const phone = await openCart('13800000003')
  const sku = findGoods(1).skus.find(({ id }) => id === 102)!
  const { stock } = sku
  phone.hold = true
  await phone.tap('增加')
  await phone.tap('增加')
  phone.hold = false
  phone.release(0)
  await phone.sees('添加成功')
  expect(phone.asked(cartApi.modify).map(({ list }) => list)).toEqual([
    [{ ...jacket, num: 2 }],
    [{ ...jacket, num: 3 }],
  ])
  sku.stock = 3
  await phone.tap('增加')
  await phone.sees('最多可以购买3件')
  sku.stock = stock
  expect((await phone.find(/修改数量/)).textContent).toBe('3')
})

it('lowers a quantity above the stock, and orders only what the mall has accepted', async () => {
  const sku = findGoods(1).skus.find(({ id }) => id === 102)!
  const { stock } = sku
  const line = carts(findMember('13800000006')!).find(({ attr_id }) => attr_id === 102)!
  line.num = 5
  sku.stock = 3
  const phone = await openCart('13800000006')
  await phone.tap('增加')
  await phone.sees('该宝贝不能购买更多')
  await phone.tap('选择轻薄羽绒服立领短款外套')
  phone.hold = true
  await phone.tap('减少')
  await phone.tap('减少')
  await phone.tap('结算(1)')
  phone.hold = false
  phone.release(0)
  await phone.sees('去支付')
  sku.stock = stock
  expect([line.num, orderData.get()![0]!.num]).toEqual([2, 2])
})

it.each([
  ['0', '您输入的数量不对'],
  ['1.5', '您输入的数量不对'],
  ['99999', '该宝贝不能购买更多'],
])('refuses %s as a quantity', async (text, why) => {
  const phone = await openCart('13800000004')
  await phone.tap(/修改数量/)
  await phone.type('请输入数量', text)
  await phone.tap('确定')
  await phone.sees(why)
  expect(phone.asked(cartApi.modify)).toEqual([])
})

it.each(['before', 'after'])('keeps the typed quantity when the cart is reloaded %s it is sent', async when => {
  const as = { before: '13800000007', after: '13800000008' }[when]!
  const phone = await openCart(as)
  await phone.tap('修改数量1')
  await phone.type('请输入数量', '3')
  carts(findMember(as)!).find(({ attr_id }) => attr_id === 102)!.num = 4
  document.dispatchEvent(new Event('visibilitychange'))
  if (when === 'before') await phone.find('修改数量4')
  await phone.tap('确定')
  await phone.sees('更改成功')
  await phone.find('修改数量3')
})

it('deletes a line although its new quantity is still being sent', async () => {
  const phone = await openCart('13800000001')
  phone.hold = true
  await phone.tap('增加')
  await phone.tap('增加')
  await phone.tap('编辑')
  await phone.tap('全选')
  await phone.tap('删除')
  phone.hold = false
  phone.release(0)
  await phone.sees('删除成功')
  await phone.rests()
  expect(carts(findMember('13800000001')!).some(({ attr_id }) => attr_id === 102)).toBe(false)
})

it('keeps a line when the mall refuses to delete it', async () => {
  const phone = await openCart('13800000005')
  await phone.tap('编辑')
  await phone.tap('全选')
  phone.offline = true
  await phone.tap('删除')
  await phone.sees('网络不给力')
  await phone.tap('清空失效宝贝')
  await phone.tap(/确[认定]/)
  await phone.sees('失效宝贝2件')
  expect(phone.text()).toContain('加绒连帽卫衣')
  phone.offline = false
  await phone.tap('删除')
  await phone.sees('购物车还没有商品哦~')
  await phone.tap('清空失效宝贝')
  await phone.tap(/确[认定]/)
  await phone.misses('失效宝贝')
  await phone.sees('更改成功')
})

it('does not order what sells out while it is chosen', async () => {
  const phone = await openCart('13800000008')
  await phone.tap('全选')
  await phone.sees('结算(3)')
  const sku = findGoods(12).skus.find(({ id }) => id === 1201)!
  const { stock } = sku
  sku.stock = 0
  document.dispatchEvent(new Event('visibilitychange'))
  await phone.sees('失效宝贝3件')
  sku.stock = stock
  await phone.sees('结算(2)')
})
