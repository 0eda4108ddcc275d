import { expect, it, vi } from 'vitest'
import { payOut, termsOf, withdrawals } from '../../mall/account/withdrawals'
import { addresses } from '../../mall/addresses'
import '../../mall/http'
import { answer, dispatch } from '../../mall/answer'
import { DAY, startOfDay } from '../../mall/clock'
import { usableCoupons } from '../../mall/coupons'
import { findGoods } from '../../mall/goods'
import { holding, move, movements } from '../../mall/ledger'
import { addMember, findMember, logIn, members } from '../../mall/members'
import { merchants, openDesk } from '../../mall/merchants'
import { orders, ship, soldBy } from '../../mall/orders'
import { claims, deskState, takeStep } from '../../mall/shopping/refunds'
import { incomeApi } from '../../src/server/distribution'
import { type Entry, endpoint } from '../../src/server/endpoint'
import { DeskRefundStatus } from '../../src/server/merchant'
import { orderApi, type OrderAsk, OrderStatus, RefundStatus } from '../../src/server/order'
import { paymentApi } from '../../src/server/payment'
import { userApi } from '../../src/server/user'

type Reply = { code: number; msg: string; data: any }

/** Sends a request. The reply stays as it is when the mall's records change. */
const ask = async (entry: Entry<never, unknown>, fields: object, headers: Record<string, string>) =>
  JSON.parse(JSON.stringify(await dispatch(entry, fields, headers))) as Reply
const as = (mobile: string) => ({ 'x-access-token': logIn(findMember(mobile)!) })

const [lifestyle, , digital] = merchants
const [EARPHONES, POWER_BANK, TOWELS] = [30, 25, 48]
const form = (goods: number[], more: Partial<OrderAsk> = {}) => ({
  list: [
    {
      mch_id: 0,
      goods_list: goods.map(id => ({ id, goods_attr_id: findGoods(id).skus[0]!.id, num: 1, cart_id: 0 })),
      use_coupon_list: [],
      remark: '',
    },
  ],
  user_address_id: 1,
  use_score: 0,
  deduct_currencies: [],
  ...more,
})

it('places an order for each seller, and pays all sellers with one payment', async () => {
  const buyer = findMember('13800000001')!
  const phone = as(buyer.mobile)
  const wish = form([EARPHONES, POWER_BANK, TOWELS], { use_score: 1 })
  const shown = await ask(orderApi.preview, wish, phone)
  const { data } = await ask(orderApi.submit as never, wish, phone)
  const placed = orders(buyer).slice(0, 3)
  expect(placed.map(one => one.total_pay_price)).toEqual(shown.data.list.map((part: any) => part.total_price))
  expect([soldBy(lifestyle!)[0], soldBy(digital!)[0]]).toEqual(placed.slice(0, 2))

  const before = [buyer, lifestyle!, digital!].map(who => holding(who, 'balance'))
  const due = await ask(orderApi.toPay, { queue_id: data.queue_id }, phone)
  expect(due.data.amount).toBe(shown.data.total_price)
  const pay = { union_id: due.data.union_id, pay_type: 'balance', transaction_password: '123456' }
  expect((await ask(paymentApi.pay as never, pay, phone)).code).toBe(0)
  expect(placed.map(({ status }) => status)).toEqual([OrderStatus.unsent, OrderStatus.unsent, OrderStatus.unsent])
  const [spent, ...earned] = [buyer, lifestyle!, digital!].map((who, at) => holding(who, 'balance') - before[at]!)
  expect(spent).toBeCloseTo(-Number(due.data.amount))
  earned.forEach((sum, at) => expect(sum).toBeCloseTo(Number(placed[at]!.total_pay_price)))
  for (const again of [
    ask(paymentApi.pay as never, pay, phone),
    ask(orderApi.toPay, { queue_id: data.queue_id }, phone),
  ])
    expect(await again).toMatchObject({ code: 1, msg: '订单已支付或已取消' })
})

