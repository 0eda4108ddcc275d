import { endpoint } from './endpoint'

/** The member's favourites. */
export const collect = {
  add: endpoint<{ goods_id: number }, null>('api/collect/add'),
  deletes: endpoint<{ type: 'goods'; id: number }, null>('api/collect/delete'),
}
