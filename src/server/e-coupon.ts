import { deal, endpoint, type PageOf } from './endpoint'
import type { PayData, PaymentPayload, PaymentRequest } from './payment'

/** A member's electronic coupons of one kind, counted by state. */
export interface UserECoupon {
  id: number
  e_coupon_id: number
  coupon_name: string
  pic: string
  /** The price for activating one. */
  price: string
  rules: string
  /** The store that accepts it. Some malls leave it out. */
  store_id?: number
  use_begin_time: string
  use_end_time: string
  last_used_time?: string
  /** Not activated yet. */
  receive_amount?: number | string
  /** Activated, but not used. */
  active_amount?: number | string
  used_amount?: number | string
  expired_amount?: number | string
  /** Above 0: only for this member. */
  is_proper?: number
  avatar_url?: string
  nickname?: string
  user_id?: number
}

/** An electronic coupon on offer. */
export interface ECoupon {
  id: number
  name: string
  pic: string
  /** Absent or 0: free. */
  price?: number | string
  receive_begin_time: string
  receive_end_time: string
  /** The number left. Absent means none. */
  amount?: number | string
  /** The unit of counts: 1 pieces, 2 sets. */
  pieces_type: number
  /** The claimed share, in percent. */
  receive_percent: number | string
}

/** The coupons behind a code. */
export interface ECouponApproval {
  code: string
  eCoupon?: { pic: string; name: string }
  price?: number | string
  user?: { nickname: string; mobile: string }
  amount: number | string
}

/** The lists of a member's coupons. */
export const ECouponStatus = { inactive: 0, active: 1, used: 2, expired: 3 } as const

/** `receive_status` that asks for the coupons which can be claimed now. */
export const CLAIMABLE = 1

/** Electronic coupons. */
export const eCouponApi = {
  /** `status` is an `ECouponStatus`. */
  list: endpoint<{ status: number; page: number; limit: number }, PageOf<UserECoupon>>(
    'plugin/e_coupon/api/user-coupon/get-list',
  ),
  /** The mall's name for electronic coupons. It applies only with a `payed_url`. */
  settings: endpoint<void, { customize_name?: string; payed_url?: string }>('plugin/e_coupon/api/coupon/setting'),
  /** Places an order for activating coupons. */
  submit: deal<{ user_e_coupon_id: number; number: number }, { order_id: number }>(
    'plugin/e_coupon/api/order/do-submit-order',
  ),
  toPay: endpoint<{ id: string }, PayData>('plugin/e_coupon/api/order/to-pay'),
  pay: deal<PaymentRequest, PaymentPayload>('plugin/e_coupon/api/order/do-pay'),
  /** The code for a clerk, as a picture. */
  code: endpoint<{ user_e_coupon_id: number; amount: number }, string>('plugin/e_coupon/api/qrcode/create'),
  approval: endpoint<{ code: string }, ECouponApproval>('plugin/e_coupon/api/approval/detail'),

  findMember: endpoint<{ id: string }, { nickname: string }>('plugin/e_coupon/api/user/detail'),
  /** `status`: the `ECouponStatus` of the coupons to give. */
  give: deal<{ e_coupon_id: number; receiver_user_id: number; status: 0 | 1; amount: number }, null>(
    'plugin/e_coupon/api/user-coupon/give',
  ),

  advertisements: endpoint<void, { list: { pic_url: string }[] }>('plugin/e_coupon/api/ad/get-list'),
  offers: endpoint<{ receive_status: typeof CLAIMABLE; page: number; limit: number }, PageOf<ECoupon>>(
    'plugin/e_coupon/api/coupon/get-list',
  ),
  receive: deal<{ e_coupon_id: number }, null>('plugin/e_coupon/api/user-coupon/receive'),
}
