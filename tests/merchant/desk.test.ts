import { expect, it, vi } from 'vitest'
import { answer, refuse } from '../../mall/answer'
import { findGoods } from '../../mall/goods'
import { holding } from '../../mall/ledger'
import { findMember } from '../../mall/members'
import { papers } from '../../mall/merchant/business'
import { merchants, openDesk } from '../../mall/merchants'
import { ship } from '../../mall/orders'
import { requestRefund, claims, takeStep } from '../../mall/shopping/refunds'
import { readRefund, wishOf } from '../../src/areas/merchant/business/use-refund-requests'
import { deskApi, DeskRefundStatus, merchantApi } from '../../src/server/merchant'
import { orderApi, OrderStatus } from '../../src/server/order'
import { storeApi } from '../../src/server/store'
import { ensureProfile } from '../../src/session/profile'
import { session } from '../../src/session/session'
import { push } from '../../src/shell/stack'
import { orderId, orderOf } from '../orders'
import { loses, open, stopClock, until } from '../phone'

const shop = merchants[0]!
const OFFICE = 'mch/merchant/business'
const wish = { returns: false, isReceived: false, reason: '不想要了', remark: '', pic_list: [] }

/** Another tab logs in to another merchant's desk. */
function changeDeskElsewhere() {
  session.adminToken.set(openDesk(merchants[1]!))
  session.mchId.set(merchants[1]!.id)
}

it("logs in to the merchant's desk, and out again when the member logs out", async () => {
  const phone = await open(`${OFFICE}/index`)
  await phone.sees('商家登录')
  expect(phone.asked(deskApi.figures)).toEqual([])
  await phone.type('请输入您的账号', '13800000001')
  await phone.type('请输入您的密码', 'wrong')
  await phone.tap('登录')
  await phone.sees('账号或密码错误')
  await phone.type('请输入您的密码', '123456')
  await phone.tap('登录')
  await phone.sees('今日付款金额 (元)')
  expect(phone.asked(deskApi.figures)).toEqual([{ mch_id: shop.id }])

  await ensureProfile()
  await push('pages/public/login')
  await phone.tap('密码登录')
  await phone.type('请输入您的手机号', '13800000002')
  await phone.type('请输入账号密码', '123456')
  await phone.tap('阅读并同意')
  await phone.tap('登录')
  await until(() => expect([session.adminToken.get(), session.mchId.get()]).toEqual([undefined, undefined]))
})

it.each([
  ['a question', 'balance', undefined],
  ['a change', 'goodAdmin', '下架'],
  ['a deal', `sendGood?id=${orderId('13800000001', 3)}`, '确认提交'],
])('asks for a new login when %s meets an expired one', async (_, page, tap) => {
  const phone = await open(`${OFFICE}/${page}`, { desk: shop })
  await phone.rests()
  // The token has expired.
  session.adminToken.set('gone')
  if (!tap) await push(`${OFFICE}/balanceRecord`)
  else {
    if (page.startsWith('send')) await phone.tap('无需物流')
    await phone.tap(tap)
  }
  await phone.sees('登录过期,请重新登录')
  await phone.sees('还没有商家账户？')
  expect([session.adminToken.get(), session.mchId.get()]).toEqual([undefined, undefined])
})

it.each([
  ['', () => {}],
  [', also when another tab was first', changeDeskElsewhere],
])('shows nothing of the former merchant after another one logs in%s', async (_, logInElsewhere) => {
  const phone = await open(`${OFFICE}/storeAdmin`, { desk: shop })
  await phone.tap('修改')
  await phone.type('请输入新密码', 'secret2')
  await phone.type('请再次输入新密码', 'secret2')
  session.adminToken.set('gone')
  await phone.tap('确认提交')
  await phone.type('请输入您的账号', '13800000002')
  logInElsewhere()
  await phone.type('请输入您的密码', '123456')
  await phone.tap('登录')
  await phone.sees('今日付款金额 (元)')
  await phone.back()
  await phone.misses('店铺名称')
})

it("doesn't fill a merchant's form with what another one has typed before a reload", async () => {
  const phone = await open(`${OFFICE}/storeAdmin`, { desk: shop })
  await phone.type('请输入店铺名称', '朵拉米新馆')
  session.adminToken.set('gone')
  await phone.tap('确认提交')
  await phone.sees('登录过期,请重新登录')
  await phone.reload()
  await phone.type('请输入您的账号', '13800000002')
  await phone.type('请输入您的密码', '123456')
  await phone.tap('登录')
  await phone.tap('店铺管理')
  await phone.find('营业状态')
  expect(document.querySelector<HTMLInputElement>('[placeholder="请输入店铺名称"]')!.value).toBe(merchants[1]!.name)
})

