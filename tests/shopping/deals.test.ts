import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { addresses } from '../../mall/addresses'
import { groupOffers } from '../../mall/booking/offers'
import { questions, today } from '../../mall/booking/services'
import { chains } from '../../mall/chains/chains'
import { DAY, dayText, MINUTE, now, startOfDay, startOfWeek } from '../../mall/clock'
import { stores } from '../../mall/data/stores'
import { findGoods } from '../../mall/goods'
import { holding, move } from '../../mall/ledger'
import { storeOf } from '../../mall/local-stores/stores'
import { activities } from '../../mall/lucky-draw/activities'
import { findMember, members } from '../../mall/members'
import { merchants } from '../../mall/merchants'
import { findOrder, type KeptOrder, orders, setStatus } from '../../mall/orders'
import { bookingApi } from '../../src/server/booking'
import { chainApi, CANCELLED_BY_SELLER } from '../../src/server/chain'
import { incomeApi } from '../../src/server/distribution'
import { groupBuyApi } from '../../src/server/group-buy'
import { groupDrawApi } from '../../src/server/group-draw'
import { orderApi, OrderStatus } from '../../src/server/order'
import { paymentApi } from '../../src/server/payment'
import { storeApi } from '../../src/server/store'
import { say } from '../chains/say'

// Tomorrow at noon, because shareholders are paid at midnight.
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.setSystemTime((startOfDay() + 1.5 * DAY) * 1000)
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

const [referrer, buyer] = [findMember('13800000001')!, findMember('13800000002')!]
const pass = (seconds: number) => void vi.setSystemTime(Date.now() + seconds * 1000)

/** The balances of all members and sellers in cents, and the sums that the buyer's referrer sees. */
async function everything() {
  const { data } = await say(referrer, incomeApi.info, undefined)
  const all = [...members, ...merchants, ...stores]
  const held = all.map(who => ['balance', 'score', 'income'].map(account => Math.round(holding(who, account) * 100)))
  return { held, read: { ...data, yesterday_income: undefined } }
}

const oneOf = (id: number) => ({ id, goods_attr_id: findGoods(id).skus[0]!.id, num: 1, cart_id: 0 })
const ask = (id: number) => ({
  list: [{ mch_id: 0, goods_list: [oneOf(id)], use_coupon_list: [], remark: '', delivery: [{ send_type: 'express' }] }],
  user_address_id: 1,
  use_score: 0,
  deduct_currencies: [],
})

/** Refunds the first line of an order, as the buyer requests and the seller accepts it. */
async function claim({ detail }: KeptOrder) {
  const reason = { is_receipt: 1, reason: '不想要了', remark: '', refund_price: '', refund_type: 0 }
  const wish = { order_detail_id: detail![0]!.id, type: '0', ...reason, pic_list: ['proof.png'] }
  expect((await say(buyer, orderApi.requestRefund, wish as never)).msg).toBe('提交成功')
  pass(10)
}

const grouped = groupOffers()[0]!.group_buy_goods.goods_id
const drawn = activities[4]!
const service = 281

interface Deal {
  deal: string
  place: () => Promise<{ data: { order_id?: number } }>
  /** What leads to the refund. */
  end: (bought: KeptOrder) => unknown
  /** Takes days, so orders that are under way are completed first. */
  isSlow?: true
  /** Other members buy, too, so only the buyer's balances are compared. */
  hasCompany?: true
  /** What the buyer may keep afterwards. */
  gains?: string
}

