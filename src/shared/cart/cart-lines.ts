import { cart, type CartItem } from '@/server/cart'
import type { OrderLine } from '@/server/order'
import { post, tell } from '@/session/request'
import { toast } from '@/shell/feedback'

/** Goods in a cart that can be bought, with the quantity that the shopper sees. */
export type CartLine<Item extends CartItem = CartItem> = Item & {
  /** The quantity that the mall knows. */
  saved: number
  saving: boolean
}

export const cartLine = <Item extends CartItem>(item: Item): CartLine<Item> => ({
  ...item,
  num: Number(item.num),
  saved: Number(item.num),
  saving: false,
})

/** Why a line can't be bought any more; nothing when it can. */
export const flaw = ({ goods, attrs }: CartItem) =>
  Number(goods.status) !== 1 ? '商品已下架' : Number(attrs?.stock) > 0 ? '' : '商品库存不足'

/** This member may not buy the goods, or not change how many. */
export const isRefused = (line: CartItem) => Number(line.is_not_can_buy) === 1

/** What only a cart needs to know of a line stays there; the rest goes on as the mall wrote it. */
function onwards(line: CartItem & Partial<CartLine> & { store_id?: number }) {
  const {
    id: _id,
    attrs: _sku,
    goods: _goods,
    store_id: _store,
    is_not_can_buy: _refused,
    not_can_buy_reason: _reason,
    saved: _saved,
    saving: _saving,
    ...rest
  } = line
  return rest
}

export function orderLine(line: CartItem): OrderLine {
  const { goods_id: id, attr_id: goods_attr_id, ...rest } = onwards(line)
  return { ...rest, id, goods_attr_id }
}

/** Sent as a change, it takes the line out of the cart. */
export function removal(line: CartItem) {
  const { cart_id: _cart, attr_id: attr, ...rest } = onwards(line)
  return { ...rest, attr, num: 0 }
}

/** Sends the newest quantity; what is tapped meanwhile follows in one go, and what the mall refuses is put back. */
export async function saveQuantity(line: CartLine, done = '') {
  if (line.saving) return
  line.saving = true
  while (line.num !== line.saved) {
    const { goods_id, attr_id: attr, num } = line
    try {
      await post(cart.modify, { list: [{ goods_id, attr, num }] })
      line.saved = num
      if (done && line.num === num) toast(done)
    } catch (error) {
      line.num = line.saved
      tell(error)
    }
  }
  line.saving = false
}
