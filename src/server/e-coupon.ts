import { deal, endpoint } from './endpoint'
import type { PayData, PaymentPayload, PaymentRequest } from './payment'

/** Electronic coupons: the mall's sub-group "plugin.e_coupon". */
export const e_coupon = {
  toPay: endpoint<{ id: string }, PayData>('plugin/e_coupon/api/order/to-pay'),
  doPay: deal<PaymentRequest, PaymentPayload>('plugin/e_coupon/api/order/do-pay'),
}
