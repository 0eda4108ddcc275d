// 免费夺宝: raffles whose codes are bought with coins.
import { type Amount, bothWays, change, deal, endpoint, type PageOf } from './endpoint'
import type { GoodsComment } from './goods'
import type { BannerBlock, NavBlock } from './page-block'

export interface RaffleGoods {
  name: string
  price: string
  pic: string
  goods_attr?: { attr_name_str: string; price?: string }
}

export const RaffleStatus = { notStarted: 0, running: 1, drawn: 2 } as const

/** One period in which the codes for a prize are sold and drawn. */
export interface Raffle {
  id: number
  /** A `RaffleStatus`. */
  status: number
  /** The number of the period. */
  term: number | string
  /** All codes, those left, and the most for one member. */
  total_amount: Amount
  surplus_amount: Amount
  limit_amount: Amount
  /** Price of a code, in coins. */
  currency: Amount
  /** Seconds until the draw. */
  count_down: number | string
  start_time: string
  end_time: string
  join_people: number
  goods: RaffleGoods
}

export interface RaffleDetail {
  detail: Raffle & {
    /** The member's coins. */
    user_currency: Amount
    share_title: string
    share_pic: string
    goods: RaffleGoods & {
      /** JSON text: [{ pic_url }]. */
      pic_url: string
      goods_detail: string
    }
  }
  join_list: { avatar_url: string }[]
  my_join: { lucky_code: string }[]
  winner: { avatar_url: string; nickname: string; buy_amount: Amount; win_time: string; lucky_code: string }[]
}

export const RaffleEntryStatus = { waiting: 0, won: 1, lost: 2 } as const

/** A member's part in a raffle, with one or more codes. */
export interface RaffleEntry {
  id: number
  activity_id: number
  /** A `RaffleEntryStatus`. */
  status: number
  /** Seconds until the draw. */
  count_down: number | string
  total_amount: Amount
  join_people: number
  goods: RaffleGoods
}

export interface RaffleResult extends RaffleEntry {
  status_text: string
  /** The member's codes, and the winning ones, separated by ",". */
  lucky_code: string
  win_lucky_code: string
  /** Seconds left to claim the prize. */
  cash_prize_expire: number | string
  /** 1: claimed. */
  is_cash: number
}

export interface RaffleParticipant {
  avatar_url: string
  nickname: string
  user_id: number
  /** 1: won. */
  status: number
  buy_amount: Amount
  created_at: string
}

export interface RaffleHome {
  avatar_url: string
  nickname: string
  level_name: string
  /** The member's id. */
  user_jd: number | string
  balance: string
  /** The member's coins. */
  currency: Amount
  score: Amount
  join_number: Amount
  remain_join_number: Amount
  win_number: Amount
}

/** Settings that the mall hasn't made are missing. */
export interface RaffleSettings {
  basic?: {
    /** The title of the page with all raffles. */
    front_name?: string
    /** Pictures with the rules. */
    rules_looting_imgs?: { rules_looting_imgs: string }[]
    /** HTML. */
    common_problem?: string
  }
  /** `textColor` is the background of the page. */
  banner?: BannerBlock & { textColor?: string }
  /** 1: rows; 2: two columns. */
  goods_typesetting?: { listStyle: number }
  icon?: NavBlock
}

export interface CoinLog extends PageOf<{
  id: number
  desc: string
  created_at: string
  amount: Amount
  /** A `MoneyDirection`. */
  type: number
  /** The member's coins after this entry. */
  current_amount: Amount
}> {
  /** The member's points, and the points for one coin. */
  exchange_info: { score: Amount; exchange_rate: Amount }
}

export const PrizeOrderStatus = { cancelled: -1, unsent: 0, sent: 1, received: 2, reviewed: 3 } as const
export type PrizeOrderStatus = (typeof PrizeOrderStatus)[keyof typeof PrizeOrderStatus]

