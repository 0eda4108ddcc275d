import { endpoint } from './endpoint'
import type { PaymentPayload, PaymentRequest } from './payment'

/** Local stores: the mall's sub-group "plugin.shop". */
export const shop = {
  doPay: endpoint<PaymentRequest, PaymentPayload>('plugin/o2o_store/api/store-payment/do-pay'),
  /** `renew` 0: done; 1: the buyer's own store needs its data; 2: on to the merchant's goods. */
  order_success: endpoint<{ union_id: number }, { renew: number | string }>('plugin/o2o_store/api/order/success'),
}
