import { deal, endpoint, type PageOf } from './endpoint'

type Flag = number | string

/** A member who earns a score by buying, changes it into a level, and earns by those whom they brought. */
export interface WisdomInfo {
  user_id: number
  nickname?: string
  avatar_url?: string
  /** Of this month; 0 before it is exchanged. */
  level: Flag
  usable_score_val?: Flag
  total_childs?: Flag
  total_direct_childs?: Flag
  total_indirect_childs?: Flag
  total_price?: Flag
  total_direct_price?: Flag
  total_indirect_price?: Flag
  total_exchange?: Flag
  total_consume?: Flag
  reward_score?: Flag
}

export interface LevelOffer {
  highest_level?: Flag
  highest_score_val?: Flag
  level_list?: { id: number; name: string; upgrade_score_val: Flag }[]
}

const path = (entry: string) => `plugin/wisdom_distribution/api/distribution/${entry}`

export const wisdom_distribution = {
  info: endpoint<void, { info: WisdomInfo; setting?: { app_share_title?: string; app_share_pic?: string } }>(
    path('info'),
  ),
  to_exchange: endpoint<void, LevelOffer>(path('to-exchange')),
  do_exchange: deal<{ id: number | '' }, null>(path('do-exchange')),
  exchange_log_list: endpoint<
    { page: number },
    PageOf<{ id?: number; exchange_level: Flag; score_val: Flag; created_at: string }>
  >(path('exchange-log-list')),
  buy_log_list: endpoint<
    { page: number },
    PageOf<{ id?: number; money: Flag; score_val: Flag; order_no: string; created_at: string }>
  >(path('buy-log-list')),
  /** `flag` 1: for members brought directly; 2: for those whom they brought. */
  commission_log_list: endpoint<
    { page: number; flag?: number },
    PageOf<{
      id?: number
      total_direct_price?: Flag
      total_indirect_price?: Flag
      reward_score?: Flag
      created_at: string
    }>
  >(path('commission-log-list')),
  spread_list: endpoint<
    { page: number; flag: number },
    PageOf<{ avatar_url?: string; nickname?: string; user_id: number; total_price: Flag; created_at: string }>
  >(path('spread-list')),
}