/** The delivery of a prize. */
export interface PrizeOrder {
  id: number
  order_no: string
  status: PrizeOrderStatus
  goods: RaffleGoods
  total_pay_price: string
}

export interface PrizeOrderDetail extends PrizeOrder {
  name: string
  mobile: string
  address: string
  created_at: string
  /** When the member took part. */
  join_at: string
  send_type_name: string
  remark: string
  express_price: string
  pay_price: string
  express_no: string
  express_code: string
  express: string
  order_goods_list: { goods_info: { pic_url: string; name: string; attr_list?: { attr_name: string }[] } }[]
}

export interface PrizeReview {
  /** In seconds. */
  created_at: number | string
  score: Amount
  content: string
  goods: RaffleGoods
}

/** Asks for rows of every status. */
export const ANY_STATUS = -1

export const raffleApi = {
  home: endpoint<void, RaffleHome>('plugin/free_loot/api/index/index'),
  settings: endpoint<void, RaffleSettings>('plugin/free_loot/api/index/get-config'),
  coinLog: endpoint<{ page: number; limit: number }, CoinLog>('plugin/free_loot/api/index/currency-list'),
  /** Turns points into coins. */
  exchange: deal<{ score: string }, null>('plugin/free_loot/api/index/exchange', 'GET'),
  news: endpoint<void, { title: string }[]>('plugin/free_loot/api/index/join-win-list'),
  zone: endpoint<{ status: number; keyword: string; cat_id: number; page: number; limit: number }, PageOf<Raffle>>(
    'plugin/free_loot/api/free-loot/index',
  ),
  categories: endpoint<void, { id: number; name: string; pic_url: string }[]>(
    'plugin/free_loot/api/free-loot/cat-list',
  ),
  detail: endpoint<{ id: number }, RaffleDetail>('plugin/free_loot/api/free-loot/detail'),
  join: deal<{ activity_id: number; amount: number }, null>('plugin/free_loot/api/free-loot/join', 'GET'),
  /** `id` is the raffle's on its own page, and the entry's on the page of a result. */
  draw: change<{ id: number }>('plugin/free_loot/api/free-loot/draw-prize', 'GET'),
  /** `id` is the raffle's. */
  participants: endpoint<{ id: number; keyword: string; page: number; limit: number }, PageOf<RaffleParticipant>>(
    'plugin/free_loot/api/free-loot/join-list',
  ),
  /** `status`: a `RaffleEntryStatus` or `ANY_STATUS`. */
  entries: endpoint<
    { status: number; page: number; limit: number },
    PageOf<RaffleEntry> & { status_data?: { opening_count?: number; win_count?: number; not_win_count?: number } }
  >('plugin/free_loot/api/free-loot/loot-list'),
  result: endpoint<{ id: number }, RaffleResult>('plugin/free_loot/api/free-loot/loot-detail'),
  claim: deal<{ join_id: number; remark: string; address_id: number }, null>(
    'plugin/free_loot/api/order/cash-prize',
    'GET',
  ),
  /** `status`: a `PrizeOrderStatus` but `cancelled`, or `ANY_STATUS`. */
  orders: endpoint<{ status: number; page: number; limit: number }, PageOf<PrizeOrder>>(
    'plugin/free_loot/api/order/index',
  ),
  order: endpoint<{ id: number }, { detail: PrizeOrderDetail }>('plugin/free_loot/api/order/detail'),
  confirm: change<{ order_id: number }>('plugin/free_loot/api/order/confirm', 'GET'),
  /** `order_id` and `id` are the same; `pic_list` is JSON text. */
  review: change<{ order_id: number; id: number; grade_level: number; content: string; pic_list: string }>(
    'plugin/free_loot/api/order/comment',
  ),
  ownReview: endpoint<{ order_id: number }, { comments: PrizeReview }>('plugin/free_loot/api/order/order-comment'),
  reviews: bothWays(
    endpoint<{ activity_id: number; page?: number; limit?: number }, GoodsComment>(
      'plugin/free_loot/api/order/comment-list',
    ),
  ),
}
