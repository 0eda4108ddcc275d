import { deal, endpoint, type PageOf, posted } from './endpoint'
import type { Goods, Sku } from './goods'
import type { Order, OrderAsk, OrderListAsk, OrderPreview, OrderSubmitAsk, OrderSubmitResult } from './order'

export const GroupOfferStatus = { upcoming: 0, running: 1 } as const

/** An offer to buy goods in a group. */
export interface GroupBuyOffer {
  group_buy_goods: {
    id: number
    goods_id: number
    people: number
    price: string
    sales: number
    start_at: string
    end_at: string
    /** The time until it starts, as text. */
    start_at_format: string
  }
  goods_warehouse: { name: string; cover_pic: string }
}

/** `price` and `original_stock` apply to purchases without a group. */
export interface GroupSku extends Sku {
  group_buy_price: string
  original_stock: number
}

export interface GroupBuyGoods extends Omit<Goods, 'attr_list'> {
  attr_list: GroupSku[]
  goods_stock: number
  group_buy: {
    group_buy_price: string
    /** The size of a group. */
    people: number
    cumulative_sales: number
    end_at: string
    /** The id of the running offer. */
    now_active_id: number
  }
}

export interface GroupMember {
  user: { avatar_url: string }
  /** 1: opened the group. */
  is_creator: number
}

/** A group that others can still join. */
export interface OpenGroup {
  id: number
  goods_id: number
  people: number
  actual_people: number
  end_at: string
  /** 1: the member is in this group. */
  is_self: number
  active_item_list: GroupMember[]
}

export const GroupStatus = { open: 1, complete: 2, failed: 3 } as const

/** Status that asks for all group orders. */
export const ALL_GROUP_ORDERS = 10

export interface GroupInfo {
  /** A `GroupStatus`. */
  status: number
  people: number
  activeItems: GroupMember[]
  /** 1: the member is in this group. */
  is_self: number
  end_at: string
  group_buy_price: string
  goods: { name: string; cover_pic: string; original_price: string }
}

export interface GroupOrder extends Order {
  /** The `GroupStatus` of a paid order, else 0. */
  now_group_buy_status: number
  /** The order's group. */
  active: { id: number; goods_id: number }
}

/** The group to join; an empty text opens a new one. */
interface GroupIds {
  active_id?: string
  /** The id of the running offer. */
  now_active_id?: string
}

export type GroupOrderAsk = Omit<OrderAsk, 'deduct_currencies'> & GroupIds
export type GroupSubmitAsk = Pick<OrderSubmitAsk, 'list' | 'user_address_id' | 'use_score'> & GroupIds

export const groupBuyApi = {
  /** The group that an order belongs to, if it has one. */
  groupOfOrder: posted<{ order_no: string }, { active_id?: number } | null>(
    'plugin/group_buy/api/active-item/detail-by-order',
  ),
  /** `status` is a `GroupOfferStatus`. */
  list: posted<{ status: number; page: number }, PageOf<GroupBuyOffer>>('plugin/group_buy/api/index/get-list'),
  /** `id` is the product's. */
  detail: endpoint<{ id: number; active_id?: string }, { goods: GroupBuyGoods }>('plugin/group_buy/api/index/detail'),
  openGroups: posted<{ goods_id: number; page: number }, PageOf<OpenGroup> & { total_actual_people: number }>(
    'plugin/group_buy/api/group/list',
  ),
  group: posted<{ id: number }, GroupInfo>('plugin/group_buy/api/group/show'),
  preview: posted<GroupOrderAsk, OrderPreview>('plugin/group_buy/api/order/to-submit-order'),
  submit: deal<GroupSubmitAsk, OrderSubmitResult>('plugin/group_buy/api/order/do-submit-order'),
  orders: posted<OrderListAsk, PageOf<GroupOrder>>('plugin/group_buy/api/order/list'),
  poster: posted<{ detail_id: string; goods_id: string }, { pic_url: string }>('plugin/group_buy/api/poster/share'),
}
