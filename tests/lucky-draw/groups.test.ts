import { expect, it, vi } from 'vitest'
import { answer, refuse } from '../../mall/answer'
import { holding } from '../../mall/ledger'
import { activities } from '../../mall/lucky-draw/activities'
import { joinings } from '../../mall/lucky-draw/draws'
import { findMember } from '../../mall/members'
import { piecesKept } from '../../mall/order-book'
import { DrawMode, DrawOrderStatus, groupDrawApi } from '../../src/server/group-draw'
import { OrderStatus } from '../../src/server/order'
import { raffleApi } from '../../src/server/raffle'
import { say } from '../chains/say'
import { open, type Phone } from '../phone'

const member = findMember('13800000001')!

const openGoods = (at: number) => {
  const { id, goods, warehouse } = activities[at]!
  return open(`plugins/luckyGroup/product/detail?proId=${goods.id}&goodsWareHouseId=${warehouse.id}&activityId=${id}`)
}

async function join(phone: Phone) {
  await phone.rests()
  await phone.tap('立即拼团')
  await phone.tap('确定')
  await phone.tap('去支付')
  await phone.tap('确认支付')
  await phone.typePassword()
}

it.each([
  {
    name: 'pays for a draw and wins: the product is shipped',
    luck: 0.7,
    state: '拼团成功',
    text: '恭喜拼中，商品已发出',
  },
  {
    name: 'pays for a draw and loses: refund and compensation arrive',
    luck: 0.999,
    state: '拼团失败',
    text: '已全额退款',
  },
])('$name', async ({ luck, state, text }) => {
  // Activity 4 compensates with money.
  const at = luck > 0.9 ? 4 : 5
  const before = holding(member, 'balance')
  const phone = await openGoods(at)
  await join(phone)
  await phone.sees('等待开团')
  const [mine] = joinings()
  const price = Number(mine!.order.total_pay_price)
  expect(mine).toMatchObject({ buyer: member.id, status: DrawOrderStatus.waiting, mode: DrawMode.oneDraw })
  expect(holding(member, 'balance')).toBeCloseTo(before - price)

  vi.spyOn(Math, 'random').mockReturnValue(luck)
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 5 * 60_000)
  const later = await open(`plugins4/tbk/group-details?id=${mine!.id}`)
  await later.sees(state)
  await later.sees(text)
  await (await open(`plugins4/tbk/pay-result?order_sn=${mine!.order.order_no}`, { isHanded: true })).sees(text)
  expect(mine!.order.status).toBe(at === 4 ? OrderStatus.cancelled : OrderStatus.sent)
  const prize = Number(activities[at]!.fail_attend_prize)
  expect(holding(member, 'balance')).toBeCloseTo(at === 4 ? before + prize : before - price)
})

it('allows more than one piece only with a draw for each piece', async () => {
  const phone = await openGoods(7)
  await phone.tap('立即拼团')
  const stepper = (await phone.find('增加')).parentElement!
  const quantity = () => stepper.querySelector('input')!.value
  await phone.tap('增加')
  expect(quantity()).toBe('1')
  await phone.tap('智能连拼')
  for (let times = 0; times < 5; times++) await phone.tap('增加')
  await phone.sees('每次最多参团5件')
  expect(quantity()).toBe('5')
  await phone.tap('智能连拼')
  expect(quantity()).toBe('1')
  await phone.tap('智能连拼')
  await phone.tap('增加')
  await phone.tap('确定')
  await phone.tap('去支付')
  await phone.sees('确认支付')
  expect(phone.asked(groupDrawApi.submit)).toMatchObject([
    { attend_type: '2', activity_id: '8', list: [{ goods_list: [{ num: 2 }] }] },
  ])

  // The order can be paid later from the list.
  await phone.back()
  await phone.sees('订单已提交，可在待付款中支付')
  const later = await open('plugins/luckyGroup/order/list')
  await later.tap(/扫拖一体机器人/)
  await later.sees('订单金额 ¥1778.00')
  await later.tap('去支付')
  await later.sees('确认支付')
})

