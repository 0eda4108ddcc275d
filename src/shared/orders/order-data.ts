import type { OrderLine } from '@/server/order'
import { storedInTab } from '@/shell/storage'

/** The goods on their way to an order form. Whoever writes them checks that the phone kept them before it opens the form. */
export const orderData = storedInTab<OrderLine[]>('orderData')
/** The same for the order forms of local stores; it stays until an order has been placed. */
export const shopOrderData = storedInTab<OrderLine[]>('shopOrderData')

/** What led to a purchase, such as an album that showed the goods: it reaches the order, or the cart. */
export interface PurchaseContext {
  source?: object
  sign?: string
  name?: string
  goods_attr_id?: number
}
