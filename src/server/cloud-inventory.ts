// 云库存: agents buy stock that the mall keeps for them, sell it or have it sent.
import { change, deal, endpoint, type PageOf, posted } from './endpoint'
import type { PaymentPayload, PayType } from './payment'

export interface CloudAgent {
  agent_avatar_url: string
  agent_nickname: string
  agent_user_id: number
  agent_level_name: string
  parent_user_nickname: string
  /** Pieces in stock. */
  agent_stock_goods_amount: number | string
  /** Pending income. */
  agent_frozen_price: string
  /** Settled income, which can be moved to the balance. */
  agent_price: string
  /** 1: the agent can earn a `StockAward`. */
  is_achievement: number
}

export interface CloudGoods {
  goods_id: number
  cover_pic: string
  goods_name: string
  agent_goods_num: number
  goods_price: string
  /** What the agent pays for a piece. 0: the product can't be restocked. */
  level_agent_price: string
  profit: string
}

export interface CloudRestockGoods {
  goods_id: number
  cover_pic: string
  goods_name: string
  /** What the agent pays for a piece. */
  agent_price: string
  profit: string
  /** 0: no more than `order_num_limit` at once. */
  is_allow_fill: number
  order_num_limit: number
}

export interface CloudPayMethod {
  payment_type: PayType
  payment_name: string
  icon: string
  /** Cards for quick pay. `is_sign` 1: signed for it. */
  fast_card?: { id: number; is_sign: number; icon: string; bank: string; bank_card_no: string }[]
}

/** Goods of the stock on their way to the agent. */
export const ShipmentStatus = { unsent: 0, sent: 1, received: 2 } as const

export interface PickUpOrder {
  id: number
  /** A `ShipmentStatus`. */
  status: number
  goods_cover_pic: string
  goods_name: string
  num: number
  name: string
  mobile: string
  address: string
  created_at: string
}

export const ChangeDirection = { in: 1, out: 2 } as const

export interface StockMove {
  /** 100 to 105: in; 200 to 204: out. */
  changes_type: number
  /** The reason when `changes_type` is 100. */
  text: string
  /** A `ChangeDirection`. */
  changes_dir: number
  num: number
  created_at: string
  goods_name: string
}

export interface FundMove {
  changes_desc: string
  /** Unix time in seconds. */
  updated_at: number | string
  goods_name: string
  /** A `ChangeDirection`. */
  changes_dir: number
  money: string
  /** 0: pending; 1: settled. */
  is_settle: number
}

export interface CloudFigures {
  income: string
  expend: string
  /** Pieces that left the stock, and pieces that came in. */
  stock_deduction: number | string
  stock_increase: number | string
  new_user: number | string
  new_agent: number | string
}

export interface CloudMember {
  avatar_url: string
  nickname: string
  user_id: number
  mobile: string
  /** When they became an agent. */
  inviter_at: string
}

export interface Wholesaler extends CloudMember {
  stock_goods_count: number
  level_name: string
}

export interface CloudLevel {
  name: string
  level: number
  /** 1: in use. */
  is_use: number
}

/** An award for the restocks of the agents below. */
export interface StockAward {
  id: number
  /** The level of the team. */
  grant_level: number
  /** The sum of the restocks. */
  achievement_sum: string
  /** In percent. */
  award_proportion: string
  /** The award itself. */
  actual_money: string
  /** Unix time in seconds. */
  created_at: number | string
  /** 1: settled. */
  is_settlement: number
}

/** The agent whose restock order an award is for. */
export interface StockAchiever {
  id: number
  user?: { id: number; avatar_url: string; nickname: string; mobile: string }
  personal_achievement: string
}

interface Paging {
  page: number
  limit: 10
}
type OfGoods = { goods_id: number | string | undefined }
type StockFilter = Paging & { goods_id: string; month: string }

const path = 'plugin/cloud_stock/api/'