it('ships an order, accepts its return and refunds it once', async () => {
  const buyer = findMember('13800000004')!
  const { id, detail } = orderOf(buyer.mobile, 3)
  const { id: line, goods_info } = detail![0]!
  const price = goods_info.total_original_price
  let phone = await open(`${OFFICE}/orderDetail?id=${id}`, { desk: shop })
  await phone.tap('发货')
  await phone.tap('确认提交')
  await phone.sees('请选择快递公司')
  await phone.tap('快递公司')
  await phone.tap('云雀快运')
  // The phone has reloaded the page while the merchant copied the number from another app.
  await phone.reload()
  await phone.type('快递单号', 'YQ20261223')
  await phone.tap('确认提交')
  await phone.sees('发货成功')
  await phone.sees(/已发货.*云雀快运 .*YQ20261223/s)

  phone = await open(`pages/order/refund/type?id=${line}`, { as: buyer.mobile })
  const wish = { order_detail_id: line, type: '1', is_receipt: 1, reason: '质量问题', refund_price: price }
  const headers = { 'x-access-token': session.token.get() }
  const ask = (path: string, body: object) =>
    fetch(`/mall/${path}`, { method: 'POST', headers: headers as never, body: JSON.stringify(body) })
  await ask(orderApi.requestRefund.path, { ...wish, refund_type: 0, remark: '', pic_list: [] })
  const [claim] = claims(shop)

  phone = await open(`${OFFICE}/refundDetail?id=${claim!.id}`, { desk: shop })
  await phone.tap('同意')
  await phone.tap(/退货组/)
  await phone.sees('售后详情')
  expect(phone.asked(deskApi.decide)).toEqual([])
  await phone.tap('同意')
  await phone.sees('待买家发货')
  await ask(orderApi.sendBack.path, { id: claim!.id, express: '云雀快运', express_no: 'YQ20261224' })

  const before = [buyer, shop].map(who => holding(who, 'balance'))
  phone = await open(`${OFFICE}/refundDetail?id=${claim!.id}`, { desk: shop })
  // On a busy machine the second half of a double tap would come too late to be one.
  const clock = vi.spyOn(performance, 'now').mockReturnValue(performance.now())
  await phone.tapThere('确认收货')
  await phone.tapThere('确认打款')
  await phone.rests()
  expect(phone.asked(deskApi.decide)).toHaveLength(1)
  expect(claim!.done.paid).toBeUndefined()

  clock.mockRestore()
  phone.hold = true
  await phone.tap('确认打款')
  phone.release(0)
  await until(() => expect(phone.asked(deskApi.decide)).toHaveLength(2))
  phone.deaf = true
  phone.release(1)
  phone.hold = false
  await phone.sees('没有收到结果，可能已经成功')
  phone.deaf = false
  await phone.tap('去查看')
  await phone.sees('已完成')
  expect(phone.text()).not.toContain('确认打款')
  expect([buyer, shop].map(who => holding(who, 'balance'))).toEqual([
    before[0]! + Number(price),
    before[1]! - Number(price),
  ])
  await (await open(`${OFFICE}/orderDetail?id=${claim!.order.id}`, { desk: shop })).sees('已退款')
})

it('refuses no other request when the list moves up under the finger', async () => {
  for (const nth of [3, 4]) requestRefund(findMember('13800000002')!, orderOf('13800000002', nth).detail![0]!.id, wish)
  const phone = await open(`${OFFICE}/orderList`, { desk: shop })
  await phone.tap('售后列表')
  await phone.tap('待审核')
  await phone.rests()
  const first = await phone.find('拒绝')
  // Each button lies below the one before.
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockImplementation(function (this: Element) {
    return new DOMRect(0, [...document.querySelectorAll('button')].indexOf(this as HTMLButtonElement))
  })
  // On a busy machine the tap would come late enough to be meant.
  const clock = vi.spyOn(performance, 'now').mockReturnValue(performance.now())
  await phone.tap('拒绝')
  await until(() => expect(first.isConnected).toBe(false))
  await phone.tapThere('拒绝')
  await phone.rests()
  expect(phone.asked(deskApi.decide)).toHaveLength(1)
  clock.mockRestore()
  await phone.tap('拒绝')
  await until(() => expect(phone.asked(deskApi.decide)).toHaveLength(2))
})

