// 业绩奖励: monthly rewards for a team's sales.
import { type Amount, type PageOf, posted } from './endpoint'

export interface AchievementSummary {
  id: number
  avatar_url: string
  nickname: string
  /** The settlement period, as text. */
  achievement_time: string
  /** Rewards that aren't settled, settled ones, and all together. */
  no_settle?: Amount
  settled?: Amount
  sum_settle?: Amount
  /** The rules, as HTML. */
  rule_right?: string
}

/** A reward for the sales of a member and their team in one month. */
export interface SalesReward {
  grant_id: number
  personal_achievement: Amount
  team_achievement: Amount
  /** In percent. */
  award_proportion: Amount
  award_money: Amount
  created_at: number | string
  /** 1: settled. */
  is_settlement: number
}

/** A part of what a reward is based on: the sales of a team member, or one of the member's own orders. */
export interface SettledRecord {
  id: number
  user_id: number
  nickname: string
  avatar_url: string
  mobile?: string
  personal_achievement?: Amount
  created_at?: string
  price?: Amount
  name?: string
  order_no?: string
}

type BasisAsk = { page: number; grant_id: number | string }

export const achievementApi = {
  info: posted<void, AchievementSummary>('plugin/achievement/api/index/user-info'),
  /** `type` 0: all; 1: waiting; 2: settled. */
  rewards: posted<{ type: number; page: number; limit: number }, PageOf<SalesReward>>(
    'plugin/achievement/api/index/grant-log-list',
  ),
  teamSettlements: posted<BasisAsk, PageOf<SettledRecord>>('plugin/achievement/api/index/team-settled-list'),
  ownSettlements: posted<BasisAsk, PageOf<SettledRecord>>('plugin/achievement/api/index/user-settled-list'),
  /** `rule_rights`: the conditions for a reward, as text. With `enable_rules` 0 there are none. */
  settings: posted<void, { enable_rules: number | string; rule_rights: string }>(
    'plugin/achievement/api/index/get-setting',
  ),
}