export const cloudInventoryApi = {
  info: endpoint<void, CloudAgent>(`${path}index/index`),
  funds: endpoint<Paging & { changes_type: string; changes_dir: string; month: string }, PageOf<FundMove>>(
    `${path}stock-log/get-list`,
  ),
  findMember: endpoint<{ id: string }, { id: number; nickname: string }>(`${path}give/user`),
  supplier: endpoint<void, Omit<CloudMember, 'inviter_at'> & { level_name: string }>(`${path}agent/parent-agent`),
  report: endpoint<void, Partial<Record<'all' | 'week' | 'month', CloudFigures>>>(`${path}statistics/index`),
  stock: endpoint<Paging, PageOf<CloudGoods>>(`${path}agent-goods/get-list`),
  stockTotal: endpoint<void, number>(`${path}agent-goods/get-goods-count`),
  restockGoods: endpoint<OfGoods, CloudRestockGoods>(`${path}fill/get-detail`),
  restockPayTypes: endpoint<void, { payment: CloudPayMethod[] }>(`${path}stock/payment`),
  /** Whether the member has set a payment password, and whether payments need it. */
  passwordStatus: endpoint<void, { user_transaction_password: number | boolean; pay_password_status: number }>(
    `${path}fill/pay-password-status`,
  ),
  restock: deal<
    { pay_money: string; pay_type: PayType; num: number; goods_id: number; transaction_password: string },
    PaymentPayload & { union_id: number }
  >(`${path}fill/do-submit-order`),
  stockIn: endpoint<StockFilter, PageOf<StockMove>>(`${path}goods-stock-log/get-increase-list`),
  stockOut: endpoint<StockFilter, PageOf<StockMove>>(`${path}goods-stock-log/get-deduction-list`),
  handOverGoods: endpoint<OfGoods, Pick<CloudGoods, 'goods_id' | 'cover_pic' | 'goods_name'>>(
    `${path}give/goods-detail`,
  ),
  handOver: deal<{ target_user_id: number; goods_id: number; num: string }, null>(`${path}give/give`, 'GET'),
  pickUpGoods: endpoint<OfGoods, { cover_pic: string; goods_name: string; pay_password_status: number }>(
    `${path}pick-up/get-detail`,
  ),
  pickUp: deal<OfGoods & { num: string; address_id: number; password?: string }, null>(`${path}pick-up/pick-up`),
  pickUps: endpoint<Paging, PageOf<PickUpOrder>>(`${path}pick-up/get-list`),
  confirmPickUp: change<{ id: number }>(`${path}pick-up/confirm-receipt`),
  pickUpOrder: posted<
    { id: string },
    Pick<PickUpOrder, 'goods_cover_pic' | 'goods_name' | 'num'> & { express_no: string; express_code: string }
  >(`${path}pick-up/get-order-detail`),
  moveToBalance: deal<{ money: string }, null>(`${path}income/to-balance`),
  /** `is_has_mobile` 1: those with a phone number; 0: those without. */
  members: endpoint<Paging & { is_has_mobile: 0 | 1; keyword: string }, PageOf<CloudMember>>(
    `${path}child-user/get-list`,
  ),
  /** `level` is the `level` of a `CloudLevel`; '' asks for all. */
  wholesalers: endpoint<Paging & { keyword: string; level: number | '' }, PageOf<Wholesaler>>(
    `${path}child-user/get-agent-list`,
  ),
  levels: endpoint<void, CloudLevel[]>(`${path}level/get-list`),
  /** How many agents of each level the member may appoint. */
  quotas: endpoint<void, { list: { level_name: string; num: number }[] }>(`${path}agent-quota/get-list`),
  appoint: deal<{ target_user_id: number; level: number }, null>(`${path}agent/set-agent`, 'GET'),
  /** All awards; with `parent_team` the agents behind the award of that id. */
  awards: posted<
    { page: number; parent_team?: string },
    PageOf<StockAward & StockAchiever> & { statistics?: { frozen_price: string; price: string } }
  >(`${path}achievement-award/get-list`),
}
