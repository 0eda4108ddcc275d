import { deal, endpoint, type PageOf } from './endpoint'
import type { PayData, PaymentPayload, PaymentRequest } from './payment'

/** How many of one electronic coupon a member has, and what has become of them. */
export interface UserECoupon {
  id: number
  e_coupon_id: number
  coupon_name: string
  pic: string
  /** What it costs to activate one. */
  price: string
  rules: string
  /** The store that takes it, where the mall names one. */
  store_id?: number
  use_begin_time: string
  use_end_time: string
  last_used_time?: string
  /** Received and not activated yet. */
  receive_amount?: number | string
  /** Activated and not used yet. */
  active_amount?: number | string
  used_amount?: number | string
  expired_amount?: number | string
  /** Above 0: for this member alone. */
  is_proper?: number
  avatar_url?: string
  nickname?: string
  user_id?: number
}

/** An electronic coupon that members can take. */
export interface ECoupon {
  id: number
  name: string
  pic: string
  /** Absent or 0: it is free. */
  price?: number | string
  receive_begin_time: string
  receive_end_time: string
  /** None are left without it. */
  amount?: number | string
  /** 1: counted in pieces; 2: in sets. */
  pieces_type: number
  /** How much of it is taken, in percent. */
  receive_percent: number | string
}

/** What a write-off code stands for. */
export interface ECouponApproval {
  code: string
  eCoupon?: { pic: string; name: string }
  price?: number | string
  user?: { nickname: string; mobile: string }
  amount: number | string
}

/** The lists of a member's coupons. */
export const ECouponStatus = { inactive: 0, active: 1, used: 2, expired: 3 } as const

/** Electronic coupons: the mall's sub-group "plugin.e_coupon". */
export const eCouponApi = {
  /** `status` is an `ECouponStatus`. */
  list: endpoint<{ status: number; page: number; limit: number }, PageOf<UserECoupon>>(
    'plugin/e_coupon/api/user-coupon/get-list',
  ),
  /** The mall's own name for them counts only with a `payed_url`. */
  settings: endpoint<void, { customize_name?: string; payed_url?: string }>('plugin/e_coupon/api/coupon/setting'),
  /** Orders the activation of some. */
  submit: deal<{ user_e_coupon_id: number; number: number }, { order_id: number }>(
    'plugin/e_coupon/api/order/do-submit-order',
  ),
  toPay: endpoint<{ id: string }, PayData>('plugin/e_coupon/api/order/to-pay'),
  pay: deal<PaymentRequest, PaymentPayload>('plugin/e_coupon/api/order/do-pay'),
  /** The picture of a code that a clerk can scan. */
  code: endpoint<{ user_e_coupon_id: number; amount: number }, string>('plugin/e_coupon/api/qrcode/create'),
  approval: endpoint<{ code: string }, ECouponApproval>('plugin/e_coupon/api/approval/detail'),

  findMember: endpoint<{ id: string }, { nickname: string }>('plugin/e_coupon/api/user/detail'),
  /** `status`: the `ECouponStatus` of the coupons to give. */
  give: deal<{ e_coupon_id: number; receiver_user_id: number; status: 0 | 1; amount: number }, null>(
    'plugin/e_coupon/api/user-coupon/give',
  ),

  advertisements: endpoint<void, { list: { pic_url: string }[] }>('plugin/e_coupon/api/ad/get-list'),
  offers: endpoint<{ receive_status: 1; page: number; limit: number }, PageOf<ECoupon>>(
    'plugin/e_coupon/api/coupon/get-list',
  ),
  receive: deal<{ e_coupon_id: number }, null>('plugin/e_coupon/api/user-coupon/receive'),
}
