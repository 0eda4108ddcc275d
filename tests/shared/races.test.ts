import { expect, it, vi } from 'vitest'
import { answer } from '../../mall/answer'
import { holding } from '../../mall/ledger'
import { findMember } from '../../mall/members'
import { orders } from '../../mall/orders'
import { carts } from '../../mall/shopping/cart'
import { readSms } from '../../mall/sms'
import { fetchRow } from '../../src/page-table'
import { bankCardApi } from '../../src/server/bank-card'
import { cartApi } from '../../src/server/cart'
import { chainApi } from '../../src/server/chain'
import { couponApi } from '../../src/server/coupon'
import { creatorApi } from '../../src/server/creator'
import type { Endpoint } from '../../src/server/endpoint'
import { goodsApi } from '../../src/server/goods'
import { anchorApi } from '../../src/server/live'
import { orderApi, OrderStatus } from '../../src/server/order'
import { pickupPointApi } from '../../src/server/pickup-point'
import { quickPayApi } from '../../src/server/quick-pay'
import { userApi } from '../../src/server/user'
import { dealUnderWay } from '../../src/session/lost-deal'
import { askMall, request, Unanswered } from '../../src/session/request'
import { session } from '../../src/session/session'
import { orderData } from '../../src/shared/orders/order-data'
import { useSendOnce } from '../../src/shared/requests/use-send-once'
import { noteChange } from '../../src/shell/changes'
import { back, fetchRowsWith, pageTable, push, runOnShow } from '../../src/shell/stack'
import { orderOf } from '../orders'
import { loses, open, type Phone, until } from '../phone'

const line = (id: number, sku: number) => [{ id, goods_attr_id: sku, num: 1, cart_id: 0 }]

function release(phone: Phone) {
  phone.hold = false
  phone.calls.forEach(call => call.answer())
}

it('opens another order form while an order is being placed, and the late answer does not change it', async () => {
  const member = findMember('13800000001')!
  const phone = await open('pages/cart/index')
  const before = orders(member).length
  orderData.set(line(1, 101))
  await push('pages/order/submit')
  await phone.sees('去支付')
  phone.hold = true
  await phone.tap('去支付')
  back()
  orderData.set(line(2, 201))
  await push('pages/order/submit')
  release(phone)
  await phone.sees('订单已提交，可在待付款中支付')
  await phone.rests()
  expect(phone.address()).toBe('/pages/order/submit')
  expect(orderData.get()).toEqual(line(2, 201))
  expect(orders(member)).toHaveLength(before + 1)
})

it('leaves the cashier right after the password, and nothing is paid', async () => {
  const member = findMember('13800000003')!
  const bought = orderOf(member.mobile, 2)
  bought.total_pay_price = '50.00'
  const phone = await open(`pages/order/pay?orderId=${bought.id}&is_index=1`, { as: member.mobile })
  await phone.tap('确认支付')
  phone.hold = true
  await phone.typePassword()
  await push('pages/index/index')
  release(phone)
  await phone.rests()
  expect(bought.status).toBe(OrderStatus.unpaid)
})

it('gets no answer to an order, then sees the orders before it can be sent again', async () => {
  const member = findMember('13800000001')!
  const before = orders(member).length
  const phone = await open('pages/cart/index')
  orderData.set(line(1, 101))
  await push('pages/order/submit')
  await phone.find('去支付')
  phone.deaf = true
  await phone.tap('去支付')
  await phone.sees('没有收到结果')
  phone.deaf = false
  await phone.tap('去查看')
  await phone.sees('待付款')
  expect(phone.address()).toMatch(/^\/pages\/order\/list/)
  expect(orders(member)).toHaveLength(before + 1)
})

