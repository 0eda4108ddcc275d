import { cartApi, type CartItem, GoodsStatus } from '@/server/cart'
import type { OrderLine } from '@/server/order'
import { post, tell } from '@/session/request'
import { isLeft } from '@/shared/goods/is-left'
import { cents } from '@/shared/texts/money'
import type { Loading } from '@/shared/requests/use-load'
import { toast } from '@/shell/feedback'

/** Goods in a cart that can be bought, with the quantity that the shopper sees. */
export type CartLine<Item extends CartItem = CartItem> = Item & {
  /** The quantity that the mall knows. */
  saved: number
  /** While it is being sent: whether the mall accepts it. */
  saving?: Promise<boolean>
}

export const cartLine = <Item extends CartItem>(item: Item): CartLine<Item> => ({
  ...item,
  num: item.num,
  saved: item.num,
})

/** Why a line can't be bought any more; nothing when it can. */
export const flaw = ({ goods, attrs }: CartItem) =>
  goods.status !== GoodsStatus.onSale ? '商品已下架' : attrs && isLeft(attrs.stock) ? '' : '商品库存不足'

/** This member may not buy the goods, or not change how many. */
export const isRefused = (line: CartItem) => line.is_not_can_buy === 1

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

/** The price of all lines together. */
export const totalOf = (lines: { attrs?: { price: number | string }; num: number }[]) =>
  lines.reduce((sum, { attrs, num }) => sum + cents(attrs?.price) * (num || 0), 0) / 100

export function orderLine(line: CartItem): OrderLine {
  const { goods_id: id, attr_id: goods_attr_id, ...rest } = onwards(line)
  return { ...rest, id, goods_attr_id }
}

/** Tells the mall that these lines are out of the cart. */
export const outOfCart = (lines: CartItem[]) =>
  post(cartApi.modify, {
    list: lines.map(line => {
      const { cart_id: _cart, attr_id: attr, ...rest } = onwards(line)
      return { ...rest, attr, num: 0 }
    }),
  })

/** Puts one more or one less into a line, or says why not; `least` is said of the last one. */
export function step(line: CartLine, by: 1 | -1, least: string): boolean {
  const { stock = Infinity } = line.attrs!
  const why = isRefused(line)
    ? line.not_can_buy_reason
    : line.num + by < 1
      ? least
      : by > 0 && line.num >= stock && '该宝贝不能购买更多'
  if (why) toast(why)
  // There may be less by now than was put in.
  else line.num = Math.min(line.num + by, stock)
  return !why
}

type Counted = Pick<CartLine, 'goods_id' | 'attr_id' | 'num' | 'saved' | 'saving'>

/** Lines that come anew. One whose quantity is still being sent stays as it is shown: the answer may be older. */
export const renewed = <Line extends Counted>(lines: Line[], shown: Line[]): Line[] =>
  lines.map(
    line => shown.find(one => one.saving && one.goods_id === line.goods_id && one.attr_id === line.attr_id) ?? line,
  )

/** Tells the mall how many there are now. */
export type SendQuantity = (line: { goods_id: number; attr: number; num: number }) => Promise<unknown>

const intoCart: SendQuantity = line => post(cartApi.modify, { list: [line] })

/** Sends the newest quantity; what is tapped meanwhile follows in one go, and what the mall refuses is put back. */
export function saveQuantity(line: Counted, done = '', send = intoCart) {
  line.saving ??= save(line, done, send).finally(() => (line.saving = undefined))
}

async function save(line: Counted, done: string, send: SendQuantity) {
  let isAccepted = true
  // Of a line without a number nobody knows how many there are now: it would be sent for ever.
  while (line.num >= 0 && line.num !== line.saved) {
    const { goods_id, attr_id: attr, num } = line
    try {
      await send({ goods_id, attr, num })
      line.saved = num
      if (done && line.num === num) toast(done)
    } catch (error) {
      line.num = line.saved
      isAccepted = false
      tell(error)
    }
  }
  return isAccepted
}

/**
 * The same where the cart may be loaded meanwhile: what came then may still hold the old quantity, so it is asked for
 * again. So it is when the mall refused or didn't answer.
 */
export async function saveShown(load: Loading<unknown>, line: Counted, done = '', send = intoCart) {
  if (line.saving) return
  const before = load.data
  saveQuantity(line, done, send)
  if (!(await line.saving) || load.loading || load.data !== before) await load.reload()
}

/** Whether the mall has accepted the quantities that these lines show. */
export const areSaved = async (lines: Pick<CartLine, 'saving'>[]) =>
  (await Promise.all(lines.map(({ saving }) => saving))).every(isAccepted => isAccepted !== false)

/** Takes lines out of a cart, and asks what is left in it. */
export async function takeOut<Line extends Pick<CartLine, 'num' | 'saving'>>(
  load: Loading<unknown>,
  lines: Line[],
  send: (lines: Line[]) => Promise<unknown>,
) {
  // A quantity that is still being sent would bring its line back.
  await areSaved(lines)
  try {
    await send(lines)
  } catch (error) {
    // When only the answer was lost, they are gone.
    void load.reload()
    throw error
  }
  await load.reload()
}
