import type { Address } from './address'
import type { UserCoupon } from './coupon'
import { bothWays, change, deal, endpoint, type PageOf, posted, type TextCode } from './endpoint'
import type { PayData } from './payment'
import type { RefundData, RefundDetail, RefundEntry, RefundRequest, ReturnShipment } from './refund'

/** A product that is handed over to an order form. */
export interface OrderLine {
  id: number
  goods_attr_id: number
  num: number
  /** Id of the cart line; 0 for products that are bought directly. */
  cart_id: number
  mch_id?: number
  /** Where the product was found, such as an album. */
  source?: object
}

export interface CouponUse {
  goods_id: number
  user_coupon_id: number
}

/** The part of an order that one merchant ships. */
export interface OrderStorePart {
  mch_id: number
  goods_list: OrderLine[]
  use_coupon_list: CouponUse[]
}

export interface OrderSubmitPart extends OrderStorePart {
  remark: string
  delivery: { send_type: TextCode }[]
}

/** The fields that every order form sends for a preview. */
export interface OrderAsk {
  list: OrderStorePart[]
  user_address_id: number
  /** 1: points pay a part. */
  use_score: number
  /** The codes of the currencies that pay a part. */
  deduct_currencies: string[]
}

export interface OrderSubmitAsk {
  list: OrderSubmitPart[]
  /** Absent for orders without a delivery. */
  user_address_id?: number
  use_score: number
  deduct_currencies: string[]
  /** What led to the purchase: "short_video" or "course", else empty. For a video its id and its author follow. */
  sign: string
  related_id: string
  related_user_id: string
  /** The contest that the purchase counts for; an empty text without one. */
  pk_info: { share_user_id: string; activity_id: string } | ''
}

export interface PreviewLine {
  id: number
  name: string
  num: number
  unit_price: string
  goods_attr: { pic_url: string; cover_pic: string }
  attr_list: { attr_name: string }[]
}

/** The lines of one product, and the coupons for it. */
export interface PreviewGroup {
  goods_id: number
  goods_list: PreviewLine[]
  coupon_list: UserCoupon[]
  /** The coupon that the mall has applied; 0: none. */
  usable_user_coupon_id: number
  /** `coupon_error` is shown in place of the coupon's name. */
  coupon?: { coupon_error?: string }
  total_price: string
}

export interface PreviewPart {
  mch_id: number
  same_goods_list: PreviewGroup[]
  delivery?: { send_type: TextCode }
  express_price: string
  /** What large orders save (满额减免). */
  total_full_relief_price: string
  total_price: string
  score: { use: boolean; deduction_price: string }
  /** One more record for each currency, named by its code: { used_deduct_money }. */
  [currency: string]: unknown
}

export interface OrderPreview {
  list: PreviewPart[]
  /** 0: the buyer has to bind a phone number first. */
  is_auth_phone: number
  currency_list: { code: string; name: string; logo: string }[]
  /** 1: points can pay a part. */
  score_enable: number
  /** An empty list when the buyer has no address. */
  user_address: Address | []
  total_price: string
}

/** A new order waits in a queue at the mall. `token` and `queue_id` ask for its payment data. */
export interface OrderSubmitResult {
  token: string
  queue_id: number
  order_id: number
}

/** One product of an order, with the status of its refund. */
export interface OrderItem {
  id: number
  goods_id: number
  num: number
  goods_info: {
    name: string
    pic_url: string
    attr_list: { attr_name: string }[]
    total_original_price: string
    num: number
    /** 1: a refund is under way. */
    is_refund?: number
  }
  /** A `RefundStatus`. */
  refund_status: number
  /** 0 until a refund is requested, and after a refusal. */
  diy_refund_status: number
  /** What was bought: "booking" for a service, "e_coupon" for an electronic coupon. */
  sign: string
}

/** `courier`: with a tracking number; `other`: as described in `express_content`. */
export const ParcelType = { courier: 1, other: 2 } as const

export interface OrderExpress {
  id: number
  /** A `ParcelType`. */
  send_type: number
  express_no: string
  express_code?: string
  express: string
  mobile: string
  express_content: string
}

export const OrderStatus = {
  unpaid: 0,
  unsent: 1,
  sent: 2,
  received: 3,
  cancelling: 4,
  cancelled: 5,
  inRefund: 6,
  refunded: 7,
  /** Complete: no review is awaited, unlike in `received`. */
  done: 8,
} as const
export type OrderStatus = (typeof OrderStatus)[keyof typeof OrderStatus]

/** The source of orders, products and refunds that the supply chain handles. */
export const SUPPLY_CHAIN = 'vure_dedu'

/** Status in the address of an order list that shows all orders. */
export const ALL_ORDERS = -1

/** The status of the refund for one product of an order. */
export const RefundStatus = {
  none: 0,
  underWay: 1,
  requested: 10,
  approved: 11,
  awaitingReturn: 12,
  refunded: 20,
  refused: 21,
} as const

