import { endpoint } from './endpoint'

export interface GoodsCategory {
  id: number
  name: string
  pic_url: string
  /** A banner, and the address that it opens. */
  advert_pic?: string
  advert_url?: string
  child?: GoodsCategory[]
}

/** What the page shows beside the first level: products, the second level, or the third level by the second. */
export const CategoryStyle = { products: 1, secondLevel: 2, thirdLevel: 3 } as const

export interface CategoryTree {
  list: GoodsCategory[]
  /** A `CategoryStyle`. */
  cat_style: number
}

/** The `store_id` of the mall itself: its own categories, not those of a local store. */
export const MALL_STORE_ID = 0

export const categoryApi = {
  list: endpoint<{ store_id?: number }, CategoryTree>('api/cat/list'),
}
