import { expect, it } from 'vitest'
import { couponWallet } from '../../mall/coupons'
import { findGoods } from '../../mall/goods'
import { holding } from '../../mall/ledger'
import { findMember } from '../../mall/members'
import { refundOf } from '../../mall/order-book'
import { everyOrder, type KeptOrder, orders, placeOrder, setStatus } from '../../mall/orders'
import { reviewsOf } from '../../mall/reviews'
import { expressApi } from '../../src/server/express'
import { orderApi, OrderStatus, RefundStatus } from '../../src/server/order'
import { back, push } from '../../src/shell/stack'
import { orderOf } from '../orders'
import { open, type Phone } from '../phone'

it.each([['pages/order/list', '待收货']])(
  '%s shows the last chosen tab when an earlier answer arrives late',
  async (path, tab) => {
    const phone = await open(path)
    await phone.sees('没有更多了')
    phone.hold = true
    await phone.tap('待付款')
    await phone.tap(tab)
    phone.release(1)
    await phone.sees(/轻薄羽绒服.*没有更多了/s)
    phone.release(0)
    await phone.rests()
    expect(phone.text()).toMatch(/轻薄羽绒服.*没有更多了/s)
    expect(phone.text()).not.toContain('蓝牙耳机')
    expect(phone.asked(orderApi.list).map(({ status }) => status)).toEqual(['', 0, 2])
  },
)

/** Replaces the member's orders by one with each status. */
function oneInEachState(as: string, change: (order: KeptOrder) => void) {
  const mine = orders(findMember(as)!)
  const { seller, ...first } = mine[0]!
  mine.forEach(one => one.hiddenFrom.push('buyer'))
  const made = Object.values(OrderStatus).map(status => {
    const times = { created_at: `2026-01-0${9 - status} 12:00:00`, cancel_at: '2099-01-01 12:00:00' }
    const one: KeptOrder = { ...structuredClone(first), ...times, id: 9000 + status, hiddenFrom: [], seller }
    // The copied order may come from an earlier test.
    Object.assign(one, { is_offline: 0 })
    for (const line of one.detail!)
      Object.assign(line, { sign: '', refund_status: RefundStatus.none, diy_refund_status: 0 })
    setStatus(one, status)
    change(one)
    return one
  })
  everyOrder().push(...made)
  return made
}

const buttonsIn = (element: Element) =>
  [...element.querySelectorAll('.order-buttons button')].map(button => button.textContent!.trim()).join(' ')

it.each([
  {
    kind: 'sent',
    change: () => {},
    buttons: [
      '取消订单 去支付',
      '提醒发货',
      '查看物流 确认收货',
      '查看物流 去评价',
      '查看物流',
      '删除订单',
      '查看物流',
      '查看物流',
      '',
    ],
  },
  {
    kind: 'picked up',
    change: (one: KeptOrder) => Object.assign(one, { status: `${one.status}`, is_offline: '1' }),
    buttons: ['取消订单 去支付', '提醒发货', '查看订单', '去评价', '', '删除订单', '', '', ''],
  },
  {
    kind: 'booked',
    change: (one: KeptOrder) => (one.detail![0]!.sign = 'booking'),
    buttons: ['取消订单 去支付', '核销码', '核销码', '去评价', '核销码', '删除订单', '核销码', '核销码', '核销码'],
  },
  {
    kind: 'booked, with refunds refused',
    change: (one: KeptOrder) =>
      one.detail!.forEach(line =>
        Object.assign(line, { sign: 'booking', refund_status: RefundStatus.refused, diy_refund_status: 4 }),
      ),
    buttons: ['取消订单 去支付', '核销码', '核销码', '去评价', '核销码', '删除订单', '核销码', '核销码', '核销码'],
  },
  {
    kind: 'booked, with refunds asked for',
    change: (one: KeptOrder) =>
      one.detail!.forEach(line => Object.assign(line, { sign: 'booking', diy_refund_status: 1 })),
    buttons: ['取消订单 去支付', '', '', '去评价', '', '删除订单', '', '', ''],
  },
  {
    kind: 'on their way back',
    change: (one: KeptOrder) => one.detail!.forEach(line => (line.diy_refund_status = 1)),
    buttons: [
      '取消订单 去支付',
      '提醒发货',
      '查看物流',
      '查看物流 去评价',
      '查看物流',
      '删除订单',
      '查看物流',
      '查看物流',
      '',
    ],
  },
])('$kind orders offer the actions that their status allows', async ({ change, buttons }) => {
  oneInEachState('13800000007', change)
  const phone = await open('pages/order/list', { as: '13800000007' })
  await phone.sees('没有更多了')
  expect([...phone.top.querySelectorAll('article')].map(buttonsIn)).toEqual(buttons)
})

