import { change, deal, endpoint, type PageOf } from './endpoint'

/** `amount` takes a fixed sum off the price, every other type a percentage. */
export const CouponType = { discount: 1, amount: 2 } as const

/** A coupon that the shopper can take. */
export interface OfferedCoupon {
  id: number
  name: string
  /** A `CouponType`. */
  type: number
  sub_price: string
  discount: number | string
  min_price: string
  /** 1: valid for `expire_day` days after taking; 2: from `begin_at` to `end_at`. */
  expire_type: number
  expire_day: number
  begin_at: string
  end_at: string
  is_receive: number
}

/** A coupon that the member owns. */
export interface UserCoupon {
  id: number
  type: number
  discount: number | string
  sub_price: string
  coupon_min_price?: string
  /** In the order forms of stores, which leave it out of `coupon_data`. */
  expire_type?: number
  coupon_data: Omit<OfferedCoupon, 'id' | 'is_receive' | 'type'>
  expire_at: string
  is_use: number
  coupon?: { is_giving: number }
}

/** Another member, looked up before something is given. */
export interface MemberFound {
  id: number
  nickname: string
  avatar_url?: string
}

export const couponApi = {
  offers: endpoint<void, { list: OfferedCoupon[] }>('api/coupon/list'),
  /** `receive_type`: 2 on a goods page, 3 elsewhere. */
  receive: change<{ coupon_id: number; receive_type: 2 | 3 }>('api/coupon/receive'),
  /** `status` 0: still usable; 2: used or expired. */
  list: endpoint<{ page: number; status: 0 | 2 }, PageOf<UserCoupon>>('api/coupon/user-coupon-list'),
  findMember: endpoint<{ user_id: string } | { mobile: string }, MemberFound>('api/user/get-user'),
  give: deal<{ user_id: string; user_coupon_id: number }, null>('api/user/coupon-transfer'),
}
