import { expect, it, vi } from 'vitest'
import { addresses } from '../../mall/addresses'
import { answer, refuse } from '../../mall/answer'
import { couponWallet, takeCoupon, transferCoupon } from '../../mall/coupons'
import { findGoods } from '../../mall/goods'
import { findMember } from '../../mall/members'
import { orders } from '../../mall/orders'
import { preview } from '../../mall/pricing'
import { readSms } from '../../mall/sms'
import { orderApi, type OrderLine, OrderStatus } from '../../src/server/order'
import { userApi } from '../../src/server/user'
import { orderData } from '../../src/shared/orders/order-data'
import { formAddressId } from '../../src/shared/places/use-delivery-address'
import { push } from '../../src/shell/stack'
import { loses, open, until } from '../phone'

const line = (id: number, sku: number, num = 1): OrderLine => ({ id, goods_attr_id: sku, num, cart_id: 0 })
const address = { id: 1, name: '周一航', mobile: '13800000002', province_id: 330000, province: '浙江省', city_id: 330100, city: '杭州市', district_id: 330106, district: '西湖区', town_id: 0, town: '', detail: '文三路 1 号', is_default: 1 } // prettier-ignore

/** Opens the order form from the cart, as a member with an address. */
async function openForm(mobile: string, lines = [line(1, 101)], query = {}) {
  const member = findMember(mobile)!
  addresses(member).splice(0, 1, { ...address })
  const phone = await open('pages/cart/index', { as: mobile })
  await phone.rests()
  orderData.set(lines)
  await push('pages/order/submit', query)
  await phone.sees('去支付')
  return { phone, member }
}

it('shows and sends the newest choices when an earlier answer arrives late', async () => {
  const { phone } = await openForm('13800000001')
  await phone.sees('合计: ¥ 459 .00')
  phone.hold = true
  await phone.tap('使用积分')
  await phone.tap('使用积分')
  await phone.tap('去支付')
  await phone.misses('合计: ¥')
  phone.release(1)
  await phone.sees('合计: ¥ 459 .00')
  phone.release(0)
  phone.hold = false
  await phone.rests()
  expect(phone.text()).toContain('合计: ¥ 459 .00')
  expect(phone.asked(orderApi.submit)).toEqual([])
  await phone.tap('去支付')
  await phone.sees('确认支付')
  expect(phone.asked(orderApi.submit)).toMatchObject([{ use_score: 0, pk_info: '', fundraising_id: '' }])
})

it('pays part of the order with points and currencies', async () => {
  const { phone } = await openForm('13800000004')
  await phone.tap('使用积分')
  await phone.tap('购物金')
  await phone.sees('已抵扣¥30.00')
  await phone.sees('合计: ¥ 419 .00')
})

it('places one order with two taps, also after a lost connection', async () => {
  const { phone, member } = await openForm('13800000002')
  const before = orders(member).length
  await phone.type('订单备注', '放门口')
  phone.offline = true
  await phone.tap('去支付')
  await phone.sees('网络不给力，请稍后再试~')
  phone.offline = false
  await phone.user.dblClick(await phone.find('去支付'))
  await phone.sees('确认支付')
  expect(orders(member)).toHaveLength(before + 1)
  expect(orders(member)[0]).toMatchObject({
    remark: '放门口',
    status: OrderStatus.unpaid,
    address: expect.stringContaining('文三路 1 号'),
  })
  expect(orderData.get()).toBeUndefined()
  await phone.back()
  expect(phone.address()).toBe('/pages/cart/index')
  await phone.sees('订单已提交，可在待付款中支付')
})

it('says that the order is placed, also when its cashier could not be loaded', async () => {
  const { phone } = await openForm('13800000002')
  loses(phone, orderApi.toPay)
  await phone.tap('去支付')
  await phone.sees('点击重试')
  await phone.back()
  await phone.sees('订单已提交，可在待付款中支付')
})

