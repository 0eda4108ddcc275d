import { endpoint } from './endpoint'

/** A coupon that the shopper can take. */
export interface OfferedCoupon {
  id: number
  name: string
  /** 2: a fixed amount off; else a discount. */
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
  type: number | string
  discount: number | string
  sub_price: string
  coupon_min_price?: string
  coupon_data: Omit<OfferedCoupon, 'id' | 'is_receive' | 'type'>
  expire_at: string
  is_use: number
  coupon?: { is_giving: number }
}

export const coupon = {
  list: endpoint<void, { list: OfferedCoupon[] }>('api/coupon/list'),
  /** `receive_type`: 2 on a goods page, 3 elsewhere. */
  receive: endpoint<{ coupon_id: number; receive_type: 2 | 3 }, null>('api/coupon/receive'),
}
