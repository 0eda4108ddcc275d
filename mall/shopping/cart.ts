import { cartApi, type CartItem } from '../../src/server/cart.ts'
import type { OrderAsk } from '../../src/server/order.ts'
import { answer, perMember, refuse } from '../answer.ts'
import { findGoods, findSku, goodsOnSale } from '../goods.ts'
import { ownStoreOf } from '../local-stores/stores.ts'
import { type Member, initialMembers } from '../members.ts'
import { merchantOf } from '../merchants.ts'
import { picture } from '../pictures.ts'
import { MEMBERS_ONLY } from './goods-pages.ts'

/** A cart line with the product's data from the time it was added. The product may no longer be sold. */
interface KeptLine {
  cart_id: number
  /** Id of the local store whose cart has the line; 0 for the mall's own cart. */
  store_id: number
  goods_id: number
  attr_id: number
  num: number
  name: string
  cover_pic: string
  price: string
}

let count = 0

export function lineOf(goodsId: number, skuId: number, num: number, store_id = 0): KeptLine {
  const goods = findGoods(goodsId)
  const { id, price, pic_url } = findSku(goods, skuId)
  return {
    cart_id: ++count,
    store_id,
    goods_id: goods.id,
    attr_id: id,
    num,
    name: goods.name,
    cover_pic: pic_url,
    price,
  }
}

/** The members' carts. New members have an empty one. */
export const carts = perMember<KeptLine[]>(member =>
  !initialMembers.includes(member)
    ? []
    : [
        // Product, combination and quantity. The first combination of product 12 has the id 1201.
        lineOf(1, 102, 1),
        lineOf(12, 1201, 2),
        lineOf(15, 1501, 1),
        lineOf(MEMBERS_ONLY, MEMBERS_ONLY * 100 + 1, 1),
        // This size is sold out.
        lineOf(1, 108, 1),
        {
          cart_id: ++count,
          store_id: 0,
          // No longer sold.
          goods_id: 9001,
          attr_id: 900101,
          num: 1,
          name: '羊毛双面呢大衣 去年款',
          cover_pic: picture('goods-02.webp'),
          price: '699.00',
        },
      ],
)

export function itemOf(
  { cart_id, store_id, goods_id, attr_id, num, name, cover_pic, price }: KeptLine,
  member: Member,
): CartItem {
  const goods = goodsOnSale(goods_id)
  const sku = goods?.skus.find(({ id }) => id === attr_id)
  const merchant = goods && !store_id ? merchantOf(goods) : undefined
  const reason =
    goods_id === MEMBERS_ONLY && !member.level
      ? '该商品为指定会员购买'
      : merchant?.isOpen === false
        ? '该店铺暂未营业'
        : ''
  return {
    cart_id,
    id: cart_id,
    goods_id,
    attr_id,
    num,
    mch_id: merchant?.id ?? 0,
    attrs: sku && { id: sku.id, price: sku.price, stock: sku.stock, pic_url: sku.pic_url, attr: sku.attr_list },
    goods: { status: goods ? 1 : 0, name, price, cover_pic },
    is_not_can_buy: reason ? 1 : 0,
    not_can_buy_reason: reason,
  }
}

answer(cartApi.list, (_, { member }) => ({
  list: carts(member).flatMap(line => (line.store_id ? [] : itemOf(line, member))),
}))

/** Adds a product to the mall's cart, or to a local store's. */
export function putIntoCart(
  member: Member,
  { goods_id, attr, num }: { goods_id: number; attr: number; num: number },
  store_id = 0,
) {
  const { soldOnly } = findGoods(goods_id)
  if (soldOnly) refuse(soldOnly)
  const lines = carts(member)
  const line = lines.find(({ attr_id, store_id: store }) => attr_id === Number(attr) && store === store_id)
  const quantity = (line?.num ?? 0) + Number(num)
  const { stock } = findSku(findGoods(goods_id), attr)
  if (quantity > stock) refuse(`库存不足，最多可以购买${stock}件`)
  if (line) line.num = quantity
  else lines.unshift(lineOf(goods_id, attr, quantity, store_id))
}

answer(cartApi.add, (line, { member }) => {
  const store = ownStoreOf(line.goods_id)
  if (store) refuse(`请到${store.name}加入购物车，或立即购买`)
  putIntoCart(member, line)
  return null
})

answer(cartApi.modify, ({ list }, { member }) => {
  const lines = carts(member)
  for (const { goods_id, attr, num } of list) {
    const line = lines.find(({ attr_id }) => attr_id === Number(attr)) ?? refuse('购物车里没有这件商品')
    if (num === 0) lines.splice(lines.indexOf(line), 1)
    else {
      const { stock } = findSku(findGoods(goods_id), attr)
      if (num > stock) refuse(`库存不足，最多可以购买${stock}件`)
      line.num = num
    }
  }
  return null
})

type Ordered = Pick<OrderAsk, 'list'>
const cartIds = ({ list }: Ordered) => list.flatMap(part => part.goods_list.flatMap(({ cart_id }) => cart_id || []))

/** Refuses lines that were ordered in another tab meanwhile. */
export function checkCart(member: Member, ordered: Ordered) {
  const lines = carts(member)
  for (const id of cartIds(ordered))
    if (!lines.some(({ cart_id }) => cart_id === id)) refuse('商品已不在购物车中，请查看订单')
}

/** Removes the ordered lines from the cart. */
export function emptyCart(member: Member, ordered: Ordered) {
  const ids = cartIds(ordered)
  const lines = carts(member)
  lines.splice(0, lines.length, ...lines.filter(({ cart_id }) => !ids.includes(cart_id)))
}
