import { type Amount, bothWays, change, endpoint, type PageOf, posted, type TextCode } from './endpoint'

/** Programmes that reward members. */
export type ProgrammeKey =
  | 'distribution'
  | 'agent'
  | 'boss'
  | 'area'
  | 'team_edu'
  | 'stock'
  | 'short_video'
  | 'achievement'
  | 'ai_group_buy'
  | 'course_distribution'
  | 'course_agent'
  | 'merchants_bonus'
  | 'consumption_area'

export interface ProgrammeEntry {
  /** 1: shown. */
  is_display: number
  plugin_name: string
  /** May contain commas. */
  total_price: Amount
  /** Only for `ai_group_buy`: income that isn't settled, and settled income. */
  ai_frozen_income?: Amount
  ai_payment_income_sum?: Amount
}

/** A member's income from recommendations, in total and by programme. */
export interface AssetOverview extends Partial<Record<ProgrammeKey, ProgrammeEntry>> {
  total_income: Amount
  /** Shown as today's income (今日收益). */
  yesterday_income: Amount
  /** Not settled yet. */
  income_frozen: Amount
  /** Can be withdrawn. */
  income: Amount
  /** Withdrawn so far. */
  total_cash: Amount
}

export interface DistributionInfo {
  user_id: number
  nickname: string
  avatar_url: string
  level_name?: string
  /** The member who invited this one. */
  parent_name?: string
  parent_avatar_url?: string
  parent_level_name?: string
  mobile?: string
  is_show_distribution_level?: number
  /** 1: the mall has rewards for repeated purchases, subsidies, or rewards for the team. */
  is_rebuy?: number
  is_subsidy?: number
  is_team?: number
  /** Commissions that aren't settled. */
  frozen_price?: Amount
  /** Settled commissions. */
  is_price?: Amount
  yesterday_price?: Amount
  /** `yesterday_price`, as the course programme may spell it. */
  yestoday_pirce?: Amount
  total_income?: Amount
  /** These rewards in total, and those of the last month. */
  rebuy_total_price?: Amount
  rebuy_last_price?: Amount
  subsidy_total_price?: Amount
  subsidy_last_price?: Amount
  team_total_price?: Amount
  team_last_price?: Amount
}

/** `direct`: on orders of customers; `indirect`: on orders of their customers. */
export const CommissionType = { direct: 1, indirect: 2 } as const

/** A commission. For courses, `course_name` and `course_price` replace the fields of the product. */
export interface DistributionLog {
  id?: number
  nickname?: string
  avatar_url?: string
  user_id?: number
  created_at?: string
  status?: TextCode
  status_text?: string
  goods_name?: string
  course_name?: string
  goods_price?: Amount
  course_price?: Amount
  price: Amount
  /** A `CommissionType`, or a higher level. */
  commission_type: number
  order_no: string
}

/** The reward of one month or settlement. */
export interface RewardRecord {
  id?: number
  month?: string
  price: Amount
  created_at: string
  total_order_price?: Amount
  total_order_goods_num?: number
  team_new_count?: number
}

export interface DistributionLogAsk {
  /** Comes from the link to the page, and is passed on as it is. */
  sign: string
  /** 0: all; else a `CommissionType`. */
  level: number
  page: number
  limit: number
}

const path = (entry: string) => `plugin/distribution/api/distribution/${entry}`
const rewards = (kind: string) => endpoint<{ page: number }, PageOf<RewardRecord>>(path(`${kind}-price-list`))

export const distributionApi = {
  info: bothWays(posted<void, { info: DistributionInfo; protocol?: string }>(path('info'))),
  log: posted<DistributionLogAsk, PageOf<DistributionLog>>(path('log-list')),
  apply: change<{ realname: string; mobile: string; marks: string }>(path('apply'), 'GET'),
  levels: endpoint<void, { list: { name: string; detail: string }[] }>(path('level-list')),
  rebuyRewards: rewards('rebuy'),
  subsidies: rewards('subsidy'),
  teamRewards: rewards('team'),
}

/** Commissions on courses. */
export const courseDistributionApi = {
  info: endpoint<void, { info: DistributionInfo; protocol?: string }>('plugin/course/api/user/distribution-info'),
  log: endpoint<DistributionLogAsk, PageOf<DistributionLog>>('plugin/course/api/user/distribution-log-list'),
}

export interface IncomeRecord {
  id?: number
  desc: string
  /** A `MoneyDirection`. */
  type: number
  money: Amount
  created_at: string
}

export const incomeApi = {
  info: posted<void, AssetOverview>('api/income/info'),
  /** `form_type` names the kinds of income, by the `from_type` to ask for. */
  list: endpoint<
    { status: 0; page: number; limit: number; date?: string; from_type?: string },
    PageOf<IncomeRecord> & { form_type?: Record<string, string> }
  >('api/income/list'),
  total: posted<{ date: string }, { add: Amount; sub: Amount }>('api/income/income-log-total'),
}

export const PointsStatus = { given: 0, pending: 1, expired: 2 } as const

/** The points of the plugin "score", 积分宝. */
export const pointsApi = {
  /** All points so far, those left, and those spent. */
  info: endpoint<
    void,
    { avatar_url: string; nickname: string; user_id: number; total_score: Amount; score: Amount; use_score: Amount }
  >('plugin/score/api/score/info'),
  /** `status` is a `PointsStatus`. */
  log: endpoint<{ page: number; status: number }, PageOf<{ id?: number; score: Amount; created_at: string }>>(
    'plugin/score/api/score/log-list',
  ),
}

/** The `changes_type` of a commission. Any other value means that money was moved to the member's income. */
export const AI_COMMISSION = 100

export interface AiGroupIncomeRecord {
  id?: number
  money: Amount
  /** A `MoneyDirection`. */
  changes_dir: number
  changes_type: number
  /** 0: not settled yet. */
  is_settle: number
  changes_desc: string
  created_at: number | string
}

export const aiGroupBuyApi = {
  incomeLog: endpoint<{ page: number; limit: number }, PageOf<AiGroupIncomeRecord>>(
    'plugin/ai_group_buy/api/Index/ai-group-income-log',
  ),
}

/** Designs for a member's invitation poster, and the finished picture. */
export const memberPosterApi = {
  designs: posted<void, { list: { id: number; share_url: string }[] }>('api/poster/list'),
  poster: posted<{ id: number }, { pic_url: string }>('api/user/poster'),
}

/** Whether the member is an area agent, or has applied to be one. */
export const userAgentStatus = endpoint<void, { is_area_agent: number; is_applying: number }>(
  'plugin/area/api/area/user-agent-status',
)
