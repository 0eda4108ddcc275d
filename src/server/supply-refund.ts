// Refunds of goods from the supply chain (shopping).
import { change, endpoint } from './endpoint'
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

/** What the supply chain wants to know before it takes goods back. A list that is missing asks nothing. */
export interface SupplyRefundOptions {
  error?: string
  detail: Omit<RefundData, 'refund_reason_list'>
  refund: {
    reasonsType?: RefundOption[]
    serviceType?: RefundOption[]
    pickType?: RefundOption[]
    packageType?: RefundOption[]
    returnType?: RefundOption[]
    needVoucher?: boolean
  }
}

export interface SupplyRefundRequest {
  order_detail_id: number
  /** The pictures' addresses as JSON. */
  vouchers: string
  reasonsDescription: string
  reasonsTypeCode?: string | number
  serviceTypeCode?: string | number
  pickTypeCode?: string | number
  packageTypeCode?: string | number
  returnTypeCode?: string | number
}

/** After-sale of the supply chain's goods. */
export const supplyRefundApi = {
  options: endpoint<{ order_detail_id: number }, SupplyRefundOptions>('plugin/vure_dedu/api/refund/to-refund-submit'),
  submit: change<SupplyRefundRequest>('plugin/vure_dedu/api/refund/do-refund-submit'),
  upload: endpoint<FormData, Upload>('plugin/vure_dedu/api/refund/upload'),
  detail: endpoint<
    { order_detail_id: number },
    {
      reasonsTypeCode: string
      /** In cents. */ goodsFee: number | string
      num: number
      orderSn3: string
      /** A `SupplyRefundStatus`. */
      status: number
    }
  >('plugin/vure_dedu/api/refund/detail'),
}
