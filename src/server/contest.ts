// PK: contests between members, and between teams.
import { type Amount, change, deal, endpoint, type PageOf, posted } from './endpoint'
import type { BannerBlock } from './page-block'
import type { PaymentPayload, PayType } from './payment'

/** `limit` for the lists of contests, which the client shows whole. */
export const ALL_ROWS = 9999

export interface ContestPrize {
  /** "1等奖" */
  prize_level: number | string
  prize_name: string
  /** How many prizes there are, and how many winners. */
  prize_amount: Amount
  winner_amount: Amount
}

export const ContestType = { individual: 1, team: 2 } as const
export type ContestType = (typeof ContestType)[keyof typeof ContestType]

export const ContestStatus = { notStarted: 0, running: 1, ended: 2, cancelled: 3 } as const

/** What is counted. */
export const PerformanceType = { customers: 1, sales: 2 } as const

/** One contest; the mall calls it a period (期数). */
export interface Contest {
  id: number
  name: string
  /** `ContestStatus` */
  status: number
  /** `PerformanceType` */
  performance_type: number
  begin_time: string
  end_time: string
  /** The entry fee. */
  price: Amount
  prize: ContestPrize[]
  share_title: string
  share_pic: string
  share_desc: string
}

/** The member's own entry in an individual contest. `open`: they can still enter. */
export const IndividualEntry = { open: 0, joined: 1, full: 2 } as const

/** The member's own team in a team contest. `open`: they can still create one. */
export const TeamEntry = { inReview: 0, approved: 1, refused: 2, full: 3, open: 4 } as const

export interface ContestEntry {
  /** `IndividualEntry` or `TeamEntry` */
  activity_apply_status: number
}

interface ContestPerson {
  avatar_url: string
  nickname: string
  mobile: string
}

export interface ContestParticipant extends ContestPerson {
  user_id: number
  /** 1 marks the member's own row; it isn't the rank. */
  ranking: number | string
  performance_type: number
  performance: Amount
}

/** The member's request to join a team. */
export const TeamRequestStatus = { none: 0, joined: 1, refused: 2, inReview: 3 } as const

/** A team with its leader's avatar, name and phone number. */
export interface ContestTeamRow extends ContestPerson {
  id: number
  name: string
  team_leader_user_id: number
  /** The QR code of the team's chat group. */
  wechat_group_img: string
  performance_goal: Amount
  team_member_num: number
  performance: Amount
  /** The most members that a team can have; -1: no limit. */
  people_max_amount: Amount
  /** `TeamRequestStatus` */
  apply_status: number
}

export interface ContestRanking<Row> extends ContestEntry {
  activity: Contest
  list: Row[]
}

/** A contest that the member takes part in. */
export interface OwnContestBase {
  activity_id: number
  activity_name: string
  activity_status: number
  user_id: number
  performance_type: number
  performance_goal: Amount
  performance_rank: number | string
  begin_time: string
  end_time: string
  /** Its details can't be opened. */
  disabled?: boolean
}

export interface OwnContest extends OwnContestBase {
  price: Amount
  created_at: string
}

export interface OwnTeamContest extends OwnContestBase {
  /** The team's id. */
  id: number
  name: string
  team_leader_user_id: number
  team_member_num: number
  /** The member's own result. */
  performance: Amount
}

export interface ContestMember {
  user_id: number
  performance: Amount
  user: ContestPerson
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
    teamLeader: ContestPerson
    activity: Contest & { people_max_amount: Amount }
  }
  list: ContestMember[]
  is_team_leader: number
  /** `TeamRequestStatus` */
  apply_status: number
}

export interface ContestApplication {
  id: number
  created_at: string
  user?: ContestPerson
}

/** A customer whom a participant has invited or sold to. Name and avatar stand in the row or in `user`. */
export interface ContestCustomer extends Partial<ContestPerson> {
  user?: ContestPerson
  created_at?: string
  money?: Amount
}

export interface ContestResults {
  share_user: ContestPerson
  /** The first is the total. */
  share_user_performance: Amount[]
  list: ContestCustomer[]
}

/** The order for the entry fee. */
export interface ContestEntryOrder {
  order_no: string
  money: Amount
  /** 1: there is nothing to pay. */
  is_free: number
}

type ResultsAsk = { activity_id?: number; team_id?: number; user_id: number; limit: typeof ALL_ROWS }

export const contestApi = {
  banners: endpoint<void, BannerBlock>('plugin/pk/api/setting/get-banner'),
  rules: endpoint<void, { person: string; team: string }>('plugin/pk/api/setting/get-rules'),
  list: endpoint<{ page: 1; limit: typeof ALL_ROWS; activity_type: ContestType }, PageOf<Contest>>(
    'plugin/pk/api/activity/get-list',
  ),
  participants: endpoint<{ activity_id: number }, ContestRanking<ContestParticipant>>(
    'plugin/pk/api/personal-member/get-starting-list',
  ),
  teams: endpoint<{ activity_id: number }, ContestRanking<ContestTeamRow>>('plugin/pk/api/team/get-starting-team-list'),
  detail: endpoint<{ activity_id: number }, Contest & ContestEntry>(
    'plugin/pk/api/activity/get-detail-person-activity',
  ),
  teamContest: endpoint<{ id: number }, Contest & ContestEntry>('plugin/pk/api/activity/get-detail'),
  own: endpoint<{ limit: typeof ALL_ROWS }, PageOf<OwnContest>>('plugin/pk/api/personal-member/get-my-list'),
  ownTeams: endpoint<{ limit: typeof ALL_ROWS }, PageOf<OwnTeamContest>>('plugin/pk/api/team/get-list'),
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
  /** Withdraws a refused team; `id` is the contest's. */
  withdrawTeam: change<{ id: number }>('plugin/pk/api/team/cancel', 'GET'),
  /** Whether payments need the payment password, and whether the member has set one. */
  passwordStatus: endpoint<void, { pay_password_status: number; user_transaction_password: number | string | boolean }>(
    'plugin/pk/api/pay/pay-password-status',
  ),
  pay: deal<{ order_no: string; pay_type: PayType; transaction_password?: string }, PaymentPayload>(
    'plugin/pk/api/pay/pay',
  ),
  team: endpoint<{ team_id: number }, ContestTeamDetail>('plugin/pk/api/team/get-team-member-list'),
  teamApplications: endpoint<{ team_id: number; limit: typeof ALL_ROWS }, PageOf<ContestApplication>>(
    'plugin/pk/api/team/get-team-member-apply-list',
  ),
  removeMember: change<{ team_id: number; user_id: number }>('plugin/pk/api/team/team-member-out'),
  accept: change<{ apply_id: number }>('plugin/pk/api/team/team-member-apply-pass'),
  refuse: change<{ apply_id: number }>('plugin/pk/api/team/team-member-apply-un-pass'),
  /** Sends a request to the team's leader. */
  joinTeam: change<{ team_id: number }>('plugin/pk/api/team/join'),
  /** Accepts a leader's invitation. */
  acceptInvitation: change<{ team_id: number | '' }>('plugin/pk/api/team/public-join'),
  invited: endpoint<ResultsAsk, ContestResults>('plugin/pk/api/invite-log/get-list'),
  achievements: endpoint<ResultsAsk, ContestResults>('plugin/pk/api/performance-log/get-list'),
  reportShare: endpoint<{ activity_type: ContestType; url: string }, null>('plugin/pk/api/share/share-log'),
  reportVisit: posted<{ visit_user_id: number; share_user_id: string; activity_type: string }, null>(
    'plugin/pk/api/share/share-visit-log',
  ),
}
