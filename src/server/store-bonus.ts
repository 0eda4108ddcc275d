// 店铺分红: stores that share what their customers buy (agents).
import { type Amount, change, endpoint, type PageOf } from './endpoint'

/** Whether a member has a store that shares in what its customers buy. */
export type StoreGate = 'is_store' | 'none' | 'apply' | 'refuse'

export interface StoreSummary {
  logo: string
  name: string
  level_name: string
  today_sale_money: Amount
  today_user: Amount
  today_new_user: Amount
  today_order_user: Amount
  /** Waits to be settled; the mall's own spelling. */
  forzen_commission: Amount
  settled_commission: Amount
}

export interface StoreConditions {
  /** HTML. */
  desc: string
  /** 1: by buying one of the goods. */
  join_type: number
  goods_list?: { id: number; cover_pic: string; name: string; price: string; sales: number }[]
  /** Name of the button that leads on; none without. */
  join_condition: string
  can_join: number
}

export interface StoreApplicationForm {
  name: string
  link_name: string
  mobile: string
  province_id: number
  city_id: number
  district_id: number
  address: string
  suggest_name: string
  suggest_mobile: string
}

export interface StoreProfile {
  logo: string
  name: string
  link_name: string
  mobile: string
  /** 0: none. */
  level: number
  level_name: string
  level_desc: string
  created_at: string
  commission_msg: string
  settle_time: string
  /** Who recommended the store; can be told once. */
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
  order_buy_user_num: Amount
  /** Stores that the member has recommended, and those that these have. */
  direct_store_num: Amount
  indirect_store_num: Amount
}

/** One day of a series; which of the last three it has depends on the figure. */
export interface StoreDay {
  /** Short, for the axis of a chart. */
  day: string | number
  date: string
  price?: Amount
  count?: Amount
  money?: Amount
}

export interface StoreSeries {
  /** The period, in words. */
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
  /** `status` 0: in review; 2: refused. */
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
  /** `direct` 0: all; 1: recommended by the member; 2: by those. Dates count with `search_date_type` -1 only. */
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