it('adds, changes and deletes a payout card with special characters in its names', async () => {
  const phone = await open('plugins4/tbk/bank-card-list')
  await phone.tap('添加银行卡')
  await phone.type('银行卡开户名', 'A&B #1')
  await phone.type('开户行名称', '100%银行')
  await phone.type('银行卡号', '02258801000066')
  await phone.tap('确定')
  await phone.sees('请输入正确的银行卡号')
  await phone.type('银行卡号', '6225880100009999')
  await phone.tap('确定')
  await phone.tap('A&B #1')
  expect(phone.address()).not.toContain('9999')
  await phone.type('开户行名称', '招商银行')
  await phone.tap('确定')
  await phone.tap('A&B #1')
  await phone.tap('删除银行卡')
  await phone.sees('是否继续删除银行卡')
  await phone.tap('确定')
  await phone.sees('删除成功')
  await phone.rests()
  await phone.misses('A&B #1')
  expect(phone.asked(groupDrawApi.addCard)).toHaveLength(2)
  expect(phone.asked(groupDrawApi.removeCard)).toHaveLength(1)
})

it('ships the pieces that were won and refunds the others', async () => {
  const { id, goods, fail_attend_prize } = activities[7]!
  const before = holding(member, 'balance')
  const goods_list = [{ id: goods.id, goods_attr_id: goods.skus[0]!.id, num: 3, cart_id: 0 }]
  const list = [{ mch_id: 0, goods_list, use_coupon_list: [] }]
  const ask = { list, attend_type: '2', activity_id: id, user_address_id: 1, use_score: 0 }
  const { data: placed } = await say(member, groupDrawApi.submit, ask as never)
  const { id: joining, order } = joinings()[0]!
  const pay = { union_id: placed.queue_id, pay_type: 'balance', transaction_password: '123456' }
  await say(member, groupDrawApi.pay, pay as never)
  const paid = before - holding(member, 'balance')
  // Of ten draws these three are taken, one more waits, and two earlier orders are unpaid.
  expect((await say(member, groupDrawApi.member, undefined)).data.can_attend_times).toBe(4)

  vi.spyOn(Math, 'random').mockReturnValueOnce(0.6).mockReturnValue(0.999)
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 5 * 60_000)
  const phone = await open(`plugins4/tbk/group-details?id=${joining}`)
  await phone.sees('拼团成功')
  expect([order.status, piecesKept(order, order.detail![0]!)]).toEqual([OrderStatus.sent, 1])
  expect(Number(order.total_pay_price)).toBeCloseTo(paid / 3, 1)
  expect(holding(member, 'balance')).toBeCloseTo(before - paid / 3 + 2 * Number(fail_attend_prize), 1)
})

it('shows the countdown of a group that opens later, when the mall has heard of the payment', async () => {
  const goods = { goods_name: '手机', cover_pic: '', money: '9.00', created_at: '2026-12-24 08:00:00' }
  let surplus_second = 0
  answer(groupDrawApi.paid, () => ({ ...goods, surplus_second, counts: 3 }) as never)
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const phone = await open('plugins4/tbk/pay-result?order_sn=1', { isHanded: true })
  await phone.sees(/等待开团.*00 : 00 : 00.*参团成功.*当前有 3 人正在排队.*返回首页.*邀请好友/)
  surplus_second = 90
  vi.advanceTimersByTime(15_000)
  await phone.sees('00 : 01 : ')
  vi.useRealTimers()
})

it.each([
  ['plugins/luckyGroup/index/index', '拼团专区'],
  ['plugins/luckyGroup/bonusPools/bonusPools', '去看看'],
  ['loot/index/index', '夺宝专区'],
  ['loot/result/result?id=1', '猜你喜欢'],
])("%s shows its links when the mall refuses the member's figures", async (path, way) => {
  const no = () => refuse('系统繁忙')
  answer(groupDrawApi.member, no)
  answer(groupDrawApi.bonusPool, no)
  answer(raffleApi.home, no)
  answer(raffleApi.result, no)
  const phone = await open(path)
  await phone.sees('系统繁忙')
  await phone.find(way)
})

