import { endpoint, type PageOf } from './endpoint'

/** Goods that are cheaper when several buy together. */
export interface GroupBuyOffer {
  group_buy_goods: {
    id: number
    goods_id: number
    people: number
    price: string
    sales: number
    start_at: string
    end_at: string
    /** How long until it starts, in the server's words. */
    start_at_format: string
  }
  goods_warehouse: { name: string; cover_pic: string }
}

/** Group buying: the mall's sub-group "plugin.group". */
export const group = {
  /** The group that an order belongs to, if it has one. */
  detail_by_order: endpoint<{ order_no: string }, { active_id?: number } | null>(
    'plugin/group_buy/api/active-item/detail-by-order',
  ),
  /** `status`: 1 running, 0 not started. */
  getList: endpoint<{ status: number; page: number }, PageOf<GroupBuyOffer>>('plugin/group_buy/api/index/get-list'),
}