it('refunds goods that came back without a parcel, in two steps', async () => {
  const buyer = findMember('13800000003')!
  const bought = orderOf(buyer.mobile, 3)
  requestRefund(buyer, bought.detail![0]!.id, { ...wish, returns: true, isReceived: true })
  const [claim] = claims(shop)
  takeStep(claim!, 'agreed')
  const phone = await open(`${OFFICE}/refundDetail?id=${claim!.id}`, { desk: shop })
  await phone.tap('确认收货')
  await phone.sees('确定已经当面收到退回的商品吗')
  expect(claim!.done.received).toBeUndefined()
  await phone.tap('确定')
  await phone.sees('待卖家处理')
  expect(claim!.done.paid).toBeUndefined()
  await phone.tap('确认打款')
  await phone.sees('已完成')
})

it('shows the recipient, and offers no shipping while a refund is open', async () => {
  const buyer = findMember('13800000005')!
  const bought = orderOf(buyer.mobile, 3)
  const { id } = Object.assign(bought, { name: '王奶奶', mobile: '13911112222' })
  let phone = await open(`${OFFICE}/orderDetail?id=${id}`, { desk: shop })
  await phone.sees(/王奶奶 +13911112222/)
  await phone.find('发货')

  requestRefund(buyer, bought.detail![0]!.id, wish)
  phone = await open(`${OFFICE}/orderDetail?id=${id}`, { desk: shop })
  await phone.sees('售后待处理')
  expect([...phone.top.querySelectorAll('button')].map(({ textContent }) => textContent!.trim())).not.toContain('发货')
})

it('opens the order when another clerk has shipped it already', async () => {
  const bought = orderOf('13800000006', 3)
  const phone = await open(`${OFFICE}/sendGood?id=${bought.id}`, { desk: shop })
  await phone.tap('无需物流')
  ship(bought)
  await phone.tap('确认提交')
  await phone.sees(/订单详情.*已发货/)
})

it('shows an unpaid order as unpaid', async () => {
  const phone = await open(`${OFFICE}/orderDetail?id=${orderId('13800000001', 2)}`, { desk: shop })
  await phone.sees('待支付：')
  expect(phone.text()).not.toMatch(/实际支付|支付时间/)
})

it('confirms only the step that was tapped when another clerk was faster', async () => {
  const claim = claims(shop).find(one => !one.returns && !one.done.agreed)!
  const phone = await open(`${OFFICE}/orderList`, { desk: shop })
  await phone.tap('售后列表')
  await phone.tap('同意')
  await phone.tap('确定')
  await phone.tap(/退货组/)
  await phone.sees('售后列表')
  // Another clerk was faster: the next step would be the payment.
  takeStep(claim, 'agreed')
  await phone.tap('同意')
  await phone.sees('售后状态已更新')
  expect(phone.asked(deskApi.decide)).toEqual([])
  await phone.sees('确认打款')
})

it('saves changed prices and stocks only', async () => {
  const [first, second] = findGoods(17).skus
  const phone = await open(`${OFFICE}/addStock?id=17`, { desk: shop })
  await phone.type('焦糖 价格(元)', '15')
  await phone.type('焦糖 价格(元)', '559.00')
  await phone.tap('确认提交')
  await phone.sees('您没有修改任何内容哦~')
  await phone.type('酒红 库存', '5')
  for (const wrong of ['-1', '12元']) {
    await phone.type('酒红 价格(元)', wrong)
    await phone.tap('确认提交')
    await phone.sees('请输入正确的价格')
  }
  expect(phone.asked(deskApi.saveVariants)).toEqual([])
  await phone.type('酒红 价格(元)', '¥1,499')
  await phone.tap('确认提交')
  await phone.sees('更新成功')
  expect(JSON.parse(phone.asked(deskApi.saveVariants).at(-1)!.attr_data)).toEqual([
    { id: second!.id, stock: '5', price: '1499' },
  ])
  expect([first!.price, second!.price, second!.stock]).toEqual(['559.00', '1499.00', 5])

  // One piece is sold while a price is edited.
  await phone.type('焦糖 价格(元)', '549')
  const left = --first!.stock
  await phone.tap('确认提交')
  await phone.rests()
  expect([first!.price, first!.stock]).toEqual(['549.00', left])
})

