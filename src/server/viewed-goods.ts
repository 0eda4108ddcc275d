import { change, type PageOf, posted } from './endpoint'

export interface ViewedGoods {
  footmark_id: number
  goods_id: number
  cover_pic: string
  goods_name: string
  price: string
}

export const viewedGoodsApi = {
  list: posted<{ page: number; type: 'goods' }, PageOf<ViewedGoods>>('api/goods-footmark/list'),
  /** `id` is a `footmark_id`. */
  remove: change<{ id: number }>('api/goods-footmark/delete', 'GET'),
}
