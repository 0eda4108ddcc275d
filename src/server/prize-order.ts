import type { Address } from './address'
import type { Amount } from './endpoint'
import type { OrderStorePart } from './order'

/** The win's number, under the name that its game has for it. */
export type WinKey = 'pond_id' | 'scratch_id'

/** Goods that were won, on their way to an order. */
export interface PrizeOrderAsk {
  list: (OrderStorePart & { remark: string } & Partial<Record<WinKey, number>>)[]
  /** 0: the member's usual one. */
  user_address_id: number
  use_score: 0
}

export interface PrizeOrderPreview {
  list: {
    mch: { name: string }
    express_price: string
    goods_list: {
      cover_pic: string
      name: string
      attr_list: { attr_name: string }[]
      total_price: string
      num: number
    }[]
  }[]
  /** An empty list when the member has none. */
  user_address: Address | []
  total_price: string
}

/** The goods of a win, and what they are worth. */
export interface PrizeGoods {
  price: Amount
  attr_id: number
}