it('puts goods on sale, then shows them in the shop after the review', async () => {
  const phone = await open(`${OFFICE}/goodAdmin`, { desk: shop })
  await phone.tap('下架中')
  await phone.sees('316不锈钢保温杯礼盒')
  await phone.tap('上架')
  await phone.sees('审核中')
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 10_000)
  const shopper = await open('mch/merchant/index?id=1', { as: false })
  await shopper.sees('316不锈钢保温杯礼盒')
})

it('takes goods off sale, and leaves them there when another clerk was faster', async () => {
  const phone = await open(`${OFFICE}/goodAdmin`, { desk: shop })
  await phone.rests()
  await phone.tap('下架')
  await phone.misses('尖头细跟单鞋')
  const next = findGoods(16)
  next.isOffShelf = true
  await phone.tap('下架')
  await phone.sees('商品状态已更新')
  expect(phone.asked(deskApi.toggleSale)).toHaveLength(1)
  next.isOffShelf = false
  await phone.tap('下架中')
  await phone.sees('尖头细跟单鞋')
  const shopper = await open('pages/goods/detail?proId=15')
  await shopper.sees('商品已下架')
})

it("saves the shop's settings, with changes by other clerks and after a lost answer", async () => {
  const phone = await open(`${OFFICE}/storeAdmin`, { desk: shop, manner: 'texts' })
  loses(phone, deskApi.saveShop)
  for (const isOpen of [false, true, false]) {
    await phone.tap('营业状态')
    await phone.tap('确认提交')
    await phone.rests()
    expect(shop.isOpen).toBe(isOpen)
  }
  await phone.tap('营业状态')
  await phone.type('请输入店铺名称', '朵拉米新馆')
  // Another clerk changes the address.
  papers(shop).address = '学院路 8 号'
  await phone.tap('确认提交')
  await until(() => expect(phone.asked(deskApi.saveShop)).toHaveLength(4))
  const kept = { status: 1, service_mobile: '0571-88001001', address: '学院路 8 号' }
  expect(phone.asked(deskApi.saveShop)[3]).toMatchObject({ ...kept, mch_id: shop.id })
  expect([shop.name, shop.isOpen]).toEqual(['朵拉米新馆', true])
  expect(phone.text()).not.toContain('********')
})

it("asks for the member's login when a picture needs one, and keeps the form", async () => {
  const phone = await open(`${OFFICE}/storeAdmin`, { desk: shop, as: false })
  await phone.type('请输入店铺名称', '朵拉米新馆')
  await phone.tap('删除图片1')
  const upload = async () => {
    await phone.tap('添加图片')
    const field = document.querySelector<HTMLInputElement>('input[type=file]')!
    await phone.user.upload(field, new File(['picture'], 'picture.png', { type: 'image/png' }))
  }
  await upload()
  await phone.tap('再逛会')
  await phone.tap('删除图片1')
  await upload()
  await phone.tap('去登录')
  await phone.tap('密码登录')
  await phone.type('请输入您的手机号', '13800000001')
  await phone.type('请输入账号密码', '123456')
  await phone.tap('阅读并同意')
  await phone.tap('登录')
  await phone.sees('店铺管理')
  await phone.tap('删除图片1')
  await upload()
  await phone.rests()
  await phone.tap('确认提交')
  await phone.sees('更新店铺信息成功')
  expect(phone.asked(deskApi.saveShop)).toMatchObject([{ name: '朵拉米新馆', logo: expect.stringContaining('upload') }])
})

