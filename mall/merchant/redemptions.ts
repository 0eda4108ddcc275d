import { bookingApi } from '../../src/server/booking.ts'
import { clerkApi, type ClerkRecord, type Redemption, RedemptionType } from '../../src/server/clerk.ts'
import { OrderStatus } from '../../src/server/order.ts'
import { storeApi } from '../../src/server/store.ts'
import { answer, pageOf, sharedList, type Visit } from '../answer.ts'
import { stores } from '../data/stores.ts'
import { redeemOrder } from '../local-stores/store-orders.ts'
import type { Member } from '../members.ts'
import { total } from '../money.ts'
import { shopOrders, type KeptOrder } from '../orders.ts'
import { requireClerk } from './clerks.ts'
import { redeemCoupons, usedBefore } from './e-coupons.ts'

interface KeptRedemption extends Redemption {
  /** The clerk's id. */
  clerk: number
}

const recordOf = ({ order_no, total_pay_price, confirm_at }: KeptOrder): Redemption => ({
  order_no,
  order_money: total_pay_price,
  check_time: confirm_at,
})

/** All redeemed codes, newest first. Those from before today belong to the first member. */
const redemptions = sharedList<KeptRedemption>(() =>
  [
    ...shopOrders()
      .filter(
        ({ is_offline, status, store_data, atCounter }) =>
          is_offline === 1 && status === OrderStatus.received && store_data?.type === 'o2o' && !atCounter,
      )
      .map(recordOf),
    ...usedBefore(),
  ].map(redemption => ({ ...redemption, clerk: 1 })),
)

/** Redeems the code of an order or of electronic coupons, once. */
function redeem({ code }: { code: string | number }, visit: Visit) {
  const { id } = requireClerk(visit.member)
  // The list is made from redeemed orders at first use. After this order's change it would contain the order twice.
  const earlier = redemptions()
  const record = redeemCoupons(visit.member, String(code)) ?? recordOf(redeemOrder(visit.member, String(code)))
  earlier.unshift({ ...record, clerk: id })
  visit.msg = '核销成功'
  return null
}
answer(clerkApi.redeem, redeem)
answer(clerkApi.redeemByLink, redeem)
answer(bookingApi.redeem, redeem)

function clerkRecordOf(member: Member): ClerkRecord & { orders: KeptRedemption[]; coupons: KeptRedemption[] } {
  const { id, nickname: name, avatar: avatar_url } = requireClerk(member)
  const own = redemptions().filter(({ clerk }) => clerk === id)
  const orders = own.filter(({ order_no }) => order_no)
  const ownStores = stores.filter(({ clerks }) => clerks.includes(id))
  return {
    check_data: {
      name,
      avatar_url,
      order_amount: total(orders, ({ order_money = 0 }) => order_money),
      order_number: orders.length,
    },
    store_data: { name: ownStores.length > 1 ? `${ownStores[0]!.name}等${ownStores.length}家` : ownStores[0]!.name },
    orders,
    coupons: own.filter(({ ecoupon_name }) => ecoupon_name),
  }
}

answer(clerkApi.info, ({ page, from }, { member }) => {
  const { orders, coupons, ...clerk } = clerkRecordOf(member)
  return { ...clerk, ...pageOf(Number(from) === RedemptionType.eCoupons ? coupons : orders, page) }
})

answer(storeApi.clerkRecord, ({ page }, { member }) => {
  const { orders, store_data, check_data } = clerkRecordOf(member)
  const { avatar_url, ...clerkData } = check_data
  const rows = orders.map(({ order_no = '', order_money = '', check_time }) => ({
    order: { order_no, total_pay_price: order_money },
    check_time,
  }))
  return { avatar_url, check_data: clerkData, store_data, ...pageOf(rows, page) }
})
