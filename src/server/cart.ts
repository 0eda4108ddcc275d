import { change, endpoint } from './endpoint'

/** The mall's cart refuses every product that isn't on sale, the carts of local stores only those that are `gone`. */
export const GoodsStatus = { onSale: 1, gone: -1 } as const

/** One line of the cart. */
export interface CartItem {
  cart_id: number
  id: number
  goods_id: number
  attr_id: number
  num: number
  mch_id: number
  /** The chosen combination; absent when it no longer exists. */
  attrs?: { id: number; price: string; stock: number; pic_url: string; attr: { attr_name: string }[] }
  /** `status` is a `GoodsStatus`. */
  goods: { status: number; name: string; price: string; cover_pic: string }
  /** 1: this member may not buy the product. */
  is_not_can_buy: number
  not_can_buy_reason: string
}

export const cartApi = {
  list: endpoint<void, { list: CartItem[] }>('api/cart/index'),
  /** `num` is the new quantity; 0 removes the line. */
  modify: change<{ list: { goods_id: number; attr: number; num: number; mch_id?: number }[] }>('api/cart/modify'),
  /** `attr` is the id of a combination, as above. `source` says where the product was found, as JSON. */
  add: change<{
    goods_id: number
    attr: number
    num: number
    mch_id: number
    source?: string
    sign?: string
    name?: string
  }>('api/cart/add'),
}