it.each<Deal>([
  {
    deal: 'an order that is received',
    place: () => say(buyer, orderApi.submit, ask(1) as never),
    end(bought) {
      setStatus(bought, OrderStatus.received)
      return claim(bought)
    },
  },
  {
    deal: 'a group buy without other members',
    place: () => say(buyer, groupBuyApi.submit, { ...ask(grouped), active_id: '' } as never),
    end: () => pass(DAY + MINUTE),
    isSlow: true,
  },
  {
    deal: 'a draw that is lost',
    place: () =>
      say(buyer, groupDrawApi.submit, {
        ...ask(drawn.goods.id),
        attend_type: '1',
        activity_id: `${drawn.id}`,
      } as never),
    end() {
      vi.spyOn(Math, 'random').mockReturnValue(0.999)
      pass(5 * MINUTE)
    },
    gains: drawn.fail_attend_prize,
    hasCompany: true,
  },
  {
    deal: 'a service that was rendered',
    place() {
      const form = questions().map((field, at) => ({ ...field, value: [today(), '下午', ''][at] }))
      const list = [
        { ...ask(service).list[0], store_id: storeOf(service).id, goods_list: [{ ...oneOf(service), form }] },
      ]
      return say(buyer, bookingApi.submit, { ...ask(service), list, type: 1 } as never)
    },
    end(bought) {
      setStatus(bought, OrderStatus.received)
      return claim(bought)
    },
  },
  {
    deal: 'goods of a member who takes the order back',
    place() {
      const chain = chains().find(({ owner, delivery }) => owner !== buyer.id && delivery.open_postage)!
      const list = [{ goods_list: [oneOf(chain.goods[0]!.goods.id)], remark: '', send_type: 'express' }]
      return say(buyer, chainApi.submit, { list, relay_id: chain.id, store_id: 0, user_address_id: 1 } as never)
    },
    end: ({ seller, detail }) =>
      say(seller() as typeof buyer, orderApi.requestRefund, {
        order_detail_id: detail![0]!.id,
        reason: CANCELLED_BY_SELLER,
      } as never),
  },
])('$deal: a refund restores all balances', async ({ place, end, isSlow, hasCompany, gains = 0 }) => {
  buyer.paymentPassword = '123456'
  addresses(buyer).splice(0, 9, ...addresses(referrer))
  move(buyer, 'balance', 2000, '余额充值', 'recharge')
  if (isSlow) {
    await everything()
    // Continues on a Tuesday, because some payments are made every Monday. Others are made on the first of a month.
    const tuesday = startOfWeek(now() + 16 * DAY) + 8.5 * DAY
    vi.setSystemTime((tuesday + (dayText(tuesday + DAY).endsWith('-01') ? DAY : 0)) * 1000)
  }
  await everything()
  const before = await everything()
  const { data } = await place()
  const bought = findOrder(buyer, data.order_id!)
  const pay = { union_id: bought.id, pay_type: 'balance', transaction_password: '123456' }
  expect((await say(buyer, paymentApi.pay, pay as never)).msg).toBe('ok')
  expect(await everything()).not.toEqual(before)

  await end(bought)
  const at = members.indexOf(buyer)
  before.held[at]![0]! += Math.round(Number(gains) * 100)
  const after = await everything()
  if (hasCompany) expect(after.held[at]).toEqual(before.held[at])
  else expect(after).toEqual(before)
})

it('refuses everything that would give money or products for free', async () => {
  buyer.paymentPassword = '123456'
  addresses(buyer).splice(0, 9, ...addresses(referrer))
  const store = stores[0]!
  const counter = 90_000 + store.id
  const bill = (goods_list: object[], money: string) => {
    const list = [{ mch_id: 0, goods_list, use_coupon_list: [], delivery: [{ send_type: 'offline' }] }]
    return say(buyer, storeApi.payAtCounter, { ...ask(1), list, money, pay_type: 'cash' } as never)
  }
  const cheap = ask(grouped)
  cheap.list[0]!.goods_list.push(oneOf(1))
  const refused = [
    await bill([oneOf(counter), oneOf(1)], '0.01'),
    await say(buyer, groupBuyApi.submit, { ...cheap, active_id: '' } as never),
    await say(buyer, storeApi.submit, ask(drawn.goods.id) as never),
    await say(buyer, orderApi.submit, ask(drawn.goods.id) as never),
  ]
  expect(refused.map(({ code }) => code)).toEqual([1, 1, 1, 1])

  // Cash is refunded in cash, and gives no commission.
  await everything()
  const before = await everything()
  expect((await bill([oneOf(counter)], '50000')).msg).toBe('ok')
  const [bought] = orders(buyer)
  setStatus(bought!, OrderStatus.received)
  await claim(bought!)
  expect(await everything()).toEqual(before)
  expect(bought!.status).toBe(OrderStatus.refunded)
})
