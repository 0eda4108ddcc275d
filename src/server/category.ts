import { endpoint } from './endpoint'

export interface GoodsCategory {
  id: number
  name: string
  pic_url: string
  /** A banner, and the route that it opens. */
  advert_pic?: string
  advert_url?: string
  child?: GoodsCategory[]
}

export interface CategoryTree {
  list: GoodsCategory[]
  /** What stands beside the first level: 1 goods, 2 the second level, 3 the third under headings of the second. */
  cat_style: number
}

export const categoryApi = {
  list: endpoint<{ store_id?: number }, CategoryTree>('api/cat/list'),
}
