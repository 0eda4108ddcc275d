import type { ShopGoods } from '@/server/merchant'

/** Goods of a merchant for the grid, with the number sold. */
export const withSales = (goods: readonly ShopGoods[] = []) =>
  goods.map(({ sales, ...product }) => ({ ...product, note: sales }))