it.each(['an open', 'a reloaded', 'a refused'])(
  'says that the order is placed when the buyer leaves %s card payment',
  async state => {
    const { phone } = await openForm('13800000002')
    await phone.tap('去支付')
    await phone.tap('银行卡支付')
    await phone.tap('确认支付')
    await phone.sees('签约需要进行短信确认')
    if (state === 'a reloaded') await phone.leaveAndReload()
    if (state === 'a refused') {
      await phone.type('验证码', '000000')
      await phone.tap('确认支付')
      await phone.sees('支付失败')
    }
    await phone.back()
    await phone.sees('订单已提交，可在待付款中支付')
  },
)

it('says nothing of an unpaid order when the buyer leaves a paid one, however late', async () => {
  const { phone } = await openForm('13800000003')
  for (const name of ['去支付', '银行卡支付', '确认支付']) await phone.tap(name)
  await phone.sees('签约需要进行短信确认')
  await phone.type('验证码', readSms('13800000003')!)
  await phone.tap('确认支付')
  await phone.sees('支付成功 ¥')
  vi.setSystemTime(Date.now() + 11 * 60_000)
  await phone.back()
  await phone.rests()
  expect(phone.text()).not.toContain('订单已提交')
})

it('returns to the form of a placed order, then pays it, or orders anew with another remark', async () => {
  for (const remarks of [[''], ['', '放门口']]) {
    const { phone } = await openForm('13800000001')
    await phone.rests()
    phone.hold = true
    await phone.tap('去支付')
    phone.hold = false
    await push('pages/cart/index')
    phone.release(0)
    await phone.sees('订单已提交，可在待付款中支付')
    await phone.back()
    await phone.rests()
    if (remarks[1]) await phone.type('订单备注', remarks[1])
    await phone.tap('去支付')
    await phone.sees('确认支付')
    expect(phone.asked(orderApi.submit).map(({ list }) => list[0]!.remark)).toEqual(remarks)
  }
})

it('shows a raised price before it places the order', async () => {
  const { phone, member } = await openForm('13800000004', [line(17, 1701)])
  const before = orders(member).length
  const [sku] = findGoods(17).skus
  sku!.price = '599.00'
  await phone.tap('去支付')
  await phone.sees('商品价格已变动')
  await phone.sees(/合计: *¥ *579 *\.00/)
  expect(orders(member)).toHaveLength(before)
  await phone.tap('去支付')
  await phone.sees('确认支付')
  expect(orders(member)[0]!.total_pay_price).toBe('579.00')
})

it('uses a coupon for one kind of goods only, and once', async () => {
  const mobile = '13800000003'
  takeCoupon(findMember(mobile)!, 2)
  const { phone, member } = await openForm(mobile, [line(1, 101), line(2, 201)])
  const choose = async (row: number, button: string) => {
    await phone.user.click([...document.querySelectorAll('.coupon-choice')][row]!)
    await phone.tap(button)
    await phone.rests()
  }
  const uses = () =>
    phone
      .asked(orderApi.preview)
      .at(-1)!
      .list[0]!.use_coupon_list.map(use => use.goods_id)
  await choose(0, '使用')
  expect(uses()).toEqual([1])
  await phone.sees('新人专享券')
  await choose(1, '使用')
  await phone.sees('不能选择相同的优惠券')
  expect(uses()).toEqual([1])
  await choose(0, '不使用')
  expect(uses()).toEqual([])
  await choose(1, '使用')
  await phone.tap('去支付')
  await phone.sees('确认支付')
  expect(couponWallet(member).coupons.filter(({ is_use }) => is_use)).toHaveLength(1)
})

it('goes on without a coupon that was given away on another phone, and still spends points', async () => {
  const mobile = '13800000004'
  takeCoupon(findMember(mobile)!, 2)
  const { phone, member } = await openForm(mobile)
  await phone.tap('使用积分')
  await phone.tap('请选择优惠券')
  await phone.tap('使用')
  await phone.misses('请选择优惠券')
  await phone.rests()
  for (const coupon of couponWallet(member).coupons) transferCoupon(coupon, findMember('13800000001')!)
  await phone.tap('去支付')
  await phone.sees('优惠券不存在')
  await phone.sees('合计: ¥ 449 .00')
  await phone.tap('去支付')
  await phone.sees('确认支付')
})

