import { change, endpoint, type PageOf } from './endpoint'

export interface FavouriteGoods {
  collect_id: number
  goods_id: number
  cover_pic: string
  goods_name: string
  price: string
}

export const favouriteApi = {
  list: endpoint<{ page: number; type: 'goods' }, PageOf<FavouriteGoods>>('api/collect/list'),
  add: change<{ goods_id: number }>('api/collect/add'),
  remove: change<{ type: 'goods'; id: number }>('api/collect/delete'),
}
