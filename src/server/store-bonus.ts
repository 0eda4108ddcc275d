import { type Amount, change, endpoint, type PageOf } from './endpoint'

/** Whether the member has a store of the programme (店铺分红), or has applied for one. */
export type StoreGate = 'is_store' | 'none' | 'apply' | 'refuse'

export interface StoreSummary {
  logo: string
  name: string
  level_name: string
  today_sale_money: Amount
  /** Visitors, new customers and buyers. */
  today_user: Amount
  today_new_user: Amount
  today_order_user: Amount
  /** Not settled yet. The spelling is the mall's. */
  forzen_commission: Amount
  settled_commission: Amount
}

export const StoreJoinType = { byPurchase: 1 } as const

export interface StoreConditions {
  /** HTML. */
  desc: string
  /** A `StoreJoinType`. */
  join_type: number
  goods_list?: { id: number; cover_pic: string; name: string; price: string; sales: number }[]
  /** The caption of the button. Without it there is no button. */
  join_condition: string
  can_join: number
}

export interface StoreApplicationForm {
  name: string
  /** The applicant's own name. */
  link_name: string
  mobile: string
  province_id: number
  city_id: number
  district_id: number
  address: string
  /** The store's referrer. */
  suggest_name: string
  suggest_mobile: string
}

export interface StoreProfile {
  logo: string
  name: string
  /** The owner's name. */
  link_name: string
  mobile: string
  /** 0: no level. */
  level: number
  level_name: string
  level_desc: string
  created_at: string
  /** What recommended stores earn, and how often it is settled, as texts. */
  commission_msg: string
  settle_time: string
  /** The store's referrer. Can be set once. */
  suggest_name: string
  suggest_mobile: string
}

export interface StoreOrder {
  id?: number
  avatar_url: string
  nickname: string
  created_at: string
  status_msg: string
  goods?: string[]
  store_name: string
  order_no: string
  pay_price: Amount
  commission: Amount
}

export interface ServiceStore {
  id?: number
  logo: string
  name: string
  level_name: string
  created_at: string
  order_money: Amount
  order_num: Amount
}

export interface StoreTotals {
  money: Amount
  order_num: Amount
  commission: Amount
  order_user_num: Amount
  customer_num: Amount
  /** Those who have bought more than once. */
  order_buy_user_num: Amount
  /** Stores recommended by the member, and by those stores. */
  direct_store_num: Amount
  indirect_store_num: Amount
}

/** A day of a chart. Its value is in `price`, `count` or `money`. */
export interface StoreDay {
  /** Short text for the axis. */
  day: string | number
  date: string
  price?: Amount
  count?: Amount
  money?: Amount
}

export interface StoreSeries {
  /** The period as text. */
  time: string
  total: Amount
  list: StoreDay[]
}

const path = (entry: string) => `plugin/shop_bonus/api/${entry}`
/** `search_date_type` 1: seven days; 2: a month; 3: three months. */
const series = (figure: string) =>
  endpoint<{ search_date_type: number | string }, StoreSeries>(path(`income/${figure}`))

export const storeBonusApi = {
  gate: endpoint<void, StoreGate>(path('store-apply/user-is-store')),
  summary: endpoint<void, StoreSummary>(path('store/index')),
  conditions: endpoint<void, StoreConditions>(path('storeApply/index')),
  apply: change<StoreApplicationForm>(path('storeApply/apply')),
  /** `status` is a `ReviewStatus`. */
  application: endpoint<void, { status: number; title: string; content: string }>(path('storeApply/detail')),
  profile: endpoint<void, StoreProfile>(path('store/detail')),
  saveProfile: change<{ logo: string; suggest_name: string; suggest_mobile: string }>(path('store/edit')),
  rules: endpoint<void, string>(path('store/rule')),
  orders: endpoint<
    { store_id: number | string; status: number; keyword: string; page: number },
    PageOf<StoreOrder> & { store_list?: { store_id: number; name: string }[] }
  >(path('store/order-list')),
  clients: endpoint<
    { page: number },
    PageOf<{ id?: number; avatar_url: string; nickname: string; user_id: number; mobile: string; time: string }>
  >(path('userTeam/list')),
  /** `direct` is a `Referral`; 0: all stores. Dates need `search_date_type` -1. */
  serviceStores: endpoint<
    {
      direct: number
      search_date_type: number
      start_date: string
      end_date: string
      keyword: string
      page: number
    },
    PageOf<ServiceStore>
  >(path('store/my-agent')),
  bestsellers: endpoint<void, { goods_id: number; cover_pic: string; name: string; price: string; sales: number }[]>(
    path('goods/sales'),
  ),
  commissions: endpoint<
    { page: number },
    PageOf<{ id?: number; type_msg: string; desc: string; created_at: string; money: Amount }> & {
      total_income: Amount
    }
  >(path('income/commission-list')),
  totals: endpoint<void, StoreTotals>(path('income/index')),
  turnoverChart: series('business'),
  orderChart: series('order'),
  commissionChart: series('commission'),
  buyerChart: series('order-user'),
  customerChart: series('customer'),
  returningBuyerChart: series('buy-more-user'),
  recommendedStores: endpoint<
    { page: number; indirect: 0 | 1 },
    PageOf<{ id?: number; created_at: string; name: string }> & { count: Amount }
  >(path('income/direct-store')),
}
