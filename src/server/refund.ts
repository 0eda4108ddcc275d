import type { OrderItem } from './order'

/** The product to refund. */
export interface RefundGoods {
  name: string
  pic_url: string
  attr_list: { attr_group_name: string; attr_name: string }[]
}

/** The amount and the possible reasons of a refund. */
export interface RefundData {
  order_detail_id: number
  refund_price: string
  refund_reason_list: string[]
  goods_info: RefundGoods
}

export const RefundType = { refundOnly: 0, withReturn: 1, exchange: 2 } as const

/**
 * `is_receipt`, whether the goods have arrived, and `refund_type`, how they are returned, are indexes of the form's
 * options. Without a choice the first is -1 and the second 0.
 */
export interface RefundRequest {
  order_detail_id: number
  /** A `RefundType`, as text. */
  type: string
  is_receipt: string | number
  reason: string
  refund_price: string
  refund_type: string | number
  remark: string
  pic_list: string[]
}

export interface RefundEntry {
  order_detail_id: number
  status_text: string
  refund_price: string
  detail?: Pick<OrderItem, 'goods_info'>[]
}

export interface RefundDetail {
  id: number
  status_text: string
  /** `SUPPLY_CHAIN`: the supply chain handles the refund. */
  sign: string
  /** 0 until the buyer has returned the product. */
  is_send: number
  order_detail: { refund_status: number }
  express: string
  express_no: string
  /** Where the product is returned to. Absent while the merchant has named no address. */
  refund?: { address: string; mobile: string }
  goods_list: Pick<OrderItem, 'goods_info'>[]
  reason: string
  refund_price: string
  created_at: string
  order_no: string
}

export interface ReturnShipment {
  id: number
  express: string
  express_no: string
}