it('the order page offers the actions that the status allows, and none while everything is in refund', async () => {
  const made = oneInEachState('13800000007', () => {})
  const expected = ['取消订单 去支付', '提醒发货', '查看物流 确认收货', '去评价', '', '删除订单', '', '', '']
  for (const [status, buttons] of expected.entries()) {
    const phone = await open(`pages/order/detail?orderId=${made[status]!.id}`, { as: '13800000007' })
    await phone.sees('运费')
    expect([status, buttonsIn(phone.top)]).toEqual([status, buttons])
  }
  made[2]!.order_goods_list!.forEach(line => (line.diy_refund_status = 1))
  const phone = await open(`pages/order/detail?orderId=${made[2]!.id}`, { as: '13800000007' })
  await phone.sees('售后申请')
  expect(buttonsIn(phone.top)).toBe('')
  expect(phone.text()).not.toContain('自动收货')
})

it('cancels an order, which returns products, coupon and points, then deletes it once', async () => {
  const member = findMember('13800000001')!
  const sku = findGoods(13).skus[0]!
  const before = [sku.stock, holding(member, 'score'), couponWallet(member).coupons[0]!.is_use]
  const line = { id: 13, goods_attr_id: sku.id, num: 2, cart_id: 0 }
  const [placed] = placeOrder(member, {
    list: [{ mch_id: 0, goods_list: [line], use_coupon_list: [{ goods_id: 13, user_coupon_id: 1 }] }],
    user_address_id: 0,
    use_score: 1,
    deduct_currencies: [],
  })
  const now = () => [sku.stock, holding(member, 'score'), couponWallet(member).coupons[0]!.is_use]
  expect(now()).not.toEqual(before)

  const { id } = placed!
  const phone = await open(`pages/order/detail?orderId=${id}`, { as: member.mobile })
  await phone.tap('取消订单')
  await phone.sees('取消成功')
  await phone.sees('取消时间')
  expect(now()).toEqual(before)
  await phone.tap('删除订单')
  await phone.tap('删除订单')
  await phone.sees('我的订单')
  expect(phone.asked(orderApi.remove)).toEqual([{ order_id: id }])
  expect(phone.refusals).toEqual([])
})

it('shows each reduction of an order, and refunds of a line what it has cost, with whole points', async () => {
  const member = findMember('13800000001')!
  const lines = [30, 15].map(id => ({ id, goods_attr_id: findGoods(id).skus[0]!.id, num: 2, cart_id: 0 }))
  const [placed] = placeOrder(member, {
    list: [{ mch_id: 1, goods_list: lines, use_coupon_list: [{ goods_id: 15, user_coupon_id: 1 }] }],
    user_address_id: 0,
    use_score: 1,
    deduct_currencies: [],
  })
  setStatus(placed!, OrderStatus.unsent)
  const phone = await open(`pages/order/detail?orderId=${placed!.id}`, { as: member.mobile })
  await phone.sees('其他优惠')
  // 398 and 578, less 10 for the coupon and 20 for a large order.
  expect(phone.text()).toMatch(/其他优惠\s*- ¥20\.00/)
  const part = 398 / 966
  const [[, points]] = placed!.spent as [[string, number]]
  expect(refundOf(placed!, [placed!.detail![0]!])).toEqual([
    ['balance', Math.floor(Number(placed!.total_pay_price) * 100 * part) / 100],
    ['score', Math.floor(points * part)],
  ])
})

it.each(['148.50', '297.00'])('shows the price of one piece when the mall sends %s for a line of two', async price => {
  const bought = orderOf('13800000003', 4)
  bought.total_goods_original_price = '297.00'
  Object.assign(bought.detail![0]!.goods_info, { total_original_price: price, num: 2 })
  const phone = await open(`pages/order/detail?orderId=${bought.id}`, { as: '13800000003' })
  await phone.sees('¥148.50 x2')
})

it('goes back to the list from a deleted order, even if other pages were opened meanwhile', async () => {
  const phone = await open(`pages/order/detail?orderId=${orderOf('13800000005', 6).id}`, { as: '13800000005' })
  await phone.tap('删除订单')
  await phone.sees('删除成功')
  await push('pages/index/index')
  back()
  await phone.rests()
  expect(phone.address()).toBe('/pages/order/list')
  // The deleted order's page has asked for it once more.
  expect(phone.text()).not.toContain('订单不存在')
})

it('lists a status that has no tab, and reloads when the current tab is tapped', async () => {
  const phone = await open('pages/order/list?status=8')
  await phone.sees(/复古锁扣真皮手提包.*没有更多了/s)
  expect(phone.top.querySelector('[aria-selected=true]')).toBeNull()
  await phone.tap('待付款')
  await phone.sees('去支付')
  await phone.tap('待付款')
  await phone.rests()
  expect(phone.asked(orderApi.list).map(({ status }) => status)).toEqual([8, 0, 0])
  await phone.leaveAndReload()
  expect(phone.top.querySelector('[aria-selected=true]')!.textContent).toContain('待付款')
})