it('applies for a shop, then logs in to it', async () => {
  const phone = await open(`${OFFICE}/apply`, { as: '13800000006' })
  for (const [field, text] of [
    ['请输入联系人名称', '何景行'],
    ['请输入联系人电话', '13800000006'],
    ['请输入微信号', 'he'],
    ['请输入您的用户名', 'hejing'],
    ['请输入您的密码', 'secret1'],
    ['请输入店铺名称', '景行书局'],
  ] as const)
    await phone.type(field, text)
  await phone.tap('确认提交')
  await phone.sees('请选择省市区')
  await phone.tap('所在地区')
  await phone.tap('确定')
  await phone.type('请输入详细地址', '1 号')
  await phone.type('请输入服务电话号码', '010')
  await phone.tap('确认提交')
  await phone.sees('请上传营业执照')
  await phone.tap('添加图片')
  const field = document.querySelector<HTMLInputElement>('input[type=file]')!
  await phone.user.upload(field, new File(['picture'], 'picture.png', { type: 'image/png' }))
  await phone.rests()
  await phone.tap('确认提交')
  await phone.sees('请先同意协议')
  await phone.tap('我已阅读并同意')
  loses(phone, merchantApi.apply)
  stopClock()
  await phone.tap('确认提交')
  await phone.sees('审核中')

  await phone.tap('查看提交内容')
  await phone.type('请输入店铺名称', '景行书店')
  await phone.type('请输入您的密码', 'secret1')
  await phone.tap('我已阅读并同意')
  // The first application doesn't prove that the correction has arrived.
  loses(phone, merchantApi.apply)
  await phone.tap('确认提交')
  await phone.sees('网络不给力')
  await phone.tap('确认提交')
  await phone.sees('提交成功')
  await phone.reload()
  await phone.find('查看提交内容')

  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 10_000)
  const later = await open(`${OFFICE}/apply`, { as: '13800000006' })
  await later.sees('审核通过')
  expect(later.text()).not.toContain('secret1')
  expect(merchants.filter(({ clerks }) => clerks[0] === 6).map(({ name }) => name)).toEqual(['景行书店'])
  await push(`${OFFICE}/login`)
  await later.type('请输入您的账号', 'hejing')
  await later.type('请输入您的密码', 'secret1')
  await later.tap('登录')
  await later.sees('今日付款金额 (元)')
})

it('withdraws earnings with the payment password', async () => {
  const before = holding(shop, 'balance')
  const phone = await open(`${OFFICE}/cash`, { desk: shop })
  await phone.type(/最高可提现/, '100')
  await phone.type('点我输入支付宝用户名', '林小满')
  await phone.type('点我输入支付宝账号', 'lin')
  await phone.tap('确认提现')
  await phone.typePassword()
  await phone.sees('提交成功')
  expect(holding(shop, 'balance')).toBe(before - 100)
  await push(`${OFFICE}/cashRecord`)
  await phone.sees(/支付宝提现.*-100\.00.*待处理/s)

  await push(`${OFFICE}/cash`)
  await phone.type(/最高可提现/, '100')
  await phone.tap('提现到银行卡')
  await phone.type('点我输入银行卡开户名', '林小满')
  await phone.type('点我输入开户行名称', '城东支行')
  await phone.type('点我输入银行卡卡号', '6222 0212 3456 7890 123')
  await phone.tap('确认提现')
  await phone.typePassword()
  await phone.sees('提交成功')
  expect(phone.asked(deskApi.withdraw).at(-1)).toMatchObject({ bank_account: '6222021234567890123' })
})

it('withdraws nothing after another tab has logged in to another merchant', async () => {
  const phone = await open(`${OFFICE}/cash`, { desk: shop })
  await phone.type(/最高可提现/, '100')
  await phone.type('点我输入支付宝用户名', '林小满')
  await phone.type('点我输入支付宝账号', 'lin')
  changeDeskElsewhere()
  await phone.tap('确认提现')
  await phone.typePassword()
  await phone.sees('您在其他窗口登录了另一个商家，已为您切换')
  expect(phone.asked(deskApi.withdraw)).toEqual([])
})

it('notices after a reload that another tab has logged in to another merchant', async () => {
  const phone = await open(`${OFFICE}/cash`, { desk: shop })
  await phone.rests()
  changeDeskElsewhere()
  await phone.reload()
  await phone.sees('您在其他窗口登录了另一个商家，已为您切换')
})

it('completes an exchange without a refund', async () => {
  const exchange = { id: 1, order_no: 'T1', type: 2, is_send: 1, is_confirm: 1, is_refund: 0, refund_price: '0.00' }
  let status = 3
  answer<never, unknown>(deskApi.refund, () => ({ detail: { ...exchange, status, detail: [], address_id: 1 } }))
  answer<never, unknown>(deskApi.decide, () => void (status = 4))
  const phone = await open(`${OFFICE}/refundDetail?id=1`, { desk: shop })
  await phone.sees('待卖家处理')
  await phone.tap('确认处理')
  await phone.sees('已完成')
})

it('calls a yes that refunds the money a payment, whatever the flags say', () => {
  const flags = { is_send: 1, is_confirm: 0, is_refund: 0 }
  expect(readRefund({ status: DeskRefundStatus.awaitingMerchant, type: 1, ...flags }).steps).toEqual(['pay'])
})

