import { endpoint, type PageOf } from './endpoint'

/** The amounts of a member who recommends goods, and a programme under its key. */
export interface AssetOverview {
  total_income: number | string
  yesterday_income: number | string
  income_frozen: number | string
  income: number | string
  total_cash: number | string
  [programme: string]: number | string | ProgrammeEntry | undefined
}

export interface ProgrammeEntry {
  is_display: number | boolean | string
  plugin_name: string
  /** May carry commas. */
  total_price: number | string
  ai_frozen_income?: number | string
  ai_payment_income_sum?: number | string
}

type Flag = number | string

export interface DistributionInfo {
  user_id: number
  nickname: string
  avatar_url: string
  level_name?: string
  /** Who recommended the member. */
  parent_name?: string
  parent_avatar_url?: string
  parent_level_name?: string
  mobile?: string
  is_show_distribution_level?: Flag
  is_rebuy?: Flag
  is_subsidy?: Flag
  is_team?: Flag
  frozen_price?: Flag
  is_price?: Flag
  yesterday_price?: Flag
  /** The same, as the course programme may write it. */
  yestoday_pirce?: Flag
  total_income?: Flag
  rebuy_total_price?: Flag
  rebuy_last_price?: Flag
  subsidy_total_price?: Flag
  subsidy_last_price?: Flag
  team_total_price?: Flag
  team_last_price?: Flag
}

/** What a member who isn't a distributor yet is told, with a code other than 0. */
export interface DistributionState {
  /** 1: they may apply. */
  is_apply?: Flag
  /** 2: the last application was refused. */
  status?: Flag
  reason?: string
  protocol?: string
}

/** A commission; courses have names of their own for the goods. */
export interface DistributionLog {
  id?: number
  nickname?: string
  avatar_url?: string
  user_id?: number
  created_at?: string
  status?: string
  status_text?: string
  goods_name?: string
  course_name?: string
  goods_price?: Flag
  course_price?: Flag
  price: Flag
  /** Above 1: of a customer's customer. */
  commission_type: Flag
  order_no: string
}

/** What one month, or one settlement, brought. */
export interface RewardRecord {
  id?: number
  month?: string
  price: Flag
  created_at: string
  total_order_price?: Flag
  total_order_goods_num?: Flag
  team_new_count?: Flag
}

export interface DistributionLogAsk {
  sign: string
  /** 0: all; 1: of customers; 2: of their customers. */
  level: number
  page: number
  limit: number
}

const path = (entry: string) => `plugin/distribution/api/distribution/${entry}`
const rewards = (kind: string) => endpoint<{ page: number }, PageOf<RewardRecord>>(path(`${kind}-price-list`))

export const distribution = {
  info: endpoint<void, { info: DistributionInfo; protocol?: string }>(path('info')),
  log_list: endpoint<DistributionLogAsk, PageOf<DistributionLog>>(path('log-list')),
  apply: endpoint<{ realname: string; mobile: string; marks: string }, null>(path('apply')),
  level_list: endpoint<void, { list: { name: string; detail: string }[] }>(path('level-list')),
  rebuy_price_list: rewards('rebuy'),
  subsidy_price_list: rewards('subsidy'),
  team_price_list: rewards('team'),
}

/** The programme that pays members for courses. */
export const courseDistribution = {
  distribution_info: endpoint<void, { info: DistributionInfo; protocol?: string }>(
    'plugin/course/api/user/distribution-info',
  ),
  distribution_log_list: endpoint<DistributionLogAsk, PageOf<DistributionLog>>(
    'plugin/course/api/user/distribution-log-list',
  ),
}

export interface IncomeRecord {
  id?: number
  desc: string
  /** 1: received. */
  type: Flag
  money: Flag
  created_at: string
}

export const income = {
  info: endpoint<void, AssetOverview>('api/income/info'),
  /** `form_type` names the kinds of income. */
  list: endpoint<
    { status: 0; page: number; limit: number; date?: string; from_type?: string },
    PageOf<IncomeRecord> & { form_type?: Record<string, string> }
  >('api/income/list'),
  income_log_total: endpoint<{ date: string }, { add: Flag; sub: Flag }>('api/income/income-log-total'),
}

/** The points of a plugin of their own. */
export const score = {
  info: endpoint<
    void,
    { avatar_url: string; nickname: string; user_id: number; total_score: Flag; score: Flag; use_score: Flag }
  >('plugin/score/api/score/info'),
  /** `status` 0: given; 1: on the way; 2: expired. */
  log_list: endpoint<{ page: number; status: number }, PageOf<{ id?: number; score: Flag; created_at: string }>>(
    'plugin/score/api/score/log-list',
  ),
}

export interface AiGroupIncomeRecord {
  id?: number
  money: Flag
  /** 1: in; 2: out. */
  changes_dir: Flag
  /** 100: a commission; else it became income. */
  changes_type: Flag
  is_settle: Flag
  changes_desc: string
  created_at: number
}

export const intelligentCollage = {
  index: endpoint<{ page: number; limit: number }, PageOf<AiGroupIncomeRecord>>(
    'plugin/ai_group_buy/api/Index/ai-group-income-log',
  ),
}

/** The designs of a member's own poster, and the picture made of one. */
export const memberPoster = {
  list: endpoint<void, { list: { id: number | string; share_url: string }[] }>('api/poster/list'),
  poster: endpoint<{ id: number }, { pic_url: string }>('api/user/poster'),
}

/** Whether the member is an agent for an area, or waits to be one. */
export const userAgentStatus = endpoint<void, { is_area_agent: Flag; is_applying: Flag }>(
  'plugin/area/api/area/user-agent-status',
)
