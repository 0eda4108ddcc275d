import { cartApi, type CartItem, GoodsStatus } from '@/server/cart'
import type { OrderLine } from '@/server/order'
import { askMall, showError } from '@/session/request'
import { isInStock } from '@/shared/goods/is-in-stock'
import type { Loading } from '@/shared/requests/use-load'
import { sum } from '@/shared/texts/money'
import { toast } from '@/shell/feedback'

/** A line of the cart, with what saving its quantity needs. `num` is the displayed quantity. */
export type CartLine<Item extends CartItem = CartItem> = Item & {
  /** The quantity that the mall knows. */
  saved: number
  /** Set while the quantity is being sent. Resolves to whether the mall accepted it. */
  saving?: Promise<boolean>
}

export const cartLine = <Item extends CartItem>(item: Item): CartLine<Item> => ({
  ...item,
  num: item.num,
  saved: item.num,
})

/** Says that the product is off sale or out of stock; empty if it is neither. */
export const unavailableReason = ({ goods, attrs }: CartItem) =>
  goods.status !== GoodsStatus.onSale ? '商品已下架' : attrs && isInStock(attrs.stock) ? '' : '商品库存不足'

/** Whether this member may buy the product and change its quantity. */
export const mayBuy = (line: CartItem) => line.is_not_can_buy !== 1

/** Why this member may not buy the product. */
export const mayNotBuyReason = (line: CartItem) => line.not_can_buy_reason || '该商品暂时无法购买'

/** A line without the fields that only the cart uses. All others are passed on unchanged. */
function withoutCartFields(line: CartItem & Partial<CartLine> & { store_id?: number }) {
  const {
    id: _id,
    attrs: _sku,
    goods: _goods,
    store_id: _store,
    is_not_can_buy: _mayNotBuy,
    not_can_buy_reason: _reason,
    saved: _saved,
    saving: _saving,
    ...rest
  } = line
  return rest
}

export const totalOf = (lines: { attrs?: { price: number | string }; num: number }[]) =>
  sum(
    lines,
    ({ attrs }) => attrs?.price,
    ({ num }) => num || 0,
  )

/** The line as an order form needs it. */
export function orderLine(line: CartItem): OrderLine {
  const { goods_id: id, attr_id: goods_attr_id, ...rest } = withoutCartFields(line)
  return { ...rest, id, goods_attr_id }
}

/** Removes lines from the cart at the mall. */
export const removeFromCart = (lines: CartItem[]) =>
  askMall(cartApi.modify, {
    list: lines.map(line => {
      const { cart_id: _cart, attr_id: attr, ...rest } = withoutCartFields(line)
      return { ...rest, attr, num: 0 }
    }),
  })

/**
 * Changes a quantity by one. If that isn't possible, it shows the reason and returns false. `atLeastOne`: the message
 * when the quantity would fall below 1.
 */
export function stepQuantity(line: CartLine, by: 1 | -1, atLeastOne: string): boolean {
  const { stock = Infinity } = line.attrs!
  const reason = !mayBuy(line)
    ? mayNotBuyReason(line)
    : line.num + by < 1
      ? atLeastOne
      : by > 0 && line.num >= stock && '该宝贝不能购买更多'
  if (reason) toast(reason)
  // The stock may have fallen below the quantity in the cart.
  else line.num = Math.min(line.num + by, stock)
  return !reason
}

/** The fields that sending a quantity needs. */
type Counted = Pick<CartLine, 'goods_id' | 'attr_id' | 'num' | 'saved' | 'saving'>

/** Merges reloaded lines. A line whose quantity is still being sent is kept: the reloaded one may be older. */
export const mergeLines = <Line extends Counted>(lines: Line[], shown: Line[]): Line[] =>
  lines.map(
    line =>
      shown.find(({ saving, goods_id, attr_id }) => saving && goods_id === line.goods_id && attr_id === line.attr_id) ??
      line,
  )

/** Sends the new quantity to the mall. */
export type SendQuantity = (line: { goods_id: number; attr: number; num: number }) => Promise<unknown>

const intoCart: SendQuantity = line => askMall(cartApi.modify, { list: [line] })

/**
 * Sends the quantity. Taps in the meantime are sent together afterwards. A refused quantity is reset. `done`: the message
 * after a success.
 */
export function saveQuantity(line: Counted, done = '', send = intoCart) {
  line.saving ??= save(line, done, send).finally(() => (line.saving = undefined))
}

async function save(line: Counted, done: string, send: SendQuantity) {
  let isAccepted = true
  // For a line that came without a quantity, `num` is NaN after a tap, which never equals the saved quantity.
  while (line.num >= 0 && line.num !== line.saved) {
    const { goods_id, attr_id: attr, num } = line
    try {
      await send({ goods_id, attr, num })
      line.saved = num
      if (done && line.num === num) toast(done)
    } catch (error) {
      line.num = line.saved
      isAccepted = false
      showError(error)
    }
  }
  return isAccepted
}

/**
 * Like `saveQuantity`, for carts that may reload in the meantime. Such a reload may bring the old quantity, so the cart
 * is loaded again; also if the mall refused or didn't answer.
 */
export async function saveAndReload(load: Loading<unknown>, line: Counted, done = '', send = intoCart) {
  if (line.saving) return
  const before = load.data
  saveQuantity(line, done, send)
  if (!(await line.saving) || load.loading || load.data !== before) await load.reload()
}

/** Whether the mall has accepted the quantities that these lines show. */
export const areSaved = async (lines: Pick<CartLine, 'saving'>[]) =>
  (await Promise.all(lines.map(({ saving }) => saving))).every(isAccepted => isAccepted !== false)

/** Removes lines from a cart, then reloads it. */
export async function removeLines<Line extends Pick<CartLine, 'num' | 'saving'>>(
  load: Loading<unknown>,
  lines: Line[],
  send: (lines: Line[]) => Promise<unknown>,
) {
  // A quantity that arrives later would restore its line.
  await areSaved(lines)
  try {
    await send(lines)
  } catch (error) {
    // If only the answer was lost, the lines are gone.
    void load.reload()
    throw error
  }
  await load.reload()
}
