import { type Amount, change, endpoint, type PageOf, type TextCode } from './endpoint'

/** The kinds of areas. */
export const AreaDepth = { province: 1, city: 2, district: 3, town: 4, street: 5 } as const

/** A member as the agent of an area (区域代理). Others have no area and no level. */
export interface AreaAgent {
  /** One of the member's areas; they may have several. */
  agent_id: number
  avatar_url: string
  nickname: string
  /** From 4 (province) to 1 (town) in `areaAgentApi`, an `AreaDepth` in `consumptionAreaApi`. */
  level: number
  /** The agent's area, as text. */
  this_area: string
  /** Commissions that aren't settled. */
  frozen_price: Amount
  /** Settled commissions. */
  is_price: Amount
  yesterday_price: Amount
  total_price: Amount
  /** Numbers of agents by kind of area. */
  province_agent_count: number
  city_agent_count: number
  district_agent_count: number
  town_agent_count: number
  street_agent_count?: number
}

export const AreaCommissionStatus = { pending: 0, settled: 1, invalid: -1 } as const

/** A commission on a purchase in the agent's area. The person is the buyer. */
export interface AreaCommission {
  id?: number
  avatar_url: string
  nickname: string
  user_id: number
  /** Unix time in seconds. */
  created_at: number | string
  /** An `AreaCommissionStatus`. */
  status: number
  goods_name: string
  order_no: string
  goods_price: Amount
  price: Amount
  /** A key of `commission_type_name_list`. */
  price_type: TextCode
}

/** A region with its agents. */
export interface AreaRegion {
  id: number
  name: string
  level: 'province' | 'city' | 'district' | 'town'
  /** An `AreaDepth`. Only one of the two programmes sends it. */
  level_number?: number | string
  agent_list?: { avatar_url: string; nickname: string }[]
}

/** A region with those below it. */
export interface AreaTree {
  id: number
  name: string
  list?: AreaTree[]
}

export interface AreaApplicationForm {
  realname: string
  mobile: string
  /** Counts like the level of an `AreaAgent`. */
  level: number
  province_id: number
  /** The ids below the area itself are 0. */
  city_id: number
  district_id: number
  town_id: number
  /** The applicant's remark. */
  marks: string
}

export interface AreaApplication {
  id?: number
  realname: string
  address: string
  /** Counts like the level of an `AreaAgent`. */
  level: number
  /** A `ReviewStatus`. */
  status: number
  /** The reviewer's comment. */
  marks: string
  created_at: string
  agent_id: number
}

/** The agent of an area within the member's own, with this area in `address`. */
export interface AreaAgentBelow {
  id?: number
  avatar_url: string
  nickname: string
  address: string
  user_id: number
  mobile: string
}

/** Two programmes have area agents, each with a plugin of its own. Their entries are the same. */
const entriesOf = (plugin: string) => {
  const path = (entry: string) => `plugin/${plugin}/api/${entry}`
  return {
    info: endpoint<{ agent_id?: number | string }, { info?: AreaAgent }>(path('area/center')),
    /** `type`: "all", "wait_settled", "settled" or "invalid". */
    log: endpoint<
      { page: number; limit: number; type: string; agent_id: number | '' },
      PageOf<AreaCommission> & { commission_type_name_list?: Record<string, string> }
    >(path('area/log')),
    /** `level` is the `AreaDepth` of the lowest regions. */
    regions: endpoint<{ level: number }, AreaTree[]>(path('district/get-list')),
    apply: change<AreaApplicationForm>(path('apply/submit')),
    applications: endpoint<{ page: number }, PageOf<AreaApplication>>(path('apply/get-list')),
    agentsBelow: endpoint<{ level: number; page: number; limit: number }, PageOf<AreaAgentBelow>>(
      path('agent/get-children-agent-list'),
    ),
    regionsBelow: endpoint<{ parent_id: number | string }, AreaRegion[]>(path('district/get-list-by-parent-id')),
    towns: endpoint<{ district_id: number }, AreaRegion[]>(path('district/get-town-list')),
  }
}
export type AreaEntries = ReturnType<typeof entriesOf>

export const areaAgentApi = entriesOf('area')
export const consumptionAreaApi = {
  ...entriesOf('consumption_area'),
  levels: endpoint<void, { level: number; name: string }[]>('plugin/consumption_area/api/apply/get-level'),
}

/** An area agent on the older page, which has entries of its own. */
export interface OlderAreaAgent {
  avatar_url: string
  nickname: string
  user_id: number
  level_name: string
  /** 1: the member is an area agent. */
  is_area: number
  /** Commissions that aren't settled. */
  frozen_price: Amount
  /** Settled commissions. */
  is_price: Amount
  yesterday_price: Amount
  total_price: Amount
}

export interface OlderAreaCommission extends Omit<AreaCommission, 'created_at' | 'status' | 'price_type'> {
  created_at: string
  status: TextCode
}

export const olderAreaAgentApi = {
  info: endpoint<void, OlderAreaAgent>('plugin/area/api/area/info'),
  /** `status` 0: all; 1: pending; 2: settled; 3: invalid. */
  log: endpoint<{ page: number; status: number }, PageOf<OlderAreaCommission>>('plugin/area/api/area/log-list'),
  apply: change<{ realname: string; mobile: string; address: string }>('plugin/area/api/area/apply'),
}
