import { storeApi, type StoreCartLine } from '../../src/server/store.ts'
import { answer, perMember } from '../answer.ts'
import { goodsOnSale } from '../goods.ts'
import { type Member, initialMembers } from '../members.ts'
import { carts, itemOf, lineOf, putIntoCart } from '../shopping/cart.ts'
import { findStore, storeOf } from './stores.ts'

/** Puts some goods into each demo member's cart. The entries of the mall's cart change these lines, too. */
const addInitialLines = perMember(member => {
  if (initialMembers.includes(member))
    carts(member).push(lineOf(401, 40101, 2, 4), lineOf(402, 40201, 1, 4), lineOf(1001, 100101, 1, 10))
  return true
})

/** The lines of local stores in the member's cart. */
function storeLines(member: Member): StoreCartLine[] {
  addInitialLines(member)
  return carts(member).flatMap(line => {
    if (!line.store_id) return []
    const item = itemOf(line, member)
    return {
      ...item,
      store_id: line.store_id,
      goods: { ...item.goods, virtual_sales: goodsOnSale(line.goods_id)?.sales ?? 0 },
    }
  })
}

answer(storeApi.cart, ({ id }, { member }) => ({
  list: storeLines(member).filter(line => !id || line.store_id === Number(id)),
}))

answer(storeApi.carts, (_, { member }) => {
  const lines = storeLines(member)
  return {
    list: [...new Set(lines.map(({ store_id }) => store_id))].map(id => ({
      id,
      name: findStore(id).name,
      list: lines.filter(({ store_id }) => store_id === id),
    })),
  }
})

answer(storeApi.addToCart, (line, { member }) => {
  addInitialLines(member)
  putIntoCart(member, line, storeOf(line.goods_id).id)
  return null
})
