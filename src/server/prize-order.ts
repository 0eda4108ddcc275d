import type { Address } from './address'
import type { Amount } from './endpoint'
import type { OrderStorePart } from './order'

/** The field with the win's id, which depends on the game. */
export type WinIdField = 'pond_id' | 'scratch_id'

/** An order for goods that were won in a game. */
export interface PrizeOrderAsk {
  list: (OrderStorePart & { remark: string } & Partial<Record<WinIdField, number>>)[]
  /** 0: the default address. */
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
  /** An empty list when the member has no address. */
  user_address: Address | []
  total_price: string
}

export interface PrizeGoods {
  price: Amount
  attr_id: number
}
