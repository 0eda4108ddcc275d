import { change, deal, type PageOf, posted } from './endpoint'

/** The name and number with which a clerk registers. */
export interface ClerkName {
  name: string
  mobile: string
}

/** A clerk with their store and totals. */
export interface ClerkRecord {
  check_data: { name: string; avatar_url?: string; order_amount: number | string; order_number: number | string }
  /** Missing for clerks of the mall itself. */
  store_data?: { name: string }
}

/** An order or electronic coupon that a clerk has redeemed. */
export interface Redemption {
  check_time: string
  order_no?: string
  order_money?: string
  ecoupon_name?: string
  ecoupon_pic?: string
  commission?: string
}

export const RedemptionType = { orders: 1, eCoupons: 2 } as const

/** Clerks redeem customers' codes. */
export const clerkApi = {
  login: change<ClerkName, { check_id: number }>('plugin/clerk_user/api/clerk-user/login'),
  /** `from` is a `RedemptionType`. */
  info: posted<{ page: number; from: 1 | 2 }, ClerkRecord & PageOf<Redemption>>(
    'plugin/clerk_user/api/clerk-user/index',
  ),
  redeem: deal<{ code: string }, null>('plugin/clerk_user/api/clerk-user/clerk'),
  /** For codes from a link. */
  redeemByLink: deal<{ code: string }, null>('plugin/clerk_user/api/clerk-user/clerk', 'GET'),
}