it.each([
  [504, '{"message":"Endpoint request timed out"}'],
  [502, '{"code":1,"msg":"Bad gateway"}'],
  [200, '{"message":"ok"}'],
  [200, '{"code":"","data":{}}'],
  [200, '{"code":null,"data":{}}'],
  [200, 'null'],
])('treats status %i with %s as no answer to an order', async (status, body) => {
  const phone = await open('pages/cart/index')
  orderData.set(line(1, 101))
  await push('pages/order/submit')
  await phone.find('去支付')
  vi.stubGlobal('fetch', async () => new Response(body, { status }))
  await phone.tap('去支付')
  await phone.sees('没有收到结果，可能已经成功')
})

it('keeps the order form when the web server turns the order away in a rush', async () => {
  const phone = await open('pages/cart/index')
  orderData.set(line(1, 101))
  await push('pages/order/submit')
  await phone.find('去支付')
  const mall = fetch
  vi.stubGlobal('fetch', async () => new Response('<h1>Too Many Requests</h1>', { status: 429 }))
  await phone.tap('去支付')
  await phone.sees('当前访问人数较多，请稍后再试')
  vi.stubGlobal('fetch', mall)
  await phone.tap('去支付')
  await phone.sees('支付金额')
})

it('reloads while an order is being placed, then sees the orders in place of the form', async () => {
  const phone = await open('pages/cart/index')
  orderData.set(line(1, 101))
  await push('pages/order/submit')
  await phone.find('去支付')
  phone.hold = true
  await phone.tap('去支付')
  await until(() => expect(phone.asked(orderApi.submit)).toHaveLength(1))
  phone.hold = false
  await phone.reload()
  expect(phone.address()).toBe('/pages/order/list?status=0')
  await phone.sees('没有收到结果')
  await phone.tap('去查看')
  await phone.back()
  expect(phone.address()).toBe('/pages/cart/index')
})

it('reloads while an order is being placed, and never returns to the form, though the orders cannot be loaded', async () => {
  const phone = await open('pages/cart/index')
  orderData.set(line(1, 101))
  await push('pages/order/submit')
  await phone.find('去支付')
  phone.hold = true
  await phone.tap('去支付')
  await until(() => expect(phone.asked(orderApi.submit)).toHaveLength(1))
  phone.hold = false
  const { 'pages/order/list': list } = pageTable
  delete pageTable['pages/order/list']
  fetchRowsWith(() => Promise.reject(new TypeError('offline')))
  await phone.reload()
  fetchRowsWith(fetchRow)
  pageTable['pages/order/list'] = list
  expect(phone.address()).toBe('/pages/cart/index')
  phone.release(0)
  await phone.tap('去查看')
  await phone.sees('我的订单')
  await phone.rests()
})

it('taps 确认收货 twice quickly, and only one order is confirmed', async () => {
  const mine = orders(findMember('13800000007')!).slice(0, 2)
  for (const one of mine) one.status = OrderStatus.sent
  const phone = await open('pages/order/list?status=2', { as: '13800000007' })
  // Fixed, since on a busy machine the second tap would come too late.
  const first = performance.now()
  const clock = vi.spyOn(performance, 'now').mockReturnValue(first)
  await phone.tapThere('确认收货')
  await until(() => expect(mine.filter(({ status }) => status === OrderStatus.sent)).toHaveLength(1))
  await phone.rests()
  await phone.tapThere('确认收货')
  await phone.rests()
  expect(phone.asked(orderApi.confirm)).toHaveLength(1)
  clock.mockReturnValue(first + 600)
  await phone.tapThere('确认收货')
  await until(() => expect(phone.asked(orderApi.confirm)).toHaveLength(2))
})

it('taps 确定 twice quickly, and the second tap presses nothing on the page below', async () => {
  const phone = await open('plugins3/Solitaire/add_solitaire/add_solitaire')
  await phone.tap('物流方式')
  await phone.rests()
  // Fixed, since on a busy machine the second tap would come too late.
  vi.spyOn(performance, 'now').mockReturnValue(performance.now())
  await phone.tapThere('确定')
  await phone.tapThere('发布接龙')
  await phone.rests()
  expect(phone.text()).not.toContain('团购活动标题不能为空')
})

