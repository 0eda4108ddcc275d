import type { OrderLine } from '@/server/order'
import { storedInTab } from '@/shell/storage'

/**
 * The goods for the next order form. Stored with `mustKeep`, which ends the action if the phone's storage is full: the form
 * would be empty.
 */
export const orderData = storedInTab<OrderLine[]>('orderData')
/** The goods for the order forms of local stores, kept until the order is placed. */
export const shopOrderData = storedInTab<OrderLine[]>('shopOrderData')

/** What led to a purchase, such as an album. Sent with the order, or with the goods in the cart. */
export interface PurchaseContext {
  source?: object
  /** The kind of the source. */
  sign?: string
  /** The source's name. */
  name?: string
  /** The SKU that is being bought. */
  goods_attr_id?: number
}
/** Nothing special led to the purchase. Some order forms send this as an empty record, others leave it out. */
export const NO_PURCHASE_SOURCE: PurchaseContext = {}
