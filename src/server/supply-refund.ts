import { change, endpoint, posted } from './endpoint'
import type { RefundData } from './refund'
import type { Upload } from './upload'

export const SupplyRefundStatus = {
  failed: -1,
  unprocessed: 0,
  requested: 1,
  approved: 2,
  refused: 3,
  paid: 4,
} as const

export interface RefundOption {
  code: string | number
  name: string
}

/** The questions of the refund form, with their options. Questions without a list are left out. */
export interface SupplyRefundOptions {
  error?: string
  detail: Omit<RefundData, 'refund_reason_list'>
  refund: {
    reasonsType?: RefundOption[]
    serviceType?: RefundOption[]
    pickType?: RefundOption[]
    packageType?: RefundOption[]
    returnType?: RefundOption[]
    /** Whether the request needs pictures. */
    needVoucher?: boolean
  }
}

export interface SupplyRefundRequest {
  order_detail_id: number
  /** Addresses of the pictures, as JSON. */
  vouchers: string
  reasonsDescription: string
  reasonsTypeCode?: string | number
  serviceTypeCode?: string | number
  pickTypeCode?: string | number
  packageTypeCode?: string | number
  returnTypeCode?: string | number
}

/** Refunds for products of the supply chain. */
export const supplyRefundApi = {
  options: endpoint<{ order_detail_id: number }, SupplyRefundOptions>('plugin/vure_dedu/api/refund/to-refund-submit'),
  submit: change<SupplyRefundRequest>('plugin/vure_dedu/api/refund/do-refund-submit'),
  upload: posted<FormData, Upload>('plugin/vure_dedu/api/refund/upload'),
  detail: endpoint<
    { order_detail_id: number },
    {
      reasonsTypeCode: string
      /** In cents. */ goodsFee: number | string
      num: number
      /** The order's number. */
      orderSn3: string
      /** A `SupplyRefundStatus`. */
      status: number
    }
  >('plugin/vure_dedu/api/refund/detail'),
}
