import { change, endpoint, type PageOf } from './endpoint'

export interface ViewedGoods {
  footmark_id: number
  goods_id: number
  cover_pic: string
  goods_name: string
  price: string
}

export const viewedGoodsApi = {
  list: endpoint<{ page: number; type: 'goods' }, PageOf<ViewedGoods>>('api/goods-footmark/list'),
  /** `id` is a `footmark_id`. */
  remove: change<{ id: number }>('api/goods-footmark/delete'),
}
