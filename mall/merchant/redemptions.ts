import { bookingApi } from '../../src/server/booking.ts'
import { clerkApi, type ClerkRecord, type Redemption, RedemptionType } from '../../src/server/clerk.ts'
import { OrderStatus } from '../../src/server/order.ts'
import { storeApi } from '../../src/server/store.ts'
import { answer, pageOf, sharedList, type Visit } from '../answer.ts'
import { redeemOrder } from '../local-stores/store-orders.ts'
import { stores } from '../data/stores.ts'
import type { Member } from '../members.ts'
import { total } from '../money.ts'
import { shopOrders, type KeptOrder } from '../orders.ts'
import { requireClerk } from './clerks.ts'
import { redeemCoupons, usedBefore } from './e-coupons.ts'

interface Done extends Redemption {
  /** The clerk's id. */
  clerk: number
}

const recordOf = ({ order_no, total_pay_price, confirm_at }: KeptOrder): Redemption => ({
  order_no,
  order_money: total_pay_price,
  check_time: confirm_at,
})

/** All redeemed codes, newest first. Those from before today belong to the first member. */
const done = sharedList<Done>(() =>
  [
    ...shopOrders()
      .filter(
        ({ is_offline, status, store_data }) =>
          is_offline === 1 && status === OrderStatus.received && store_data?.type === 'o2o',
      )
      .map(recordOf),
    ...usedBefore(),
  ].map(one => ({ ...one, clerk: 1 })),
)

/** Redeems the code of an order or of electronic coupons, once. */
function redeem({ code }: { code: string | number }, visit: Visit) {
  const { id } = requireClerk(visit.member)
  const before = done()
  const record = redeemCoupons(visit.member, String(code)) ?? recordOf(redeemOrder(visit.member, String(code)))
  before.unshift({ ...record, clerk: id })
  visit.msg = '核销成功'
  return null
}
answer(clerkApi.redeem, redeem, 'POST')
answer(clerkApi.redeemByLink, redeem, 'GET')
answer(bookingApi.redeem, redeem)

function deskOf(member: Member): ClerkRecord & { orders: Done[]; coupons: Done[] } {
  const { id, nickname: name, avatar: avatar_url } = requireClerk(member)
  const mine = done().filter(one => one.clerk === id)
  const orders = mine.filter(one => one.order_no)
  const places = stores.filter(({ clerks }) => clerks.includes(id))
  return {
    check_data: {
      name,
      avatar_url,
      order_amount: total(orders, ({ order_money = 0 }) => order_money),
      order_number: orders.length,
    },
    store_data: { name: places.length > 1 ? `${places[0]!.name}等${places.length}家` : places[0]!.name },
    orders,
    coupons: mine.filter(one => one.ecoupon_name),
  }
}

answer(clerkApi.info, ({ page, from }, { member }) => {
  const { orders, coupons, ...desk } = deskOf(member)
  return { ...desk, ...pageOf(Number(from) === RedemptionType.eCoupons ? coupons : orders, page) }
})

answer(storeApi.clerkRecord, ({ page }, { member }) => {
  const { orders, store_data, check_data } = deskOf(member)
  const { avatar_url, ...clerkData } = check_data
  const rows = orders.map(({ order_no = '', order_money = '', check_time }) => ({
    order: { order_no, total_pay_price: order_money },
    check_time,
  }))
  return { avatar_url, check_data: clerkData, store_data, ...pageOf(rows, page) }
})
