// What the programmes for agents have in common (agents).
import { type Amount, endpoint, type PageOf, type Word } from './endpoint'

/** A level of a programme, and what it brings. */
export interface RightsLevel {
  name: string
  detail: string
}

/** What a member who takes no part yet is told, with a code other than 0. */
export interface Applicant {
  /** 1: they may apply. */
  is_apply?: Amount
  /** 2: the last application was refused. */
  status?: Amount
  reason?: string
  protocol?: string
}

/** Somebody below a member in one of the programmes. */
export interface TeamMember {
  nickname: string
  avatar_url?: string
  user_id: number
  mobile?: string
  created_at: string
  team_count: number
  first_team_count: number
  other_team_count: number
  total_price: Amount
}

export interface AgentInfo {
  nickname: string
  avatar_url?: string
  user_id: number
  level_name?: string
  frozen_price?: Amount
  is_price?: Amount
  yesterday_price?: Amount
  total_price?: Amount
  /** 1: somebody recommended the member, `parent_agent`. */
  is_parent?: number
  parent_agent?: { nickname: string; avatar_url?: string; level_name?: string; user_id: number } | null
}

/** A reward for what somebody bought. */
export interface AgentLog {
  id?: number
  nickname: string
  avatar_url?: string
  user_id: number
  created_at: string
  status?: Word
  goods_name?: string
  goods_price?: Amount
  /** Stands in for the goods where courses are sold. */
  course?: { name: string; price: Amount } | null
  price: Amount
  order_no: string
}

interface LogAsk {
  /** The kind of reward. */
  type: number
  page: number
  limit?: number
}

const dealers = (root: string) => ({
  info: endpoint<void, AgentInfo>(`${root}/info`),
  log: endpoint<LogAsk, PageOf<AgentLog>>(`${root}/log-list`),
  /** `flag` 1: brought by the member; 2: by those; 0: any. */
  team: endpoint<
    { page: number; level: number; flag: number },
    PageOf<TeamMember> & { level_list?: { level: number; name: string; total: Amount }[] }
  >(`${root}/team-list`),
  levels: endpoint<void, { list: RightsLevel[] }>(`${root}/level-list`),
})
export type DealerEntries = ReturnType<typeof dealers>

/** An order that counts for a member's achievement. */
export type AchievementOrder = Omit<AgentLog, 'course' | 'price'> & { indicators_num: number }

export const agentApi = dealers('plugin/agent/api/agent')
export const bonusAgentApi = dealers('plugin/merchants_bonus/api/merchants-bonus')
export const teamAgentApi = {
  ...dealers('plugin/team_edu/api/agent'),
  achievement: endpoint<
    { page: number },
    PageOf<AchievementOrder> & {
      nickname: string
      avatar_url?: string
      mobile?: string
      level_name?: string
      /** Numbers of orders: the team's, and those of its smaller branch. */
      team_price?: Amount
      elite_price?: Amount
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

export interface ShareholderInfo {
  nickname: string
  avatar_url?: string
  user_id: number
  mobile?: string
  level_name?: string
  /** 0: the member is no shareholder. */
  is_boss?: number
  /** How often the pool is shared out: 0 daily, 1 weekly, else monthly. */
  period?: number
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

const shareholders = (root: string) => ({
  info: endpoint<void, { info: ShareholderInfo }>(`${root}/info`),
  /** Here `price` is a share in percent. */
  log: endpoint<LogAsk, PageOf<AgentLog>>(`${root}/log-list`),
  payouts: endpoint<
    { page: number; limit?: number },
    PageOf<{ id?: number; created_at: string; start_time: string; end_time: string; price_type: Word; price: Amount }>
  >(`${root}/price-list`),
  team: endpoint<{ page: number; level: number }, PageOf<TeamMember>>(`${root}/team-list`),
  levels: endpoint<void, { level_list: RightsLevel[] }>(`${root}/level-list`),
})
export type ShareholderEntries = ReturnType<typeof shareholders>

export const shareholderApi = shareholders('plugin/boss/api/boss')
export const bonusShareholderApi = shareholders('plugin/store_boss/api/boss')