it('shows a refund to buyer and seller at each step, and pays it once', async () => {
  const buyer = findMember('13800000003')!
  const phone = as(buyer.mobile)
  openDesk(lifestyle!)
  const bought = orders(buyer).find(one => one.status === OrderStatus.unsent && one.seller() === lifestyle)!
  const order_detail_id = bought.detail![0]!.id
  const wish = { order_detail_id, type: '1', is_receipt: 1, reason: '质量问题', pic_list: [] }
  expect((await ask(orderApi.requestRefund, wish, phone)).msg).toBe('商品还没有发出，无需退货')
  ship(bought)
  expect((await ask(orderApi.requestRefund, wish, phone)).code).toBe(0)
  const [one] = claims(lifestyle!)
  const before = [buyer, lifestyle!].map(who => holding(who, 'balance'))
  const states = async () => {
    const { data } = await ask(orderApi.refund, { order_detail_id }, phone)
    return [data.detail.order_detail.refund_status, deskState(one!).status]
  }
  expect(await states()).toEqual([RefundStatus.requested, DeskRefundStatus.requested])
  takeStep(one!, 'agreed')
  expect(await states()).toEqual([RefundStatus.awaitingReturn, DeskRefundStatus.awaitingReturn])
  expect(() => takeStep(one!, 'paid')).toThrow('不能进行此操作')
  await ask(orderApi.sendBack, { id: one!.id, express: '云雀快运', express_no: 'YQ20260101' }, phone)
  expect(await states()).toEqual([RefundStatus.awaitingReturn, DeskRefundStatus.awaitingReturn])
  takeStep(one!, 'received')
  expect(await states()).toEqual([RefundStatus.awaitingReturn, DeskRefundStatus.awaitingMerchant])
  takeStep(one!, 'paid')
  expect(await states()).toEqual([RefundStatus.refunded, DeskRefundStatus.closed])
  expect(() => takeStep(one!, 'paid')).toThrow('不能进行此操作')
  const price = Number(one!.price)
  expect([buyer, lifestyle!].map(who => holding(who, 'balance'))).toEqual([before[0]! + price, before[1]! - price])
  expect(movements(buyer)[0]).toMatchObject({ source: lifestyle!.name, title: '订单退款' })
})

it("gives access to a merchant only with the merchant's own token and id", async () => {
  const desk = endpoint<{ mch_id: number }, string>('plugin/merchant/api/test')
  answer(desk, (_, { merchant }) => merchant.name)
  const token = { 'mch-access-token': openDesk(digital!) }
  expect((await ask(desk, { mch_id: digital!.id }, token)).data).toBe(digital!.name)
  expect((await ask(desk, { mch_id: lifestyle!.id }, token)).code).toBe(-3)
  expect((await ask(desk, { mch_id: digital!.id }, {})).code).toBe(-3)
})

it.each([
  ['an address out of reach', { user_address_id: 2 }, '收货地址超出配送范围'],
  ["another member's coupon", { coupon: 4 }, '优惠券不存在'],
  ['more than there is', { twice: true }, '库存不足'],
  ['a price that was never shown', { dearer: true }, '商品价格已变动'],
])('refuses %s, and changes nothing', async (_, { user_address_id = 1, coupon, twice, dearer }: any, msg) => {
  const buyer = findMember('13800000001')!
  const phone = as(buyer.mobile)
  addresses(buyer)[1] = { ...addresses(buyer)[0]!, id: 2, district_id: 511_181, is_default: 0 }
  const [sku] = findGoods(TOWELS).skus
  const [stock, price, count] = [sku!.stock, sku!.price, orders(buyer).length]
  if (twice) sku!.stock = 1
  const wish = form(twice ? [TOWELS, TOWELS] : [TOWELS], { user_address_id })
  if (coupon) wish.list[0]!.use_coupon_list = [{ goods_id: TOWELS, user_coupon_id: coupon }] as never
  await ask(orderApi.preview, wish, phone)
  if (dearer) sku!.price = '99.00'
  const { code, msg: said } = await ask(orderApi.submit as never, wish, phone)
  expect([code, said]).toEqual([1, expect.stringContaining(msg)])
  expect([orders(buyer).length, sku!.stock]).toEqual([count, twice ? 1 : stock])
  Object.assign(sku!, { stock, price })
})

it('pays from any account with the right password, and records each payment', () => {
  const member = findMember('13800000001')!
  const payee = { name: '林小满', mobile: member.mobile, bank_name: '', bank_account: '', bank_account_type: '' }
  const payout = {
    ...payee,
    price: '20',
    type: 'alipay' as const,
    transaction_password: '123456',
    content: '',
    wechat_qrcode: '',
  }
  const ways = (['alipay', 'balance'] as const).map(type => ({ type, name: type }))
  for (const [who, account] of [
    [member, 'income'],
    [lifestyle!, 'balance'],
  ] as const) {
    const before = holding(who, account)
    const terms = termsOf(who, account, { ways })
    for (const [wrong, word] of [
      [{ transaction_password: '000000' }, '支付密码错误'],
      [{ price: '9999999' }, '可提现金额不足'],
      [{ price: '9.99' }, '最少提现10元'],
      [{ type: 'wechat' }, '请选择提现方式'],
    ] as const)
      expect(() => payOut(who, account, { ...payout, ...wrong }, terms)).toThrow(word)
    const made = payOut(who, account, payout, terms)
    expect(holding(who, account)).toBeCloseTo(before - 20)
    expect(withdrawals(who)[0]).toBe(made)
    expect(JSON.stringify(made)).not.toContain('123456')
  }
  const before = holding(member, 'balance')
  const intoBalance = { ...payout, type: 'balance' as const }
  payOut(member, 'income', intoBalance, termsOf(member, 'income', { ways, rate: 5 }))
  expect(holding(member, 'balance')).toBeCloseTo(before + 19)
})