it('sends with the order where the purchase comes from', async () => {
  const query = { fundraising_id: 6, content_id: 4, sign: 'course', courseIds: '[3,5]', activityCourseId: 2 }
  const { phone } = await openForm('13800000004', undefined, query)
  await phone.tap('去支付')
  await phone.sees('确认支付')
  expect(phone.asked(orderApi.submit)).toEqual([])
  expect(phone.asked(orderApi.submitDonation)).toMatchObject([
    { fundraising_id: '6', content_id: '4', sign: 'course', course_data: { activity_id: 2, course_list: [3, 5] } },
  ])
})

it('asks for a phone number before it places an order', async () => {
  const { phone, member } = await openForm('13800000005')
  member.mobile = ''
  await phone.tap('使用积分')
  await phone.rests()
  await phone.tap('去支付')
  await phone.sees('授权')
  expect(phone.asked(orderApi.submit)).toEqual([])
})

it('opens an incomplete address, and places no order until it is completed', async () => {
  const { phone, member } = await openForm('13800000006')
  addresses(member)[0]!.detail = ''
  await phone.tap('使用积分')
  await phone.sees('请先完善收货地址')
  await phone.tap('去支付')
  await phone.sees('编辑地址')
  expect(phone.address()).toContain('id=1')
  expect(phone.asked(orderApi.submit)).toEqual([])
})

it('lets the member change a refused address, and forgets it when the form closes', async () => {
  const { phone, member } = await openForm('13800000008')
  const [good] = addresses(member)
  addresses(member).push({ ...address, id: 2, name: '林小满', detail: '', is_default: 0 })
  await phone.tap('周一航')
  await phone.tap('林小满')
  await phone.sees('请先完善收货地址')
  // The form opens the incomplete address after 2 s, but not while another page is in front.
  await push('pages/user/address/list', { name: 'cart' })
  await new Promise(done => setTimeout(done, 2000))
  await phone.tap('周一航')
  await phone.sees('合计: ¥')
  await phone.tap('周一航')
  await phone.tap('林小满')
  await phone.sees('重新计算')
  await phone.back()
  await push('pages/order/submit')
  await phone.sees('请先选择要购买的商品')
  await phone.rests()
  orderData.set([line(1, 101)])
  await push('pages/order/submit')
  await phone.sees('合计: ¥')
  await phone.back()

  // The mall refuses the default address in the first preview.
  addresses(member).splice(0, 2, { ...good!, detail: '' }, { ...address, id: 2, name: '林小满', is_default: 0 })
  orderData.set([line(1, 101)])
  await push('pages/order/submit')
  await phone.sees('编辑地址')
  await phone.back()
  await phone.sees('请先完善收货地址')
  await phone.tap('更换收货地址')
  await phone.tap('林小满')
  await phone.sees('合计: ¥')
})

it('uses the default address when the chosen one was deleted', async () => {
  formAddressId.remove()
  const { phone } = await openForm('13800000007')
  formAddressId.set(99)
  await push('pages/user/privacyPolicy/privacyPolicy')
  await phone.rests()
  await phone.back()
  await phone.rests()
  await phone.sees('文三路 1 号')
  expect(formAddressId.get()).toBeUndefined()
  expect(phone.asked(orderApi.preview).at(-1)!.user_address_id).toBe(0)
})

