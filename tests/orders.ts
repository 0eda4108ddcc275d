import { findMember } from '../mall/members'
import { type KeptOrder, orders } from '../mall/orders'

/**
 * The nth order that a member has placed. Everybody begins with one that is on its way, to pay, to send, to review, done,
 * cancelled, booked, and one from the supply chain.
 */
export const orderOf = (mobile: string, nth: number): KeptOrder =>
  orders(findMember(mobile)!).toSorted((one, other) => one.id - other.id)[nth - 1]!

export const orderId = (mobile: string, nth: number) => orderOf(mobile, nth).id

/** The first line of that order. */
export const lineId = (mobile: string, nth: number) => orderOf(mobile, nth).detail![0]!.id
