import { findMember } from '../mall/members'
import { type KeptOrder, orders } from '../mall/orders'
import { OrderStatus } from '../src/server/order'

/**
 * A member's nth order, counted from 1. At first everybody has eight: shipped, unpaid, to be shipped, to be reviewed,
 * completed, cancelled, a booking, and one from the supply chain.
 */
export const orderOf = (mobile: string, nth: number): KeptOrder =>
  orders(findMember(mobile)!).toSorted((one, other) => one.id - other.id)[nth - 1]!

/** The second order, unpaid: the tests of a file share the members, and an earlier one may have paid it. */
export const unpaidOrder = (mobile: string, total_pay_price = '5.00') =>
  Object.assign(orderOf(mobile, 2), { total_pay_price, status: OrderStatus.unpaid })

export const orderId = (mobile: string, nth: number) => orderOf(mobile, nth).id

/** The first line of that order. */
export const lineId = (mobile: string, nth: number) => orderOf(mobile, nth).detail![0]!.id