it('sends the next order to a new default address, not to one that was chosen in a form left before', async () => {
  const { phone, member } = await openForm('13800000008')
  const others = ['父亲', '新家'].map((name, index) => ({ ...address, id: index + 2, name, is_default: 0 }))
  addresses(member).push(...others)
  await phone.tap('周一航')
  await phone.tap('父亲')
  await phone.sees('合计: ¥')
  await phone.back()
  await push('pages/user/address/edit', { id: 3 })
  await phone.tap('设为默认地址')
  await phone.tap('保存收货地址')
  await phone.sees('添加成功')
  orderData.set([line(1, 101)])
  await push('pages/order/submit')
  await phone.sees(/新家.*合计: ¥/)
})

it('sends nothing to a chosen address before it is shown', async () => {
  const member = findMember('13800000001')!
  addresses(member).splice(0, 2, { ...address }, { ...address, id: 2, detail: '朋友家 9 号', is_default: 0 })
  const phone = await open('pages/cart/index')
  await phone.rests()
  formAddressId.set(2)
  orderData.set([line(1, 101)])
  const earlier = phone.calls.length
  phone.hold = true
  await push('pages/order/submit')
  const heldAt = ({ path }: { path: string }) => phone.calls.slice(earlier).findIndex(call => call.path === path)
  await until(() => expect(Math.min(heldAt(orderApi.preview), heldAt(userApi.address))).toBeGreaterThan(-1))
  phone.release(heldAt(orderApi.preview))
  await phone.sees('合计: ¥ 459 .00')
  expect(await phone.find('去支付')).toHaveProperty('disabled', true)
  phone.release(heldAt(userApi.address))
  await phone.sees('朋友家 9 号')
  expect(await phone.find('去支付')).toHaveProperty('disabled', false)
})

it('goes back when there is nothing to order', async () => {
  const phone = await open('pages/order/submit')
  await phone.sees('请先选择要购买的商品')
  await phone.rests()
  expect(phone.address()).toBe('/pages/index/index')
  expect(phone.asked(orderApi.preview)).toEqual([])
})

it("offers a department's coupon for its products only", async () => {
  takeCoupon(findMember('13800000006')!, 5)
  const { phone } = await openForm('13800000006', [line(30, 3001), line(43, 4301)])
  const names = async (row: number) => {
    await phone.user.click([...document.querySelectorAll('.coupon-choice')][row]!)
    await phone.sees('新人专享券')
    const shown = phone.text().includes('家居满减券')
    await phone.tap('关闭')
    return shown
  }
  expect([await names(0), await names(1)]).toEqual([false, true])
})

it('spends points although the first seller takes none', async () => {
  answer(orderApi.preview, (ask, { member }) => {
    const shown = preview(member, ask)
    shown.list.reverse()[0]!.score.use = false
    return shown
  })
  const { phone } = await openForm('13800000006', [line(1, 101), line(15, 1501)])
  await phone.tap('使用积分')
  await phone.rests()
  await phone.tap('去支付')
  await phone.sees('确认支付')
  expect(phone.asked(orderApi.submit)).toMatchObject([{ use_score: 1 }])
})

it('sends an order to the chosen address although the busy mall refuses to look it up', async () => {
  const { phone, member } = await openForm('13800000003')
  addresses(member).push({ ...address, id: 2, name: '父亲', is_default: 0 })
  answer(userApi.address, () => refuse('系统繁忙'))
  await phone.tap('周一航')
  await phone.tap('父亲')
  await phone.rests()
  await phone.tap('去支付')
  await phone.sees('确认支付')
  expect(phone.asked(orderApi.submit)).toMatchObject([{ user_address_id: 2 }])
})

it('orders nothing to the default address in place of a chosen one that the mall refuses to look up', async () => {
  const { phone, member } = await openForm('13800000003')
  addresses(member).splice(1, 1, { ...address, id: 2, name: '父亲', is_default: 0 })
  answer(userApi.address, () => refuse('系统繁忙'))
  formAddressId.set(2)
  await phone.leaveAndReload()
  await phone.sees('系统繁忙')
  await phone.rests()
  await phone.tap('去支付')
  await phone.sees('请添加收货地址!')
  expect(phone.asked(orderApi.submit)).toEqual([])
})
