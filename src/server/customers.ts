import { endpoint, type PageOf } from './endpoint'

type Flag = number | string

/** Three levels of customers: the member's own, theirs, and the whole team. */
export interface FanCounts {
  level1_zn?: string
  level2_zn?: string
  level_team_zn?: string
  user_direct_total?: Flag
  user_indirect_total?: Flag
  user_team_total?: Flag
  loss_user_direct_total?: Flag
  loss_user_indirect_total?: Flag
  loss_user_team_total?: Flag
}

export interface CustomerOverview extends FanCounts {
  /** Any number but 0 opens the statistics and the customers' own pages. */
  authority?: Flag
  username?: string
  user_level_name?: string
  avatar_url?: string
  /** Today's figures of one level. */
  level_list?: {
    add_counts?: Flag
    huoyue_counts?: Flag
    add_order_counts?: Flag
    pay_order_counts?: Flag
    total_price?: Flag
    shouyu_money?: Flag
  }
}

export interface CustomerRecord {
  id: number
  name?: string
  avatar_url?: string
  /** Shown; `mobile2` is the one to call. */
  mobile?: string
  mobile2?: string
  created_at: string
  order_total: Flag
  order_price_total: Flag
  total_income: Flag
  active_user_team_total: Flag
  loss_user_team_total: Flag
  user_team_order_total: Flag
}

export interface MemberPortrait extends FanCounts {
  avatar_url?: string
  name?: string
  level_name?: string
  mobile?: string
  last_login_at?: string
  buy_power?: { unit_price: Flag; total_orders: Flag; total_price: Flag; last_time?: string }
  tag?: { name: string }[]
  user_promote_identity?: { name: string; level_name: string }[]
  interest?: { name: string; list: { name: string; counts: Flag }[] }[]
}

export interface RankingEntry {
  user_id: number
  nickname: string
  avatar_url?: string
  mobile?: string
  last_login_at?: string
  user_team_order_price_total?: Flag
  commission_total?: Flag
  user_direct_order_total?: Flag
  user_direct_order_price_total?: Flag
  user_direct_total?: Flag
  /** Its place on the podium stays empty. */
  air?: boolean
}

export interface Ranking {
  authority?: Flag
  list?: RankingEntry[]
  page?: Flag
  page_count?: Flag
}

export interface FilterOption {
  name: string
  value: string
  /** Of an option with parts: their keys and labels. */
  child_arrs?: Record<string, string>
}

/** One filter of the customers, plain or ("much") in groups of options. */
export type FilterDefinition = { val: string; default?: string } & (
  | { type?: undefined; key: string; arrs: FilterOption[] }
  | {
      type: 'much'
      key?: string
      arrs: { name: string; value: string; child_arrs: { name: string; value: string }[] }[]
    }
)

/** The members whom one has brought to the mall. */
export const customers = {
  myCustomer: endpoint<{ level: number }, CustomerOverview>('api/user/my-customer'),
  myChildrenList: endpoint<{ level: number; page: number; limit: number }, PageOf<CustomerRecord>>(
    'api/user/my-children-list',
  ),
  todayAddList: endpoint<{ page: number; limit: number }, PageOf<CustomerRecord>>('api/user/today-add-list'),
  userDetail: endpoint<{ id: string }, MemberPortrait>('api/user/user-detail'),
}

/** What the mall counts about them. */
export const operation = {
  operate_income_ranking: endpoint<{ page: number }, Ranking>('api/user-statistics/operate-income-ranking'),
  bring_goods_ranking: endpoint<{ day: number; page?: number }, Ranking>('api/user-statistics/bring-goods-ranking'),
  recommend_ranking: endpoint<{ sort: string; page?: number }, Ranking>('api/user-statistics/recommend-ranking'),
  screen: endpoint<void, FilterDefinition[]>('api/user-statistics/screen'),
  /** `condition`: the chosen filters as JSON. */
  screen_data: endpoint<{ page: number; condition?: string }, PageOf<CustomerRecord> & { page?: Flag }>(
    'api/user-statistics/screen-data',
  ),
}

/** A customer, with what they and their own team have bought. */
export interface TeamCustomer {
  children: { id: number; nickname: string; avatar_url?: string; mobile?: string }
  created_at: string
  order_count: Flag
  team_user_count: Flag
  total_price: Flag
  team_total_price: Flag
}

export const userTeam = {
  /** Without a `team_commission` teams earn nothing here, and aren't shown. */
  info: endpoint<void, { team_level?: { name: string; count: Flag }[]; team_commission?: object | null }>(
    'api/user-team/info',
  ),
  /** `flag` 1: brought by the member; 2: by those. `type` 0: everybody; 1: dealers; 2: who has a team; 3: area agents. */
  list: endpoint<{ flag: number; type: number; page: number; limit: number }, PageOf<TeamCustomer>>(
    'api/user-team/list',
  ),
}