it('taps 加入 twice quickly, and the counter that appears counts the second tap', async () => {
  const phone = await open('plugins3/Solitaire/details/details?relayId=1', { as: '13800000007' })
  await phone.rests()
  // Buttons that have just moved take no taps.
  await new Promise(done => setTimeout(done, 400))
  await phone.tapThere(/^加入/)
  await phone.tapThere('增加')
  await until(() => expect(phone.asked(chainApi.modifyCart).at(-1)).toMatchObject([{ num: 2 }]))
})

it('reloads during a deal, then sees the statement that shows its result', async () => {
  const phone = await open('plugins/sign_in/sign_in')
  dealUnderWay.begin({ name: '签到记录', page: 'pages/user/score/details', query: { home_type: 'score' } })
  await phone.reload()
  expect(phone.address()).toBe('/pages/user/score/details?home_type=score')
  await phone.back()
  await phone.back()
  expect(phone.address()).toBe('/plugins/sign_in/sign_in')
})

it('gets no answer to a transfer, then sees the statement before it can be sent again', async () => {
  const member = findMember('13800000005')!
  const before = holding(member, 'balance')
  const phone = await open('pages/user/balance/transferMoney?modal_type=get_user', { as: member.mobile })
  await phone.type('转送会员', '2')
  await phone.tap('搜索')
  await phone.sees('周一航')
  await phone.type('转送金额', '20')
  phone.deaf = true
  await phone.tap('确认转送')
  await phone.tap('确定')
  await phone.typePassword()
  await phone.sees('没有收到结果')
  phone.deaf = false
  await phone.tap('去查看')
  await phone.sees('转送给周一航')
  expect(holding(member, 'balance')).toBe(before - 20)
})

it('goes back during a transfer, then reads that it is done and sees the new balance', async () => {
  const member = findMember('13800000002')!
  member.paymentPassword = '123456'
  const before = holding(member, 'balance')
  const phone = await open('pages/user/balance/details', { as: member.mobile })
  await phone.sees(`${before}`)
  await push('pages/user/balance/transferMoney', { modal_type: 'get_user' })
  await phone.type('转送会员', '3')
  await phone.tap('搜索')
  await phone.type('转送金额', '20')
  await phone.tap('确认转送')
  await phone.tap('确定')
  phone.hold = true
  await phone.typePassword()
  back()
  release(phone)
  await phone.sees('成功')
  await phone.sees(`${holding(member, 'balance')}`)
  expect(phone.top.textContent).toContain(`${holding(member, 'balance')}`)
  expect(holding(member, 'balance')).toBe(before - 20)
})

it('gets no answer when a payment by app starts, then can start it again, or leave and read that nothing was paid', async () => {
  const phone = await open('pages/user/recharge/recharge', { as: '13800000007' })
  await phone.tap(/^500/)
  phone.deaf = true
  await phone.tap('立即充值')
  await phone.sees('网络不给力')
  expect(phone.text()).not.toContain('没有收到结果')
  phone.deaf = false
  phone.hold = true
  await phone.tap('立即充值')
  await push('pages/index/index')
  release(phone)
  await phone.sees('支付未完成，没有扣款')
})

it('returns from another app, then sees what has changed, or a message that it could not be loaded', async () => {
  const member = findMember('13800000006')!
  const phone = await open('pages/order/list?status=0', { as: member.mobile })
  await phone.sees('去支付')
  const returns = () => document.dispatchEvent(new Event('visibilitychange'))
  phone.offline = true
  returns()
  await phone.sees('未能更新')
  expect(phone.text()).toContain('去支付')
  for (const one of orders(member)) if (!one.status) one.status = OrderStatus.unsent
  phone.offline = false
  await phone.tap('点击重试')
  await phone.misses('去支付')
})

