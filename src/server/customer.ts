import { type Amount, type PageOf, posted } from './endpoint'

/** Direct customers were referred by the member, indirect ones by the member's customers. */
export const Referral = { direct: 1, indirect: 2 } as const

/** Numbers of customers: direct ones, their customers, and the whole team. */
export interface CustomerCounts {
  /** The mall's captions for the three groups. */
  level1_zn?: string
  level2_zn?: string
  level_team_zn?: string
  user_direct_total?: Amount
  user_indirect_total?: Amount
  user_team_total?: Amount
  /** Customers who were lost. */
  loss_user_direct_total?: Amount
  loss_user_indirect_total?: Amount
  loss_user_team_total?: Amount
}

export interface CustomerOverview extends CustomerCounts {
  /** Whether the member may see the rankings and the customers' profiles: any number but 0. */
  authority?: number
  username?: string
  user_level_name?: string
  avatar_url?: string
  /** Today's figures for the requested level. */
  level_list?: {
    add_counts?: number
    /** Active customers. */
    huoyue_counts?: number
    add_order_counts?: number
    pay_order_counts?: number
    total_price?: Amount
    /** The member's income from them. */
    shouyu_money?: Amount
  }
}

export interface CustomerRecord {
  id: number
  name?: string
  avatar_url?: string
  /** Partly hidden, for display; `mobile2` is the whole number. */
  mobile?: string
  mobile2?: string
  created_at: string
  order_total: Amount
  order_price_total: Amount
  total_income: Amount
  /** Counts among the customer's own customers: active ones, lost ones, and orders. */
  active_user_team_total: Amount
  loss_user_team_total: Amount
  user_team_order_total: Amount
}

export interface MemberPortrait extends CustomerCounts {
  avatar_url?: string
  name?: string
  level_name?: string
  mobile?: string
  last_login_at?: string
  buy_power?: { unit_price: Amount; total_orders: Amount; total_price: Amount; last_time?: string }
  tag?: { name: string }[]
  /** Their levels in the programmes. */
  user_promote_identity?: { name: string; level_name: string }[]
  interest?: { name: string; list: { name: string; counts: number }[] }[]
}

export interface RankingEntry {
  user_id: number
  nickname: string
  avatar_url?: string
  mobile?: string
  last_login_at?: string
  user_team_order_price_total?: Amount
  commission_total?: Amount
  user_direct_order_total?: Amount
  user_direct_order_price_total?: Amount
  user_direct_total?: Amount
  /** An empty place on the podium. */
  air?: boolean
}

export interface Ranking {
  /** Whether the member may see the customers' profiles: any number but 0. */
  authority?: number
  list?: RankingEntry[]
  page?: number
  page_count?: number
}

export interface FilterOption {
  name: string
  /** Absent when the option means no filter, such as 不限. */
  value?: string
  /** Further choices within this option: labels by key. */
  child_arrs?: Record<string, string>
}

/**
 * A filter for customers. `val` names it in requests, `key` is its caption. With `type` "much" its options are in
 * groups.
 */
export type FilterDefinition = { val: string; default?: string } & (
  | { type?: undefined; key: string; arrs: FilterOption[] }
  | {
      type: 'much'
      key?: string
      arrs: { name: string; value: string; child_arrs: Omit<FilterOption, 'child_arrs'>[] }[]
    }
)

/** A member's customers: those whom they invited. */
export const customerApi = {
  overview: posted<{ level: number }, CustomerOverview>('api/user/my-customer'),
  list: posted<{ level: number; page: number; limit: number }, PageOf<CustomerRecord>>('api/user/my-children-list'),
  newToday: posted<{ page: number; limit: number }, PageOf<CustomerRecord>>('api/user/today-add-list'),
  detail: posted<{ id: string }, MemberPortrait>('api/user/user-detail'),
}

/** Rankings and filters for customers. */
export const rankingApi = {
  income: posted<{ page: number }, Ranking>('api/user-statistics/operate-income-ranking'),
  sales: posted<{ day: number; page?: number }, Ranking>('api/user-statistics/bring-goods-ranking'),
  recommended: posted<{ sort: string; page?: number }, Ranking>('api/user-statistics/recommend-ranking'),
  filters: posted<void, FilterDefinition[]>('api/user-statistics/screen'),
  /** `condition`: the chosen filters as JSON. */
  filteredCustomers: posted<{ page: number; condition?: string }, PageOf<CustomerRecord> & { page?: number }>(
    'api/user-statistics/screen-data',
  ),
}

/** A customer, with their purchases and those of their team. */
export interface TeamCustomer {
  /** The customer. */
  children: { id: number; nickname: string; avatar_url?: string; mobile?: string }
  created_at: string
  order_count: number
  team_user_count: number
  total_price: Amount
  team_total_price: Amount
}

export const teamCustomerApi = {
  /** Without `team_commission` the mall pays nothing for teams, and the page doesn't show them. */
  info: posted<void, { team_level?: { name: string; count: number }[]; team_commission?: object | null }>(
    'api/user-team/info',
  ),
  /** `flag` is a `Referral`. */
  list: posted<{ flag: number; page: number; limit: number }, PageOf<TeamCustomer>>('api/user-team/list'),
}