it('starts new members with an empty account, and hides orders from other members', async () => {
  const { mobile } = addMember('13911113333')
  const phone = as(mobile)
  const me = await ask(userApi.info as never, {}, phone)
  expect(me.data).toMatchObject({ balance: '0.00', score: 0, coupon: 0 })
  const mine = await ask(orderApi.list, { status: '', page: 1, limit: 10 }, phone)
  expect(mine.data.list).toEqual([])
  expect(movements(findMember(mobile)!)).toEqual([])
  const theirs = orders(findMember('13800000002')!).find(({ status }) => status === OrderStatus.unpaid)!
  for (const [entry, fields] of [
    [orderApi.detail, { id: theirs.id }],
    [orderApi.toPay, { id: theirs.id }],
    [orderApi.cancel, { order_id: theirs.id }],
    [orderApi.refundOptions, { order_detail_id: theirs.detail![0]!.id }],
  ] as const)
    expect(await ask(entry as never, fields, phone)).toMatchObject({ code: 1, data: null })
})

it('restores balances, stock and commissions once an order is refunded completely', async () => {
  // Noon, because shareholders are paid at midnight.
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.setSystemTime((startOfDay() + 1.5 * DAY) * 1000)
  const buyer = findMember('13800000002')!
  const phone = as(buyer.mobile)
  const goods = [1, 12]
  move(buyer, 'voucher', 2000, '购物赠送', 'reward')
  addresses(buyer).push({ ...addresses(findMember('13800000001')!)[0]! })
  const [coupon] = usableCoupons(buyer, findGoods(goods[0]!).price)
  const everything = async () => {
    const { data } = await ask(incomeApi.info, {}, as('13800000001'))
    return {
      members: members.map(who =>
        ['balance', 'score', 'shopping_gold', 'voucher', 'income'].map(account => holding(who, account)),
      ),
      sellers: merchants.map(who => [who.name, holding(who, 'balance')]),
      stock: goods.map(id => findGoods(id).skus[0]!.stock),
      coupon: coupon!.is_use,
      referrer: data,
    }
  }
  // Orders that are under way are completed first.
  await everything()
  const before = await everything()

  const wish = form(goods, { use_score: 1, deduct_currencies: ['shopping_gold'] })
  wish.list[0]!.use_coupon_list = [{ goods_id: goods[0], user_coupon_id: coupon!.id }] as never
  const placed = await ask(orderApi.submit as never, wish, phone)
  expect(placed.msg).toBe('ok')
  const pay = { union_id: placed.data.queue_id, pay_type: 'consumption_protect', transaction_password: '123456' }
  buyer.paymentPassword = '123456'
  expect((await ask(paymentApi.pay as never, pay, phone)).msg).toBe('ok')
  const [bought] = orders(buyer)
  expect(bought!.spent.map(([account]) => account)).toEqual(['score', 'shopping_gold'])
  ship(bought!)
  await ask(orderApi.confirm, { order_id: bought!.id }, phone)
  const earned = await everything()
  expect(Number(earned.referrer.income)).toBeGreaterThan(Number(before.referrer.income))
  expect(earned.stock).toEqual(before.stock.map(num => num - 1))

  for (const { id } of bought!.detail!) {
    const wanted = { order_detail_id: id, type: '1', is_receipt: 1, reason: '质量问题', pic_list: [] }
    expect((await ask(orderApi.requestRefund, wanted, phone)).code).toBe(0)
    vi.setSystemTime(Date.now() + 10_000)
    const { data } = await ask(orderApi.refund, { order_detail_id: id }, phone)
    await ask(orderApi.sendBack, { id: data.detail.id, express: '云雀快运', express_no: 'YQ20260102' }, phone)
    vi.setSystemTime(Date.now() + 10_000)
    expect((await ask(orderApi.refund, { order_detail_id: id }, phone)).data.detail.status_text).toBe('已退款')
  }
  expect(await everything()).toEqual(before)
  vi.useRealTimers()
})