it.each([
  ['first', 0, 1],
  ['second', 1, 0],
])(
  'returns from another app while a form loads, fills it in after the %s answer, and the other one replaces nothing',
  async (_, early, late) => {
    const phone = await open('pages/cart/index')
    phone.hold = true
    await push('plugins/short-video/my/edit')
    const asked = (count: number) => until(() => expect(phone.asked(creatorApi.profile)).toHaveLength(count))
    await asked(1)
    document.dispatchEvent(new Event('visibilitychange'))
    await asked(2)
    const calls = phone.calls.filter(({ path }) => path === creatorApi.profile.path)
    calls[early]!.answer()
    await phone.type('请输入个性签名', '喜欢旧家具')
    calls[late]!.answer()
    release(phone)
    await phone.rests()
    expect(phone.top.querySelector('textarea')!.value).toContain('喜欢旧家具')
  },
)

it("reads the mall's answer to a tap, though reloading the list fails", async () => {
  const phone = await open('pages/order/list?status=0')
  await phone.find('取消订单')
  loses(phone, orderApi.list)
  await phone.tap('取消订单')
  await phone.sees(/取消成功\s+未能更新/)
})

it('goes back from a long text and is asked first, but not after it is sent', async () => {
  const phone = await open('pages/order/list?status=3')
  await push('pages/order/comment/edit', { id: 4 })
  await phone.type(/说说你的使用心得/, '很好'.repeat(25))
  await phone.reload()
  await phone.sees('确认发布')
  await phone.back()
  await phone.sees('离开后')
  await phone.tap('取消')
  const login = session.token.get()!
  session.token.set('ended')
  await phone.tap('确认发布')
  await phone.tap('再逛会')
  await phone.sees('离开后')
  await phone.tap('取消')
  session.token.set(login)
  await phone.tap('确认发布')
  await phone.sees('评价成功')
  await phone.back()
  await phone.misses('确认发布')
})

it.each([
  ['plugins/business-card/my/index', '昨天', /\S+ 订单金额/],
  ['plugins/business-card/analysis/index', '7天', /\S+ 订单金额/],
  ['plugins/extensions/team/index', '间推客户', /带来收入 \S+/],
  ['live/pages/index/index', '美食', /\S+ \d+观看/],
])(
  'changes the tab on %s, and while the answer is slow or lost sees the tabs without the former data',
  async (address, tab, figure) => {
    const phone = await open(address)
    await phone.rests()
    const [former] = figure.exec(phone.text())!
    phone.hold = true
    await phone.tap(tab)
    await phone.misses(former)
    phone.deaf = true
    release(phone)
    await phone.sees('网络不给力')
    expect(phone.text()).not.toContain(former)
    expect(phone.text()).not.toContain('未能更新')
    await phone.find(tab)
    phone.deaf = false
    await phone.tap('点击重试')
    await phone.sees(figure)
    expect(phone.text()).not.toContain(former)
  },
)

it.each([
  ['pages/user/address/edit?id=1', '请输入详细的收货地址'],
  ['pages/order/comment/edit?id=1', /说说你的使用心得/],
])('returns from another app to %s, which keeps what was typed', async (address, field) => {
  const phone = await open(address)
  await phone.type(field, '已经写好的内容')
  document.dispatchEvent(new Event('visibilitychange'))
  await phone.rests()
  const fields = [...phone.top.querySelectorAll<HTMLInputElement>('input, textarea')]
  expect(fields.map(({ value }) => value)).toContain('已经写好的内容')
})

it('looks for the record once more before a form is sent again, since a slow mall may have created it', async () => {
  const sendOnce = useSendOnce()
  const send = vi.fn(() => Promise.reject<boolean>(new Unanswered('lost')))
  await expect(sendOnce({ send, hasArrived: async () => false, arrivedText: '已提交' })).rejects.toBeInstanceOf(
    Unanswered,
  )
  expect(await sendOnce({ send, hasArrived: async () => true, arrivedText: '已提交' })).toBe(true)
  expect(send).toHaveBeenCalledTimes(1)
})