it('offers payment by the status text, not by the status number, and shows no sum as the price of a piece', async () => {
  const orders = [0, 5].map(status => ({ id: status + 1, status, pay_money: '3.00', buy_nums: status + 1 }))
  answer(
    groupDrawApi.orders,
    () => ({ status_arr: { 0: '参团中', 5: '待付款' }, list: orders, page_count: 1 }) as never,
  )
  const phone = await open('plugins/luckyGroup/order/list')
  await phone.sees(/参团中 .*¥3.00 ?x1.* 待付款 .*x6.* 去支付/)
  expect(phone.text()).not.toMatch(/¥3.00 ?x6/)
})

it('offers no payment on the page of a draw under way, whatever its status number', async () => {
  const order = { status: 0, status_desc: '参团中', order_sn: 'D1', total_price: '9.00', total_pay_price: '9.00' }
  answer(groupDrawApi.order, () => order as never)
  const phone = await open('plugins/luckyGroup/order/detail?id=1')
  await phone.sees('参团中')
  expect(phone.text()).not.toMatch(/待付款|去支付/)
})

it('leads from the cashier to the orders when the order has been paid on another phone', async () => {
  const phone = await openGoods(1)
  await phone.rests()
  await phone.tap('立即拼团')
  await phone.tap('确定')
  await phone.tap('去支付')
  await phone.sees('确认支付')
  const pay = { union_id: joinings()[0]!.order.id, pay_type: 'balance', transaction_password: '123456' }
  await say(member, groupDrawApi.pay, pay as never)
  await phone.tap('确认支付')
  await phone.typePassword()
  await phone.sees('拼团列表')
})

it('keeps to the limit of a draw without a message, and names no compensation without its amount', async () => {
  const draw = { default_group_type: DrawMode.drawPerPiece, group_goods_limit_num: 2, group_goods_limit_msg: '' }
  const reward = { is_display_reward: 1, fail_attend_prize: null, money_type_arr: { balance: '余额' } }
  answer(groupDrawApi.joinInfo, () => ({ ...draw, ...reward, fail_attend_prize_type: 'balance' }) as never)
  const phone = await openGoods(0)
  await phone.sees('参与拼团')
  await phone.misses('补偿')
  await phone.tap('立即拼团')
  await phone.tap('增加')
  await phone.tap('增加')
  await phone.sees('每次最多选择2件')
})

it.each([
  ['rgb(30, 110, 80)', '#1e6e50'],
  ['#1e6e50', '#1e6e50'],
  ['tomato', '#DB0505'],
])('a category with the colour %s has a title bar in %s', async (bgcolor, bar) => {
  answer(groupDrawApi.categories, () => ({ category: { bgcolor }, list: [], page_count: 1 }) as never)
  const phone = await open('plugins/luckyGroup/group/clouds_list?title=数码&category_id=1')
  await phone.sees('暂无记录')
  expect(phone.top.querySelector<HTMLElement>('.title-bar')!.style.background).toContain(bar)
})

it('says that the page of a banner does not exist', async () => {
  const carousel = [{ pic_path: '', pic_link: '/no/such/page' }]
  answer(groupDrawApi.zone, () => ({ carousel, list: [], page_count: 1 }) as never)
  const phone = await open('plugins/luckyGroup/group/index')
  await phone.tap('查看活动')
  await phone.sees('暂未开放')
})

it('lists the deductions of an order', async () => {
  const order = {
    status: DrawOrderStatus.waiting,
    status_desc: '参团中',
    total_price: '9.00',
    redDiscount: '2.00',
    total_pay_price: '7.00',
  }
  answer(groupDrawApi.order, () => order as never)
  const phone = await open('plugins/luckyGroup/order/detail?id=1')
  await phone.sees(/红包抵扣 ?- ¥2\.00/)
})
