// PK排行榜: contests for one and for teams (games).
import { type Amount, change, deal, endpoint, type PageOf } from './endpoint'
import type { BannerBlock } from './page-block'
import type { PaymentPayload, PayType } from './payment'

export interface PkPrize {
  prize_level: Amount
  prize_name: string
  prize_amount: Amount
  winner_amount: Amount
}

/** One period of a contest. */
export interface PkActivity {
  id: number
  name: string
  /** 0 not started, 1 running, 2 ended, 3 cancelled. */
  status: number
  /** What counts: 1 new customers, 2 sales. */
  performance_type: number
  begin_time: string
  end_time: string
  /** To take part. */
  price: Amount
  prize: PkPrize[]
  share_title: string
  share_pic: string
  share_desc: string
}

/**
 * Where the member stands. Alone: 0 may sign up, 1 has signed up, 2 full. For teams: 0 under review, 1 approved,
 * 2 refused, 3 full, 4 may create one.
 */
export interface PkStanding {
  activity_apply_status: number
}

interface PkPerson {
  avatar_url: string
  nickname: string
  mobile: string
}

export interface PkRunner extends PkPerson {
  user_id: number
  /** 1: this is the member; it is no place. */
  ranking: Amount
  performance_type: number
  performance: Amount
}

/** A team with its leader's face, name and number. */
export interface PkTeamRow extends PkPerson {
  id: number
  name: string
  team_leader_user_id: number
  wechat_group_img: string
  performance_goal: Amount
  team_member_num: number
  performance: Amount
  /** -1: as many as like to. */
  people_max_amount: Amount
  /** The member's application: 0 none, 1 joined, 2 refused, 3 under review. */
  apply_status: number
}

export interface PkRanking<Row> extends PkStanding {
  activity: PkActivity
  list: Row[]
}

/** A contest of the member's own. */
export interface MyPk {
  activity_id: number
  activity_name: string
  activity_status: number
  user_id: number
  performance_type: number
  performance_goal: Amount
  performance_rank: Amount
  begin_time: string
  end_time: string
  /** Nothing more is told of it. */
  disabled?: boolean
}

export interface MyPersonalPk extends MyPk {
  price: Amount
  created_at: string
}

export interface MyTeamPk extends MyPk {
  /** The team's. */
  id: number
  name: string
  team_leader_user_id: number
  team_member_num: number
  /** The member's own. */
  performance: Amount
}

export interface PkMember {
  user_id: number
  performance: Amount
  user: PkPerson
}

export interface PkTeamDetail {
  team: {
    id: number
    name: string
    activity_id: number
    wechat_group_img: string
    performance_goal: Amount
    team_member_num: number
    performance?: Amount
    performance_type: number
    teamLeader: PkPerson
    activity: PkActivity & { people_max_amount: Amount }
  }
  list: PkMember[]
  is_team_leader: number
  apply_status: number
}

export interface PkApplication {
  id: number
  created_at: string
  user: PkPerson
}

/** A customer whom somebody has brought, or who has bought. Their facts stand in the row or in `user`. */
export interface PkCustomer extends Partial<PkPerson> {
  user?: PkPerson
  created_at?: string
  money?: Amount
}

export interface PkResults {
  share_user: PkPerson
  /** The first is the total. */
  share_user_performance: Amount[]
  list: PkCustomer[]
}

/** What has to be paid to take part. */
export interface PkEntryOrder {
  order_no: string
  money: Amount
  is_free: number
}

type ResultsAsk = { activity_id?: number; team_id?: number; user_id: number; limit: 9999 }

/** Contests between members, and between teams of them. */
export const pk = {
  pkSetting: endpoint<void, BannerBlock>('plugin/pk/api/setting/get-banner'),
  getRules: endpoint<void, { person: string; team: string }>('plugin/pk/api/setting/get-rules'),
  /** `activity_type`: 1 alone, 2 teams. */
  moreActivityList: endpoint<{ page: 1; limit: 9999; activity_type: 1 | 2 }, PageOf<PkActivity>>(
    'plugin/pk/api/activity/get-list',
  ),
  startingPersonalList: endpoint<{ activity_id: number }, PkRanking<PkRunner>>(
    'plugin/pk/api/personal-member/get-starting-list',
  ),
  startingTeamList: endpoint<{ activity_id: number }, PkRanking<PkTeamRow>>(
    'plugin/pk/api/team/get-starting-team-list',
  ),
  detailPersonActivity: endpoint<{ activity_id: number }, PkActivity & PkStanding>(
    'plugin/pk/api/activity/get-detail-person-activity',
  ),
  getTeamActivityListDetail: endpoint<{ id: number }, PkActivity & PkStanding>('plugin/pk/api/activity/get-detail'),
  getMyList: endpoint<{ limit: 9999 }, PageOf<MyPersonalPk>>('plugin/pk/api/personal-member/get-my-list'),
  getMyTeamList: endpoint<{ limit: 9999 }, PageOf<MyTeamPk>>('plugin/pk/api/team/get-list'),
  personJoin: deal<{ activity_id: number; performance_goal: string }, PkEntryOrder>(
    'plugin/pk/api/activity/person-join',
  ),
  teamCreate: deal<
    {
      name: string
      activity_id: number
      performance_goal: string
      leader_mobile: string
      wechat_group_img: string
    },
    PkEntryOrder
  >('plugin/pk/api/team/create'),
  /** Takes a refused application back; `id` is the period's. */
  teamCancel: change<{ id: number }>('plugin/pk/api/team/cancel'),
  payPasswordStatus: endpoint<void, { pay_password_status: number; user_transaction_password: Amount | boolean }>(
    'plugin/pk/api/pay/pay-password-status',
  ),
  pkPay: deal<{ order_no: string; pay_type: PayType; transaction_password?: string }, PaymentPayload>(
    'plugin/pk/api/pay/pay',
  ),
  teamMemberList: endpoint<{ team_id: number }, PkTeamDetail>('plugin/pk/api/team/get-team-member-list'),
  teamMemberApplyList: endpoint<{ team_id: number; limit: 9999 }, PageOf<PkApplication>>(
    'plugin/pk/api/team/get-team-member-apply-list',
  ),
  teamMemberOut: change<{ team_id: number; user_id: number }>('plugin/pk/api/team/team-member-out'),
  applyPass: change<{ apply_id: number }>('plugin/pk/api/team/team-member-apply-pass'),
  applyUnPass: change<{ apply_id: number }>('plugin/pk/api/team/team-member-apply-un-pass'),
  /** Asks the leader to be taken in. */
  teamJoin: change<{ team_id: number }>('plugin/pk/api/team/join'),
  /** Accepts a leader's invitation. */
  teamJoin2: change<{ team_id: number | '' }>('plugin/pk/api/team/public-join'),
  inviteListDetails: endpoint<ResultsAsk, PkResults>('plugin/pk/api/invite-log/get-list'),
  performanceListDetails: endpoint<ResultsAsk, PkResults>('plugin/pk/api/performance-log/get-list'),
  shareLog: endpoint<{ activity_type: 1 | 2; url: string }, null>('plugin/pk/api/share/share-log'),
  shareVisitLog: endpoint<{ visit_user_id: number; share_user_id: string; activity_type: string }, null>(
    'plugin/pk/api/share/share-visit-log',
  ),
}
