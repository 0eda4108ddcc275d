import { type Amount, deal, type PageOf, posted } from './endpoint'

/** 智赋分销: purchases give score, score is exchanged for a level, and the level gives commissions. */
export interface ScoreLevelInfo {
  user_id: number
  nickname?: string
  avatar_url?: string
  /** The level of this month. 0 before an exchange. */
  level: number
  /** The score that can be exchanged. */
  usable_score_val?: Amount
  /** Members whom this one has recommended. */
  total_childs?: Amount
  total_direct_childs?: Amount
  total_indirect_childs?: Amount
  /** Commissions. */
  total_price?: Amount
  total_direct_price?: Amount
  total_indirect_price?: Amount
  /** The number of exchanges. */
  total_exchange?: Amount
  /** The sum of the member's purchases. */
  total_consume?: Amount
  /** Points. */
  reward_score?: Amount
}

export interface LevelOffer {
  /** The highest level that the member's score is enough for, and what it costs. */
  highest_level?: number
  highest_score_val?: Amount
  level_list?: { id: number; name: string; upgrade_score_val: Amount }[]
}

const path = (entry: string) => `plugin/wisdom_distribution/api/distribution/${entry}`

export const scoreLevelApi = {
  info: posted<void, { info: ScoreLevelInfo; setting?: { app_share_title?: string; app_share_pic?: string } }>(
    path('info'),
  ),
  offer: posted<void, LevelOffer>(path('to-exchange')),
  exchange: deal<{ id: number | '' }, null>(path('do-exchange')),
  exchanges: posted<
    { page: number },
    PageOf<{ id?: number; exchange_level: number; score_val: Amount; created_at: string }>
  >(path('exchange-log-list')),
  purchases: posted<
    { page: number },
    PageOf<{ id?: number; money: Amount; score_val: Amount; order_no: string; created_at: string }>
  >(path('buy-log-list')),
  /** `flag` is a `Referral`. */
  commissions: posted<
    { page: number; flag?: number },
    PageOf<{
      id?: number
      total_direct_price?: Amount
      total_indirect_price?: Amount
      reward_score?: Amount
      created_at: string
    }>
  >(path('commission-log-list')),
  recommended: posted<
    { page: number; flag: number },
    PageOf<{ avatar_url?: string; nickname?: string; user_id: number; total_price: Amount; created_at: string }>
  >(path('spread-list')),
}