it('pays a refund only once the goods that the buyer has sent back are there', () => {
  const refund = { status: DeskRefundStatus.awaitingReturn, type: 0, is_receipt: 1, is_confirm: 0, is_refund: 0 }
  expect(readRefund({ ...refund, is_send: 1 }).steps).toEqual(['receive'])
  expect(readRefund({ ...refund, is_send: 1, is_confirm: 1 }).steps).toEqual(['pay'])
  expect(readRefund({ ...refund, is_send: 0 }).steps).toEqual(['pay'])
})

it("doesn't say that the buyer has the goods unless the buyer has said so", () => {
  expect(wishOf({ type: 0, is_receipt: -1 })).toBe('仅退款')
})

it('opens the region of a return address in the picker, and keeps a landline number whole', async () => {
  const landline = '0571-88001001'
  const address = { province: '浙江省', city: '杭州市', district: '余杭区' }
  answer<never, unknown>(deskApi.returnAddress, () => ({ id: 1, name: '退货组', mobile: landline, address }))
  answer<never, unknown>(deskApi.saveReturnAddress, () => null)
  const phone = await open(`${OFFICE}/editAddress?id=1`, { desk: shop })
  await phone.tap('所在城市')
  await phone.tap('确定')
  await phone.tap('保存退货地址')
  await phone.sees('保存成功')
  expect(phone.asked(deskApi.saveReturnAddress)[0]).toMatchObject({ address: '浙江省,杭州市,余杭区', mobile: landline })
})

it('confirms and refunds a return when only the list has its flags', async () => {
  const line = { unit_price: '8.00', total_price: '8.00', goods_info: { name: '杯子', pic_url: '', num: 1 } }
  const claim = { id: 1, order_no: 'T1', type: 1, refund_price: '8.00', address_id: 1, detail: [line] }
  const flags = { is_send: 1, is_confirm: 0, is_refund: 0 }
  let status = 2
  answer<never, unknown>(deskApi.orders, ({ order_type }: { order_type: string }) => ({
    list:
      order_type === 'order'
        ? [{ id: 2, order_no: 'D2', status: OrderStatus.unsent, detail: [line, line] }]
        : [{ ...claim, ...flags, status: DeskRefundStatus.awaitingReturn }],
  }))
  answer<never, unknown>(deskApi.refund, () => ({ detail: { ...claim, status, express_no: 'YQ1' } }))
  answer<never, unknown>(deskApi.receiveReturn, () => void (flags.is_confirm = 1))
  answer<never, unknown>(deskApi.decide, () => void (status = 4))
  let phone = await open(`${OFFICE}/orderList`, { desk: shop })
  await phone.sees(/实际支付： ¥ 16/)
  await phone.tap('售后列表')
  await phone.tap('确认收货')
  await phone.sees('待卖家退款')
  status = 3
  phone = await open(`${OFFICE}/refundDetail?id=1`, { desk: shop })
  await phone.tap('确认打款')
  await phone.sees('已完成')
})

it('asks before leaving a form with input', async () => {
  const phone = await open(`${OFFICE}/apply`, { as: '13800000005' })
  await phone.type('请输入联系人名称', '唐糖')
  await phone.type('请输入联系人电话', '13800000005')
  await phone.type('请输入店铺名称', '糖水铺')
  await phone.tap('回到首页')
  await phone.sees('填写的内容不会保留')
  await phone.tap('取消')
  expect(phone.address()).toContain('apply')
  await phone.tap('回到首页')
  await phone.tap('确定')
  await until(() => expect(phone.address()).not.toContain('apply'))
})

it('shows the application form when the mall answers with null', async () => {
  answer<never, unknown>(merchantApi.status, () => null)
  const phone = await open(`${OFFICE}/apply`, { as: '13800000007' })
  await phone.sees('基本信息')
  await push(`${OFFICE}/submitState`)
  await phone.sees('您还没有提交过入驻申请')
})

it.each([
  [`${OFFICE}/index`, deskApi.figures, '订单管理'],
  [`${OFFICE}/balance`, deskApi.assets, '提现记录'],
  [`${OFFICE}/apply`, merchantApi.status, '基本信息'],
  [`${OFFICE}/storeAdmin`, merchantApi.categories, '营业状态'],
  ['mch/merchant/index?id=1', merchantApi.detail, '热销推荐'],
  ['mch/o2o/shop/index?id=2', storeApi.detail, '全部商品'],
])('%s shows the rest and the reason when one request is refused', async (address, entry, part) => {
  answer<never, unknown>(entry, () => refuse('系统繁忙'))
  const phone = await open(address, { desk: shop })
  await phone.sees('系统繁忙')
  await phone.find(part)
})
