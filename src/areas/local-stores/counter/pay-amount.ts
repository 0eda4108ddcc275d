import { storedInTab } from '@/shell/storage'

/** A payment at a counter is an order for a product of the store, whose price the buyer types. */
export interface StorePayAmount {
  goods_attr_id: number
  /** The product's id. */
  id: number
  /** The amount as it was typed. */
  price_text: string
}

export const counterAmount = storedInTab<StorePayAmount>('cashData')