it('gets no answer to a form, then finds its record and goes on', async () => {
  const goods = await open('pages/goods/detail?proId=4', { as: '13800000006' })
  await goods.rests()
  loses(goods, cartApi.add)
  await goods.tap('加入购物车')
  await goods.tap('确定')
  await goods.sees('购物车加入成功')

  const bought = orderOf('13800000006', 1).detail![0]!.id
  const refund = await open(`pages/order/refund/refund?id=${bought}&status=1`, { as: '13800000006' })
  await refund.tap(/退款原因/)
  await refund.tap('质量问题')
  await refund.tap('确定')
  loses(refund, orderApi.requestRefund)
  await refund.tap('提交')
  await refund.sees('已收到您的售后退款信息')
  expect(refund.asked(orderApi.refund)).toHaveLength(1)

  const level = await open('pages/goods/memberUpgrade?member_level=1', { as: '13800000006' })
  await level.type('请输入姓名', '林小满')
  await level.type('请输入手机号码', '13800000006')
  loses(level, orderApi.applyForLevel)
  await level.tap('保存')
  await level.sees('申请已提交')

  const payout = await open('plugins2/bankCard/addCard', { as: '13800000006' })
  await payout.type(/开户名/, '林小满')
  await payout.type(/开户行/, '中国工商银行')
  await payout.type(/银行卡号/, '6222020000000000456')
  loses(payout, bankCardApi.add)
  await payout.tap('确认')
  await payout.sees('添加成功')

  const centre = await open('pages/coupon/list', { as: '13800000006' })
  const offers = (await centre.find('领取')).closest('.cards')!
  const free = () => [...offers.querySelectorAll('button:not(:disabled)')].length
  const before = free()
  loses(centre, couponApi.receive)
  await centre.tap('领取')
  await until(() => expect(free()).toBe(before - 1))

  const card = await open('pages/bankCard/add_card/add_card', { as: '13800000006' })
  await card.type('银行卡号', '6222020000000000123')
  await card.tap('下一步')
  await card.type('持卡人', '林小满')
  await card.type('身份证号', '110101199506180018')
  await card.type('手机号', '13900000066')
  await card.tap('下一步')
  await card.sees('接收验证码: 13900000066')
  await card.type('验证码', readSms('13900000066')!)
  await card.tap('确定签约')
  loses(card, quickPayApi.sign)
  await card.tap('签约')
  await card.sees('0000 123')

  const signed = await open('pages/bankCard/list/list', { as: '13800000006' })
  await signed.tap('解约')
  await signed.sees('确定解约')
  loses(signed, quickPayApi.unsign)
  await signed.tap('确定解约')
  await signed.sees('解约成功')
})

async function addWithoutAnswer(as: string) {
  const inCart = () => carts(findMember(as)!).reduce((sum, { num }) => sum + num, 0)
  const before = inCart()
  const phone = await open('pages/goods/detail?proId=4', { as })
  await phone.rests()
  let isNetworkBad = true
  // From the addition on, no answer arrives.
  Object.defineProperty(phone, 'deaf', { get: () => isNetworkBad && phone.asked(cartApi.add).length > 0 })
  await phone.tap('加入购物车')
  await phone.tap('确定')
  await phone.sees('网络不给力')
  isNetworkBad = false
  return { phone, added: () => inCart() - before }
}

it('adds goods to the cart once, though neither that answer nor the cart arrives', async () => {
  const { phone, added } = await addWithoutAnswer('13800000007')
  await phone.tap('加入购物车')
  await phone.tap('确定')
  await phone.sees('购物车加入成功')
  await phone.rests()
  expect(added()).toBe(1)
})

it.each([
  { meanwhile: 'the cart was shown', more: 0 },
  { meanwhile: 'two more were added', more: 2 },
])('adds a further piece after $meanwhile, though the first one had no answer', async ({ more }) => {
  const { phone, added } = await addWithoutAnswer('13800000006')
  if (more) {
    await phone.tap('加入购物车')
    await phone.tap('增加')
    await phone.tap('确定')
    await phone.sees('购物车加入成功')
  } else {
    await push('pages/cart/index')
    await phone.rests()
    await phone.back()
  }
  await phone.tap('加入购物车')
  await phone.tap('确定')
  await until(() => expect(added()).toBe(more + 2))
})

