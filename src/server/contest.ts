// PK排行榜: contests for one and for teams (games).
import { type Amount, change, deal, endpoint, type PageOf } from './endpoint'
import type { BannerBlock } from './page-block'
import type { PaymentPayload, PayType } from './payment'

export interface ContestPrize {
  prize_level: Amount
  prize_name: string
  prize_amount: Amount
  winner_amount: Amount
}

/** One period of a contest. */
export interface Contest {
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
  prize: ContestPrize[]
  share_title: string
  share_pic: string
  share_desc: string
}

/**
 * Where the member stands. Alone: 0 may sign up, 1 has signed up, 2 full. For teams: 0 under review, 1 approved,
 * 2 refused, 3 full, 4 may create one.
 */
export interface ContestStanding {
  activity_apply_status: number
}

interface PkPerson {
  avatar_url: string
  nickname: string
  mobile: string
}

export interface ContestRunner extends PkPerson {
  user_id: number
  /** 1: this is the member; it is no place. */
  ranking: Amount
  performance_type: number
  performance: Amount
}

/** A team with its leader's face, name and number. */
export interface ContestTeamRow extends PkPerson {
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

export interface ContestRanking<Row> extends ContestStanding {
  activity: Contest
  list: Row[]
}

/** A contest of the member's own. */
export interface OwnContestBase {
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

export interface OwnContest extends OwnContestBase {
  price: Amount
  created_at: string
}

export interface OwnTeamContest extends OwnContestBase {
  /** The team's. */
  id: number
  name: string
  team_leader_user_id: number
  team_member_num: number
  /** The member's own. */
  performance: Amount
}

export interface ContestMember {
  user_id: number
  performance: Amount
  user: PkPerson
}

export interface ContestTeamDetail {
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
    activity: Contest & { people_max_amount: Amount }
  }
  list: ContestMember[]
  is_team_leader: number
  apply_status: number
}

export interface ContestApplication {
  id: number
  created_at: string
  user: PkPerson
}

/** A customer whom somebody has brought, or who has bought. Their facts stand in the row or in `user`. */
export interface ContestCustomer extends Partial<PkPerson> {
  user?: PkPerson
  created_at?: string
  money?: Amount
}

export interface ContestResults {
  share_user: PkPerson
  /** The first is the total. */
  share_user_performance: Amount[]
  list: ContestCustomer[]
}

/** What has to be paid to take part. */
export interface ContestEntryOrder {
  order_no: string
  money: Amount
  is_free: number
}

type ResultsAsk = { activity_id?: number; team_id?: number; user_id: number; limit: 9999 }

/** Contests between members, and between teams of them. */
export const contestApi = {
  banners: endpoint<void, BannerBlock>('plugin/pk/api/setting/get-banner'),
  rules: endpoint<void, { person: string; team: string }>('plugin/pk/api/setting/get-rules'),
  /** `activity_type`: 1 alone, 2 teams. */
  list: endpoint<{ page: 1; limit: 9999; activity_type: 1 | 2 }, PageOf<Contest>>('plugin/pk/api/activity/get-list'),
  runners: endpoint<{ activity_id: number }, ContestRanking<ContestRunner>>(
    'plugin/pk/api/personal-member/get-starting-list',
  ),
  teams: endpoint<{ activity_id: number }, ContestRanking<ContestTeamRow>>('plugin/pk/api/team/get-starting-team-list'),
  detail: endpoint<{ activity_id: number }, Contest & ContestStanding>(
    'plugin/pk/api/activity/get-detail-person-activity',
  ),
  teamContest: endpoint<{ id: number }, Contest & ContestStanding>('plugin/pk/api/activity/get-detail'),
  own: endpoint<{ limit: 9999 }, PageOf<OwnContest>>('plugin/pk/api/personal-member/get-my-list'),
  ownTeams: endpoint<{ limit: 9999 }, PageOf<OwnTeamContest>>('plugin/pk/api/team/get-list'),
  join: deal<{ activity_id: number; performance_goal: string }, ContestEntryOrder>(
    'plugin/pk/api/activity/person-join',
  ),
  createTeam: deal<
    {
      name: string
      activity_id: number
      performance_goal: string
      leader_mobile: string
      wechat_group_img: string
    },
    ContestEntryOrder
  >('plugin/pk/api/team/create'),
  /** Takes a refused application back; `id` is the period's. */
  withdrawTeam: change<{ id: number }>('plugin/pk/api/team/cancel'),
  passwordStatus: endpoint<void, { pay_password_status: number; user_transaction_password: Amount | boolean }>(
    'plugin/pk/api/pay/pay-password-status',
  ),
  pay: deal<{ order_no: string; pay_type: PayType; transaction_password?: string }, PaymentPayload>(
    'plugin/pk/api/pay/pay',
  ),
  team: endpoint<{ team_id: number }, ContestTeamDetail>('plugin/pk/api/team/get-team-member-list'),
  teamApplications: endpoint<{ team_id: number; limit: 9999 }, PageOf<ContestApplication>>(
    'plugin/pk/api/team/get-team-member-apply-list',
  ),
  removeMember: change<{ team_id: number; user_id: number }>('plugin/pk/api/team/team-member-out'),
  accept: change<{ apply_id: number }>('plugin/pk/api/team/team-member-apply-pass'),
  refuse: change<{ apply_id: number }>('plugin/pk/api/team/team-member-apply-un-pass'),
  /** Asks the leader to be taken in. */
  joinTeam: change<{ team_id: number }>('plugin/pk/api/team/join'),
  /** Accepts a leader's invitation. */
  acceptInvitation: change<{ team_id: number | '' }>('plugin/pk/api/team/public-join'),
  invited: endpoint<ResultsAsk, ContestResults>('plugin/pk/api/invite-log/get-list'),
  achievements: endpoint<ResultsAsk, ContestResults>('plugin/pk/api/performance-log/get-list'),
  reportShare: endpoint<{ activity_type: 1 | 2; url: string }, null>('plugin/pk/api/share/share-log'),
  reportVisit: endpoint<{ visit_user_id: number; share_user_id: string; activity_type: string }, null>(
    'plugin/pk/api/share/share-visit-log',
  ),
}
