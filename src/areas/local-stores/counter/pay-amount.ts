import { storedInTab } from '@/shell/storage'

/** What the keypad hands to the cashier: the amount as it was typed, and the store's goods for it. */
export interface StorePayAmount {
  goods_attr_id: number
  id: number
  price_text: string
}

export const cashData = storedInTab<StorePayAmount>('cashData')
