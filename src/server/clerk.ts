import { change, deal, endpoint, type PageOf } from './endpoint'

/** By what a store knows its clerks. */
export interface ClerkName {
  name: string
  mobile: string
}

/** A clerk, the store, and how much they have written off there. */
export interface ClerkRecord {
  check_data: { name: string; avatar_url?: string; order_amount: number | string; order_number: number | string }
  /** Absent for whoever works for the mall itself. */
  store_data?: { name: string }
}

/** What a clerk has written off: an order, or an electronic coupon. */
export interface WriteOff {
  check_time: string
  order_no?: string
  order_money?: string
  ecoupon_name?: string
  ecoupon_pic?: string
  commission?: string
}

/** Clerks, who write off what customers show them: the mall's sub-group "plugin.clerk_user". */
export const clerkApi = {
  login: change<ClerkName, { check_id: number }>('plugin/clerk_user/api/clerk-user/login'),
  /** `from` 1: orders; 2: electronic coupons. */
  info: endpoint<{ page: number; from: 1 | 2 }, ClerkRecord & PageOf<WriteOff>>(
    'plugin/clerk_user/api/clerk-user/index',
  ),
  writeOff: deal<{ code: string }, null>('plugin/clerk_user/api/clerk-user/clerk'),
  /** GET at the same address: the code came with a link. */
  writeOffByLink: deal<{ code: string }, null>('plugin/clerk_user/api/clerk-user/clerk', 'GET'),
}
