import type { UserECoupon } from '@/server/e-coupon'

/** The state of a member's coupons in the addresses of pages. Requests have other numbers: an `ECouponStatus`. */
export const CouponState = { inactive: -1, activated: 0, used: 1, expired: 2 } as const
export type CouponState = (typeof CouponState)[keyof typeof CouponState]
/** The names of the states, in their order. */
export const states = ['未激活', '已激活', '已兑换', '已过期'] as const

/** A member's coupons of one kind that are in one state. The same kind may stand in several tabs. */
export type OwnedCoupon = UserECoupon & { status: CouponState }

/** How many of the coupons are in a state; `receive` counts the inactive ones. The mall may leave a count out. */
export const countOf = (coupon: Partial<UserECoupon>, state: 'receive' | 'active' | 'used' | 'expired') =>
  Number(coupon[`${state}_amount`]) || 0

/** How many coupons can be activated or given away. */
export const available = (coupon: Partial<UserECoupon>, status: CouponState) =>
  countOf(coupon, status === CouponState.inactive ? 'receive' : 'active')
