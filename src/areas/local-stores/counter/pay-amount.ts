import { storedInTab } from '@/shell/storage'

/** The typed amount, and the store's product that stands for it. */
export interface StorePayAmount {
  goods_attr_id: number
  id: number
  price_text: string
}

export const cashData = storedInTab<StorePayAmount>('cashData')
