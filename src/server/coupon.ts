import { bothWays, change, deal, endpoint, type PageOf, posted } from './endpoint'

/** `amount` takes a fixed sum off the price, every other type a percentage. */
export const CouponType = { discount: 1, amount: 2 } as const

/** Valid for `expire_day` days after it was taken, or from `begin_at` to `end_at`. */
export const ExpireType = { daysAfterTaking: 1, fixedPeriod: 2 } as const

/** A coupon on offer. */
export interface OfferedCoupon {
  id: number
  name: string
  /** A `CouponType`. */
  type: number
  sub_price: string
  /** The factor of the price: 0.85 is 15% off. */
  discount: number | string
  /** The least order amount. */
  min_price: string
  /** An `ExpireType`. */
  expire_type: number
  expire_day: number
  begin_at: string
  end_at: string
  /** 1: the member has taken it. */
  is_receive: number
}

/** A coupon in the member's wallet. */
export interface UserCoupon {
  id: number
  type: number
  discount: number | string
  sub_price: string
  coupon_min_price?: string
  /** For the order forms of local stores, the mall sends it here instead of in `coupon_data`. */
  expire_type?: number
  coupon_data: Omit<OfferedCoupon, 'id' | 'is_receive' | 'type'>
  expire_at: string
  /** 1: used. */
  is_use: number
  /** `is_giving` 1: can be given to another member. */
  coupon?: { is_giving: number }
}

/** A member found by id or mobile number, before a gift. */
export interface MemberFound {
  id: number
  nickname: string
  avatar_url?: string
}

/** `receive_type`: where the coupon was taken. */
export const ReceiveType = { product: 2, elsewhere: 3 } as const

/** `status` of the member's coupons: `over` are used or expired. */
export const WalletFilter = { usable: 0, over: 2 } as const

export const couponApi = {
  offers: endpoint<void, { list: OfferedCoupon[] }>('api/coupon/list'),
  receive: bothWays(change<{ coupon_id: number; receive_type: 2 | 3 }>('api/coupon/receive')),
  /** `status` is a `WalletFilter`. */
  list: endpoint<{ page: number; status: 0 | 2 }, PageOf<UserCoupon>>('api/coupon/user-coupon-list'),
  findMember: posted<{ user_id: string } | { mobile: string }, MemberFound>('api/user/get-user'),
  give: deal<{ user_id: string; user_coupon_id: number }, null>('api/user/coupon-transfer'),
}