it('adds a further piece while the cart is still loading, and does not take the first one for it', async () => {
  const phone = await open('pages/goods/detail?proId=4', { as: '13800000005' })
  await phone.rests()
  let isSlow = true
  Object.defineProperty(phone, 'hold', { get: () => isSlow && phone.calls.at(-1)!.path === cartApi.list.path })
  await phone.tap('加入购物车')
  await phone.tap('确定')
  await phone.sees('购物车加入成功')
  isSlow = false
  answer(cartApi.add, () => {
    throw new Error('lost on the way to the mall')
  })
  await phone.tap('加入购物车')
  await phone.tap('确定')
  await phone.sees('网络不给力')
})

const anyChange = (entry: unknown) => entry as Endpoint<object, null>

it.each([
  {
    form: 'pages/user/info',
    hint: '请设置您的姓名',
    text: '林小雨',
    save: '确认修改',
    by: anyChange(userApi.update),
    elsewhere: { nickname: '林小满', birthday: '1990-02-03', avatar: '', id_card: '' },
    sent: { nickname: '林小雨', birthday: '1990-02-03' },
  },
  {
    form: 'plugins3/Solitaire/point_add/index?type=edit&id=2',
    hint: '请输入自提点名称',
    text: '满满花店东门',
    save: '确定',
    by: anyChange(pickupPointApi.save),
    elsewhere: {
      id: 2,
      name: '满满花店',
      province: '浙江省',
      city: '杭州市',
      county: '余杭区',
      address: '学院路 30 号',
      linkman: '林小满',
      mobile: '13800000001',
    },
    sent: { name: '满满花店东门', county: '余杭区', address: '学院路 30 号' },
  },
  {
    form: 'live/pages/creatNotice/index?id=5',
    hint: '好的标题更吸引人',
    text: '春天的花',
    save: '创建完成',
    by: anyChange(anchorApi.saveNotice),
    elsewhere: { introduce: '换了介绍' },
    sent: { title: '春天的花', introduce: '换了介绍' },
  },
])(
  'saves $form, and keeps what was changed elsewhere meanwhile',
  async ({ form, hint, text, save, by, elsewhere, sent }) => {
    const phone = await open(form, { isHanded: true })
    await phone.type(hint, text)
    const known = by.path === anchorApi.saveNotice.path ? await askMall(anchorApi.notice, { id: '5' }) : {}
    await request(by, { id: 5, ...known, ...elsewhere })
    await phone.tap(save)
    await until(() => expect(phone.asked(by).at(-1)).toMatchObject(sent))
    await phone.rests()
  },
)

it('reloads a list of five pages, three at a time and a lost one again, and keeps its rows', async () => {
  const phone = await open('pages/goods/list')
  for (let page = 2; page <= 5; page++) {
    await phone.tap('加载更多')
    await phone.rests()
  }
  const before = phone.text()
  const pages = () => phone.asked(goodsApi.list).map(({ page }) => Number(page))
  noteChange()
  phone.hold = true
  runOnShow()
  await until(() => expect(pages().slice(5)).toEqual([1, 2, 3]))
  expect(phone.text()).toContain('正在加载')
  loses(phone, goodsApi.list)
  release(phone)
  await phone.rests()
  expect(pages().slice(5)).toEqual([1, 2, 3, 1, 4, 5])
  expect(phone.text()).toBe(before)
})

it('changes the order of a list and reloads it at once, and former rows do not stay below the new heading', async () => {
  const phone = await open('pages/goods/list')
  await phone.tap('价格')
  await phone.tap('价格升序')
  await phone.sees('牧野鲜牛奶')
  phone.hold = true
  await phone.tap('综合类')
  await phone.tap('综合类')
  await phone.misses('牧野鲜牛奶')
  release(phone)
  await phone.rests()
})
