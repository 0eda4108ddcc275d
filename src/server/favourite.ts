import { bothWays, change, type PageOf, posted } from './endpoint'

export interface FavouriteGoods {
  collect_id: number
  goods_id: number
  cover_pic: string
  goods_name: string
  price: string
}

export const favouriteApi = {
  list: posted<{ page: number; type: 'goods' }, PageOf<FavouriteGoods>>('api/collect/list'),
  add: change<{ goods_id: number }>('api/collect/add'),
  remove: bothWays(change<{ type: 'goods'; id: number }>('api/collect/delete')),
}