/** Final states of an order. */
export const endedOrders: readonly number[] = [OrderStatus.cancelled, OrderStatus.refunded, OrderStatus.done]

/** States of refunds that aren't finished. */
export const openRefunds: readonly number[] = [
  RefundStatus.requested,
  RefundStatus.approved,
  RefundStatus.awaitingReturn,
]

/** An order. Without `detailExpress` it has one parcel, whose fields are in the order itself. */
export interface Order extends Partial<Omit<OrderExpress, 'id' | 'mobile'>> {
  id: number
  order_no: string
  status: OrderStatus
  status_text: string
  created_at: string
  pay_at: string
  send_at: string
  confirm_at: string
  cancel_at: string
  name: string
  mobile: string
  address: string
  /** 1: picked up at a store. */
  is_offline: number
  send_type_text: string
  remark: string
  total_goods_original_price: string
  member_deduction_price_total: string
  score_deduction_price: string
  coupon_discount_price: string
  express_price: string
  /** A random reduction. */
  order_rand_amount: string
  total_pay_price: string
  /** `SUPPLY_CHAIN` if the supply chain handles the order. */
  order_source: string
  /** The seller: a local store ("o2o") or a merchant ("mch"). */
  store_data?: { id: number; mch_id: number; name: string; logo_img: string; type: 'o2o' | 'mch' }
  /** The products, in lists of orders. */
  detail?: OrderItem[]
  /** The products, in the record of a single order. */
  order_goods_list?: OrderItem[]
  detailExpress?: OrderExpress[]
}

export interface OrderListAsk {
  /** All orders if empty. */
  status: number | ''
  /** For group buys: `GroupStatus.open` or `GroupStatus.complete`. */
  active_status?: 1 | 2
  page: number
  limit: number
}

/** A buyer's reviews of the products in an order. */
export interface OrderReview {
  order_id: number
  commentData: { order_detail_id: number; grade_level: number; content: string; pic_list: string[] }[]
}

/** An application for a higher member level. */
export interface MemberLevelApplication {
  name: string
  mobile: string
  remark: string
  goods_id: string
  member_level: string
}

export interface MemberLevelReview {
  /** A `ReviewStatus`. */
  check: number
  /** The reason for a refusal. */
  refuse: string
  member_level: number
}

/** The order as the mall's own order form sends it, with fields that other forms lack. */
export interface MallOrderAsk extends OrderSubmitAsk {
  fundraising_id: string
  course_data: { activity_id: number; course_list: number[] }
  content_id?: string
}

export const orderApi = {
  preview: posted<OrderAsk & { fundraising_id?: string }, OrderPreview>('api/order/to-submit-order'),
  submit: deal<MallOrderAsk, OrderSubmitResult>('api/order/do-submit-order'),
  submitDonation: deal<MallOrderAsk, OrderSubmitResult>('plugin/fundraising/api/user/order-submit'),
  /** Refuses products that this member may not buy. */
  checkMemberLevel: endpoint<{ goods_id: number; nums: number }, null>('api/order/check-goods-member-permission'),
  checkLimits: endpoint<{ goods_id: number; nums: number }, null>('api/order/check-buy-nums'),
  list: posted<OrderListAsk, PageOf<Order>>('api/order/list'),
  detail: bothWays(posted<{ id: number }, { detail: Order }>('api/order/detail')),
  /** Payment data, either for the queue id of a new order or for the id of an unpaid one. */
  toPay: endpoint<{ token: string; queue_id: string; id: string }, PayData>('api/order/to-pay'),
  /** Whether a payment through another app has arrived. */
  isPaid: posted<{ payment_order_union_id: number }, { is_pay: number }>('api/payment/get-is-pay'),
  cancel: change<{ order_id: number }>('api/order/cancel'),
  remove: change<{ order_id: number }>('api/order/delete'),
  confirm: change<{ order_id: number }>('api/order/confirm'),
  remindSend: change<{ order_id: number }>('api/order/remind-send'),
  review: change<OrderReview>('api/order/comment'),
  refunds: posted<{ page: number; limit: number }, PageOf<RefundEntry>>('api/order/refund-list'),
  refundOptions: posted<{ order_detail_id: number }, { detail: RefundData }>('api/order/to-refund-submit'),
  requestRefund: change<RefundRequest>('api/order/do-refund-submit'),
  refund: endpoint<{ order_detail_id: number }, { detail: RefundDetail }>('api/order/refund-detail'),
  couriers: endpoint<void, { list: { name: string }[] }>('api/order/express-list'),
  sendBack: change<ReturnShipment>('api/order/refund-send'),
  applyForLevel: change<MemberLevelApplication>('api/identity/upgrade-member-level'),
  /** The latest application, or nothing. Each mall has its own address for this. */
  levelApplication: endpoint<void, MemberLevelReview | null>(
    import.meta.env.MALL_LEVEL_REVIEW_PATH || 'api/identity/member-level-apply-last',
  ),
}
