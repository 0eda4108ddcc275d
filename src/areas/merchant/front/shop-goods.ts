import type { ShopGoods } from '@/server/merchant'

/** A merchant's goods as the grid shows them, each with how many were sold. */
export const cards = (goods: readonly ShopGoods[] = []) => goods.map(({ sales, ...one }) => ({ ...one, note: sales }))
