import { endpoint } from './endpoint'

/** Group buying: the mall's sub-group "plugin.group". */
export const group = {
  /** The group that an order belongs to, if it has one. */
  detail_by_order: endpoint<{ order_no: string }, { active_id?: number } | null>(
    'plugin/group_buy/api/active-item/detail-by-order',
  ),
}
