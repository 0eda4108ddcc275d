import { type Amount, endpoint, type PageOf, type TextCode } from './endpoint'

/** A level of a programme with its benefits. */
export interface RightsLevel {
  name: string
  detail: string
}

/** Sent with a refusal to members who don't take part yet. */
export interface Applicant {
  /** 1: they may apply. */
  is_apply?: number | string
  /** A `ReviewStatus`, of the last application. */
  status?: number | string
  reason?: string
  protocol?: string
}

export interface TeamMember {
  nickname: string
  avatar_url?: string
  user_id: number
  mobile?: string
  created_at: string
  team_count: number
  /** The direct customers, and the indirect ones. */
  first_team_count: number
  other_team_count: number
  total_price: Amount
}

export interface AgentInfo {
  nickname: string
  avatar_url?: string
  user_id: number
  level_name?: string
  /** Commissions that aren't settled. */
  frozen_price?: Amount
  /** Settled commissions. */
  is_price?: Amount
  yesterday_price?: Amount
  total_price?: Amount
  /** 1: the member has a referrer, `parent_agent`. */
  is_parent?: number
  parent_agent?: { nickname: string; avatar_url?: string; level_name?: string; user_id: number } | null
}

/** A reward for another member's purchase. */
export interface AgentLog {
  id?: number
  nickname: string
  avatar_url?: string
  user_id: number
  created_at: string
  status?: TextCode
  goods_name?: string
  goods_price?: Amount
  /** Replaces the product if it is a course. */
  course?: { name: string; price: Amount } | null
  price: Amount
  order_no: string
}

/**
 * The kinds of rewards in the dealers' programmes: for the team, for peers, for skipped levels, and two of single
 * programmes.
 */
export const AwardType = { team: 0, peer: 1, leapfrog: 2, marketSubsidy: 3, merchantBonus: 7 } as const

interface LogAsk {
  /** The kind of reward. */
  type: number
  page: number
  limit?: number
}

/** The entries of a programme with dealers: a member's figures, rewards, team, and the levels. */
const dealers = (root: string) => ({
  info: endpoint<void, AgentInfo>(`${root}/info`),
  log: endpoint<LogAsk, PageOf<AgentLog>>(`${root}/log-list`),
  /** `flag` is a `Referral`; 0: both. */
  team: endpoint<
    { page: number; level: number; flag: number },
    PageOf<TeamMember> & { level_list?: { level: number; name: string; total: Amount }[] }
  >(`${root}/team-list`),
  levels: endpoint<void, { list: RightsLevel[] }>(`${root}/level-list`),
})
export type DealerEntries = ReturnType<typeof dealers>

/** An order that counts for a member's achievement. `indicators_num` is how many orders it counts as. */
export type AchievementOrder = Omit<AgentLog, 'course' | 'price'> & { indicators_num: number }

/** 经销商: dealers. */
export const agentApi = dealers('plugin/agent/api/agent')
/** 招商分红: dealers who bring merchants to the mall. */
export const bonusAgentApi = dealers('plugin/merchants_bonus/api/merchants-bonus')
/** 团队教育奖: rewards for training a team. */
export const teamAgentApi = {
  ...dealers('plugin/team_edu/api/agent'),
  achievement: endpoint<
    { page: number },
    PageOf<AchievementOrder> & {
      nickname: string
      avatar_url?: string
      mobile?: string
      level_name?: string
      /** Numbers of orders: of the team, and of its smaller branch. */
      team_price?: Amount
      elite_price?: Amount
      /** The ratio of these numbers, in percent. */
      equal_condition?: Amount
    }
  >('plugin/team_edu/api/agent/achievement'),
}

/** Agents who sell the school's courses. */
export const courseAgentApi = {
  info: endpoint<void, { info: AgentInfo }>('plugin/course/api/user/agent-info'),
  log: endpoint<LogAsk, PageOf<AgentLog>>('plugin/course/api/user/agent-log-list'),
}

export interface TeamLevel {
  level: number
  name: string
  count?: number
}

/** How often the pool is shared out. Any other value means monthly. */
export const DividendPeriod = { daily: 0, weekly: 1 } as const

export interface ShareholderInfo {
  nickname: string
  avatar_url?: string
  user_id: number
  mobile?: string
  level_name?: string
  /** 0: the member is no shareholder. */
  is_boss?: number
  /** A `DividendPeriod`. */
  period?: number
  /** The pool of the last period, the member's share of it, and this share in percent. */
  yesterday_total_price?: Amount
  yesterday_price?: Amount
  income_rate?: Amount
  is_parent?: number
  parent_nickname?: string
  parent_avatar?: string
  parent_level_name?: string
  parent_mobile?: string
  level_list?: TeamLevel[]
}

/** A share of the pool, or an extra reward. */
export const DividendType = { share: 0, extra: 1 } as const

const shareholders = (root: string) => ({
  info: endpoint<void, { info: ShareholderInfo }>(`${root}/info`),
  /** `type` is a `DividendType`. In these records `price` is no amount: it is the member's share in percent. */
  log: endpoint<LogAsk, PageOf<AgentLog>>(`${root}/log-list`),
  payouts: endpoint<
    { page: number; limit?: number },
    PageOf<{
      id?: number
      created_at: string
      start_time: string
      end_time: string
      price_type: TextCode
      price: Amount
    }>
  >(`${root}/price-list`),
  team: endpoint<{ page: number; level: number }, PageOf<TeamMember>>(`${root}/team-list`),
  levels: endpoint<void, { level_list: RightsLevel[] }>(`${root}/level-list`),
})
export type ShareholderEntries = ReturnType<typeof shareholders>

export const shareholderApi = shareholders('plugin/boss/api/boss')
/** 门店股东分红: shareholders of stores. */
export const storeShareholderApi = shareholders('plugin/store_boss/api/boss')