it("opens another tab, and sees none of the former tab's orders while it loads", async () => {
  const phone = await open('pages/order/list')
  await phone.sees('去支付')
  phone.hold = true
  await phone.tap('待收货')
  await phone.misses('去支付')
  expect(phone.text()).toContain('确认收货')
})

it('shows a paid order in the tab of paid orders after a payment from another tab', async () => {
  const phone = await open('pages/order/list?status=1', { as: '13800000008' })
  await phone.tap('待付款')
  await phone.tap('去支付')
  await phone.tap('微信支付')
  await phone.tap('确认支付')
  await phone.tap('确认支付')
  await phone.sees(/提醒发货/)
  expect(phone.text()).not.toContain('去支付')
})

it('shows why an action was refused, then the reloaded list', async () => {
  const phone = await open('pages/order/list?status=1', { as: '13800000003' })
  await phone.sees('手作陶瓷马克杯')
  for (const one of orders(findMember('13800000003')!))
    if (one.status === OrderStatus.unsent) setStatus(one, OrderStatus.cancelled)
  await phone.tap('提醒发货')
  await phone.sees('订单当前不能提醒发货')
  await phone.rests()
  expect(phone.text()).not.toContain('手作陶瓷马克杯')
})

it('reminds a merchant to ship, then no longer lists the order as unshipped', async () => {
  const phone = await open('pages/order/list?status=1', { as: '13800000006' })
  await phone.sees('提醒发货')
  const waiting = [...phone.top.querySelectorAll('.order-card')]
  // The orders before it wait for a draw or for a group.
  await phone.user.click(
    waiting.find(card => card.textContent!.includes('冰美式'))!.querySelector('.order-buttons button')!,
  )
  await phone.sees('提醒成功')
  await phone.rests()
  expect(phone.top.querySelectorAll('.order-card')).toHaveLength(waiting.length - 1)
})

it('shows a parcel although the courier does not know the other one', async () => {
  const sent = orderOf('13800000004', 1)
  const [parcel] = sent.detailExpress!
  sent.detailExpress = [
    { ...parcel!, express_no: 'lost' },
    { ...parcel!, express_no: '', express_content: '同城闪送' },
    parcel!,
  ]
  const phone = await open(`pages/order/logistics/index?orderId=${sent.id}`, { as: '13800000004' })
  await phone.sees('快递单号有误')
  await phone.sees('快递员王师傅正在派送')
  expect([...phone.top.querySelectorAll('[aria-current]')].map(({ textContent }) => textContent!.trim())).toEqual([
    '运输中',
  ])
  expect(phone.text()).not.toContain('同城闪送')
  expect(phone.asked(expressApi.trace)).toHaveLength(2)
})

/** Adds a picture to the nth grid of the page. `phone.hold` holds the upload, too. */
async function addPicture(phone: Phone, nth: number) {
  await phone.user.click(phone.top.querySelectorAll('.upload-grid .add')[nth]!)
  const field = document.querySelector<HTMLInputElement>('input[type=file]')!
  await phone.user.upload(field, new File(['picture'], 'picture.png', { type: 'image/png' }))
}

it('reviews each line with its own stars, text and pictures, then shows the review on the product page', async () => {
  const member = findMember('13800000006')!
  const bought = orderOf(member.mobile, 1)
  setStatus(bought, OrderStatus.received)
  const phone = await open(`pages/order/comment/edit?id=${bought.id}`, { as: member.mobile })
  await phone.sees('确认发布')
  phone.hold = true
  await addPicture(phone, 0)
  await addPicture(phone, 1)
  await phone.tap('确认发布')
  await phone.sees('图片正在上传，请稍候')
  // The second line's picture is uploaded first.
  phone.release(1)
  phone.release(0)
  phone.hold = false
  await phone.tap('2星')
  await phone.user.type(phone.top.querySelector('textarea')!, '暖和又轻')
  await phone.rests()
  // Phones with little memory reload the page when the camera opens.
  await phone.reload()
  const publish = await phone.find('确认发布')
  await phone.user.click(publish)
  await phone.user.click(publish)
  await phone.sees('感谢您对商品的评价，祝您生活愉快~')

  const [sent, ...more] = phone.asked(orderApi.review)
  expect(more).toEqual([])
  const [first, second] = sent!.commentData
  expect(sent).toEqual({
    order_id: bought.id,
    commentData: [
      {
        order_detail_id: bought.detail![0]!.id,
        grade_level: 2,
        content: '暖和又轻',
        pic_list: [expect.stringContaining('upload')],
      },
      {
        order_detail_id: bought.detail![1]!.id,
        grade_level: 5,
        content: '',
        pic_list: [expect.stringContaining('upload')],
      },
    ],
  })
  expect(first!.pic_list[0]! > second!.pic_list[0]!).toBe(true)
  expect(reviewsOf(bought.detail![0]!.goods_id)[0]).toMatchObject({
    nickname: '何**',
    score: 2,
    pic_url: first!.pic_list,
  })
})
