import type { UserECoupon } from '@/server/e-coupon'

/** The states of the member's coupons, as pages name them to one another; the mall coupon-state from 0. */
export const CouponState = { inactive: -1, active: 0, used: 1, expired: 2 } as const
export type CouponState = (typeof CouponState)[keyof typeof CouponState]
export const states = ['未激活', '已激活', '已兑换', '已过期'] as const

/** A coupon in the wallet, in the state that was asked for: one kind may stand in several. */
export type OwnedCoupon = UserECoupon & { status: CouponState }

/** The mall may leave coupon-state out. */
export const countOf = (coupon: Partial<UserECoupon>, what: 'receive' | 'active' | 'used' | 'expired') =>
  Number(coupon[`${what}_amount`]) || 0

/** How many coupons can be activated or given away. */
export const available = (coupon: Partial<UserECoupon>, status: CouponState) =>
  countOf(coupon, status === CouponState.inactive ? 'receive' : 'active')
