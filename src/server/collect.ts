/*
 * Lists the member's favourite products page by page, adds one by its `goods_id` alone, and
 * removes one by an `id` sent with the type 'goods'.
 */
import { endpoint, type PageOf } from './endpoint'

export interface FavouriteGoods {
  collect_id: number
  goods_id: number
  cover_pic: string
  goods_name: string
  price: string
}

/** The member's favourites. */
export const collect = {
  list: endpoint<{ page: number; type: 'goods' }, PageOf<FavouriteGoods>>('api/collect/list'),
  add: endpoint<{ goods_id: number }, null>('api/collect/add'),
  remove: endpoint<{ type: 'goods'; id: number }, null>('api/collect/delete'),
}
