// An older 云库存: agents buy stock that the mall keeps for them.
import { change, deal, endpoint, type PageOf } from './endpoint'
import type { PaymentPayload } from './payment'
import type { RightsLevel, TeamMember } from './programme'

export interface StockAgentInfo {
  avatar_url: string
  nickname: string
  user_id: number
  level_name: string
  frozen_price: string
  total_price: string
  yesterday_price: string
  week_price: string
  month_price: string
  is_parent: number
  parent_avatar_url: string
  parent_name: string
  parent_level_name: string
  parent_mobile: string
  level_list: { name: string; level: number; count?: number }[]
}

export interface HeldGoods {
  goods_id: number
  cover_pic: string
  goods_name: string
  num: number
  stock_price: string
  sale_price: string
}

export interface RestockGoods {
  goods_id: number
  cover_pic: string
  goods_name: string
  stock_num: number
  price: string
  origin_price: string
  buy_num: number
}

export interface StockShipment {
  id: number
  cover_pic: string
  goods_name: string
  num: number
  name: string
  mobile: string
  address: string
  /** A `ShipmentStatus`. */
  status: number
}

export interface StockReward {
  avatar_url: string
  nickname: string
  user_id: number
  created_at: string
  goods_name: string
  order_price: string
  order_no: string
  price: string
}

/** `type` is 0 where an entry doesn't say more. */
type StockListAsk = { page: number; type: number }

const path = 'plugin/stock/api/stock/'

export const stockAgentApi = {
  info: endpoint<void, StockAgentInfo>(`${path}info`),
  goods: endpoint<StockListAsk, PageOf<HeldGoods>>(`${path}agent-goods`),
  ship: deal<
    { goods_id: number; num: string; name: string; mobile: string; address: string; address_id: number },
    null
  >(`${path}agent-order-submit`),
  /** `type` is a `ShipmentStatus`. */
  shipments: endpoint<StockListAsk, PageOf<StockShipment>>(`${path}agent-order-list`),
  confirm: change<{ order_id: number }>(`${path}order-confirm`, 'GET'),
  restockGoods: endpoint<void, { list: RestockGoods[] }>(`${path}stock-goods-list`),
  /** An unpaid order has no effect. */
  restock: change<{ order_detail: { goods_id: number; num: number }[] }, { order_id: number }>(
    `${path}fill-order-submit`,
  ),
  payData: deal<{ order_id: number; pay_type: 'BALANCE_PAY' | 'WECHAT_PAY' }, { config?: PaymentPayload } | null>(
    `${path}fill-order-pay-data`,
    'GET',
  ),
  goodsIncome: endpoint<StockListAsk, PageOf<StockReward>>(`${path}goods-price-log`),
  orderRewards: endpoint<StockListAsk, PageOf<StockReward>>(`${path}buy-goods-price`),
  /** `type` 1: rewards for peers; 2: for skipped levels. */
  levelRewards: endpoint<StockListAsk, PageOf<StockReward>>(`${path}fill-price-log`),
  team: endpoint<{ page: number; level: number }, PageOf<TeamMember>>(`${path}team-list`),
  levels: endpoint<void, { list: RightsLevel[] }>(`${path}level-list`),
}
