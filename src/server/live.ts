import { change, deal, endpoint, type PageOf, posted } from './endpoint'

export interface LiveAnchor {
  id: number
  /** The anchor's member id. */
  user_id: number
  nick_name: string
  head_img: string
  /** 1: the member follows this anchor. */
  is_focus?: number
}

/** `recorded` lives have ended, too; those with `ended` have no recording. */
export const LiveStatus = { expired: -2, ended: -1, announced: 0, recorded: 1, running: 2 } as const

/** A live broadcast, from its announcement to its recording. */
export interface LiveRecord {
  id: number
  /** The anchor's member id. */
  user_id: number
  /** The `id` of `anchor`. */
  anchor_id: number
  /** Some malls leave it out. */
  anchor?: LiveAnchor
  title: string
  cover_img: string
  category_id: number
  /** `LiveStatus` */
  status: number
  start_time: string
  end_time: number | string
  watch_num: number
  like_num: number
  /** The sum of all sales. */
  pay_money: string
  expect_commission: string
  subscription_num: number
  share_num: number
  /** Where the anchor sends the picture. */
  push_url: string
  /** Where viewers get it. */
  pull_url: string
  /** The recording. */
  play_url: string
  /** The live's name at the messaging service. */
  im_group_id: string | number
  /** The co-host. Some malls leave it out. */
  guest?: { user_id: number; nickname: string; avatar_url: string; pull_url: string }
}

export interface LiveGoods {
  id: number
  goods_id: number
  /** The id with which it is added to a showcase. */
  goods_warehouse_id: number
  name: string
  cover_pic: string
  price: string
  goods_stock: number
  commission: string
  /** The number sold. */
  virtual_sales: number
  /** 1: this anchor may not sell it. */
  is_not_can_buy?: number
  not_can_buy_reason?: string
}

export interface LiveCategory {
  id: number
  name: string
}

/** How a gift is paid. */
export const GiftType = { balance: 0, points: 1 } as const

export interface LiveGift {
  id: number
  name: string
  icon: string
  money: string
  /** `GiftType` */
  type: number
}

/** What becoming an anchor takes: nothing, a sum spent in the mall, or a number of orders. */
export const AnchorCondition = { none: 1, spending: 2, orders: 3 } as const

export const AnchorAuditStatus = { inReview: 0, refused: 1, approved: 2 } as const

export interface AnchorApplication {
  is_anchor: number
  /** `AnchorCondition` */
  join_type: number
  /** `AnchorAuditStatus`; null without an application */
  audit_status: number | null
  remark: string
  introduce: string
  is_can_apply: number
  /** The sum to be spent, in yuan. */
  consum: string
  /** The number of orders to be placed. */
  order_num: number
  /** Products of which one has to be bought. */
  goods_list: { id: number; cover_pic: string; name: string; original_price: string; virtual_sales: number }[]
}

export const AnchorStatus = { noLive: 0, hasLive: 1, blocked: 2 } as const

export interface AnchorCentre {
  id: number
  nick_name: string
  head_img: string
  anchor_level: { name: string } | null
  /** An `AnchorStatus`. */
  status: number
  fans_num: number
  sum_watch_num: number
  order_count: number
  order_money: string
  commission: string
  record: Pick<LiveRecord, 'id' | 'title' | 'cover_img' | 'watch_num' | 'start_time'> | null
}

/** The announcement of a live. */
export interface LiveNotice {
  cover_img: string
  title: string
  introduce: string
  category_id: number | ''
  /** Ids joined by commas. */
  goods_id: string | number
  start_time: string
}

export interface LiveOrder {
  order_no: string
  created_at: number | string
  username: string
  avatar_url: string
  goods_info: { name: string; pic_url: string; attr_list: { attr_name: string }[] }
  unit_price: string
  commission: string
  /** 1: sent. */
  is_send: number
  /** 1: received. */
  is_confirm: number
  /** `CommissionStatus` */
  status: number
}

export const CommissionStatus = { open: 0, paid: 1 } as const

/** Which orders an anchor sees: `status` in the request. */
export const OrderFilter = { all: 0, notReceived: 1, received: 2 } as const

/** Which of the orders that haven't been received: `active_status` in the request. */
export const ShippingFilter = { notSent: 1, sent: 2 } as const

export interface GiftEntry {
  avatar_url: string
  nickname: string
  reward_time: string
  name: string
  money: string
  /** `GiftType` */
  type: number
}

interface Buyer {
  avatar_url: string
  nickname: string
  mobile: string
}

/** A viewer's spending in a live. */
export interface Spender extends Buyer {
  user_id: number
  /** The sum. */
  num: number | string
}

export interface Trend {
  /** The captions along the axis, one for each value. */
  time?: string[]
  value?: (number | string)[]
}

export interface LiveReport {
  info: Record<'title' | 'start_time' | 'end_time' | 'live_time', string> & { watch_num: number; like_num: number }
  goods_arr: { id: number; name: string; order_num: number; total_price: string; commission: string }[]
  /** New orders, followers, viewers and sales during the live. */
  order_arr: Trend
  attention_arr: Trend
  watch_arr: Trend
  amount_arr: Trend
}

/** `add_num`, `pay_num` and `cancel_num` are today's. */
type FansFigure = 'fans_num' | 'total_pay_price' | 'add_num' | 'pay_num' | 'cancel_num' | 'order_num'
export type FansReport = Record<FansFigure, number | string> & {
  fans_detail: { list: { id: number; nickname: string; watch_num: number; pay_money: string }[] }
}

/** The member's account at the messaging service. */
export interface RoomUser {
  account: string
  /** The account's password. */
  usersig: string
  nickname: string
  avatar_url: string
  /** 1: the member follows the anchor. */
  is_focus: number
  /** Where the member's own picture is sent as a co-host. */
  push_url: string
}

/** An announced live, which members can subscribe to. */
export interface Subscription {
  id: number
  title: string
  cover_img: string
  head_img: string
  nick_name: string
  start_time: number | string
  is_subscribe: number
  subscription_num: number
  goods_list: LiveGoods[]
}

export const ScreenAction = { show: 0, hide: 1 } as const
type ScreenAction = (typeof ScreenAction)[keyof typeof ScreenAction]

const root = 'plugin/live/api'
interface OfRecord {
  record_id: number | string
}

/** The viewers' side of lives. */
export const liveApi = {
  list: endpoint<
    { category_id: number | string },
    { banner?: { img_path: string }[]; category?: LiveCategory[]; live: { list: LiveRecord[] } }
  >(`${root}/live/list`),
  /** The live, and the member's part in it. */
  visit: endpoint<OfRecord, { record: LiveRecord; user_info: RoomUser }>(`${root}/live/live-user-info`),
  /** The gifts that viewers can send. */
  gifts: endpoint<{ id: number | string }, { gift: LiveGift[] }>(`${root}/live/live`),
  /** Reports that the member has entered the room. */
  enter: posted<OfRecord & { user_id: number }, null>(`${root}/live/room-user`),
  goods: endpoint<OfRecord & { page: number; limit: 100 }, PageOf<LiveGoods>>(`${root}/goods/goods-list`),
  /** Toggles following. A mall may refuse a follower with code 1 instead. */
  follow: change<OfRecord & { user_id: number; category_id: number; anchor_id: number }>(`${root}/live/focus`),
  like: posted<OfRecord & { user_id: number; num?: number }, null>(`${root}/live/add-like`),
  gift: deal<OfRecord & { gift_id: number; gift_number: number }, null>(`${root}/anchor/add-gift-log`),
  /** Viewers get `watch_award` after every `watch_award_seconds`, at most `watch_award_pick_times` times. */
  rewardInfo: endpoint<
    OfRecord,
    Record<
      'watch_award_seconds' | 'watch_award_pick_times' | 'has_pick_times' | 'watch_award' | 'enable_watch_award',
      number
    >
  >(`${root}/live/watch-reward-info`),
  /** The mall limits the number of claims itself, so asking twice gives one reward. */
  claimReward: change<OfRecord>(`${root}/live/add-watch-reward`, 'GET'),
  status: posted<{ id: number | string }, { status: number }>(`${root}/anchor/get-status`),
  share: endpoint<OfRecord & { user_id: number }, null>(`${root}/live/share`),
  subscription: posted<{ id: number | string }, Subscription>(`${root}/anchor/subscribe-record`),
  subscribe: change<{ id: number }>(`${root}/anchor/subscribe`),
}

/** The anchors' side of lives. */
export const anchorApi = {
  application: posted<void, AnchorApplication>(`${root}/anchor/apply`),
  certify: change<
    Record<'real_name' | 'card_no' | 'mobile' | 'verify_code' | 'card_front_img' | 'card_back_img', string>
  >(`${root}/anchor/authentication`),
  centre: posted<void, AnchorCentre>(`${root}/anchor/anchor-info`),
  profile: posted<
    void,
    Record<'head_img' | 'nick_name' | 'mobile' | 'created_at', string> & { commission: number | string }
  >(`${root}/anchor/anchor-detail`),
  save: change<{ head_img: string } | { nick_name: string }>(`${root}/anchor/anchor-save`),
  categories: posted<void, LiveCategory[]>(`${root}/anchor/get-category`),
  create: deal<Pick<LiveNotice, 'cover_img' | 'title' | 'category_id' | 'goods_id'> & { start_time: number }, number>(
    `${root}/live/create-record`,
  ),
  notice: posted<{ id: string }, LiveNotice>(`${root}/anchor/update-record`),
  saveNotice: deal<LiveNotice & { id?: string }, null>(`${root}/anchor/add-record`),
  notices: posted<{ page: number }, PageOf<LiveRecord>>(`${root}/anchor/get-record-list`),
  deleteNotice: change<{ id: number }>(`${root}/anchor/del-record`),
  history: endpoint<{ page: number }, { live: PageOf<LiveRecord> }>(`${root}/anchor/live-history`),
  /** The address differs from mall to mall. */
  deleteHistory: change<{ id: number }>(import.meta.env.MALL_LIVE_DELETE_PATH || `${root}/anchor/del-history`, 'GET'),
  canStart: posted<OfRecord, null>(`${root}/live/get-room-info`),
  start: change<OfRecord>(`${root}/live/start-live`),
  stop: change<OfRecord>(`${root}/live/stop-live`, 'GET'),
  /** Adds a co-host's picture to the stream, or removes it. */
  mix: change<OfRecord & { conn_user_id: number }>(`${root}/live/mix-stream`),
  unmix: change<OfRecord & { conn_user_id: number }>(`${root}/live/cancel-mix-stream`),
  /** Reports once a minute how long the live has lasted. */
  reportTime: endpoint<OfRecord & { video_time: string }, null>(`${root}/live/report-live-time`),
  /** Stores how long it has lasted, when the anchor leaves. */
  saveTime: posted<OfRecord & { record_time: string }, null>(`${root}/anchor/record-time-update`),
  onScreen: posted<OfRecord, PageOf<LiveGoods>>(`${root}/anchor/screen-goods-list`),
  putOnScreen: change<OfRecord & { goods_id: number; type: ScreenAction }>(`${root}/anchor/screen-goods-update`),
  /** All gifts that the anchor has received. */
  gifts: posted<{ page: number }, PageOf<GiftEntry>>(`${root}/anchor/reward-list`),
  /** Those of one live. */
  giftsOfLive: endpoint<OfRecord & { page: number; pagesize: 50 }, PageOf<GiftEntry>>(`${root}/anchor/reward-list`),
  /** `type` 1: the ranking by spending. */
  spenders: endpoint<OfRecord & { page: number; type: 1; pagesize: 50 }, PageOf<Spender>>(`${root}/bill/my-live-list`),
  /** The same ranking, for the anchor's room. */
  roomSpenders: posted<
    { id: number | string; page: 1; limit: 50 },
    PageOf<Buyer & { id: number; share_user_id: number; total_pay_price: string }>
  >(`${root}/anchor/record-data`),
  report: endpoint<OfRecord, LiveReport>(`${root}/bill/my-live-data`),
  fans: posted<{ limit: 50; page: 1 }, FansReport>(`${root}/anchor/fans-data`),
  showcase: endpoint<{ page: number; limit?: number; keyword?: string; anchor_id?: number }, PageOf<LiveGoods>>(
    `${root}/goods/show-list`,
  ),
  market: endpoint<{ page: number; cat_id: number | string; keyword: string }, PageOf<LiveGoods>>(`${root}/goods/list`),
  marketCategories: endpoint<void, LiveCategory[]>(`${root}/cat/list`),
  addGoods: change<{ goods_id: string }>(`${root}/goods/add`, 'GET'),
  removeGoods: change<{ goods_id: number }>(`${root}/goods/del`, 'GET'),
  /** `status` is an `OrderFilter`, `active_status` a `ShippingFilter`. */
  orders: endpoint<{ status: number; active_status?: number; page: number; limit: 20 }, PageOf<LiveOrder>>(
    `${root}/order/list`,
  ),
  /** All income, the part that isn't settled, and the settled part. */
  commission: endpoint<void, Record<'sum' | 'frozen' | 'wallet', string>[]>(`${root}/order/money`),
  articles: posted<{ page: number }, PageOf<{ id: number; title: string }>>(`${root}/article/list`),
  article: endpoint<{ id: string }, { title: string; content: string; created_at: number | string }>(
    `${root}/article/info`,
  ),
}

/** The mall has two codes for running lives. */
export const MiniRoomStatus = { running: 101, announced: 102, recorded: 103, alsoRunning: 105, expired: 107 } as const

export interface MiniRoom {
  roomid: number | string
  name: string
  share_img: string
  anchor_name: string
  start_time: number | string
  end_time: number | string
  /** `MiniRoomStatus` */
  live_status: number
}

export interface MiniRooms {
  config: {
    name: string
    /** 0: closed; `msg` says why. */
    status: number
    msg: string
    images: { pic_url: string; url: string }[]
    /** 2: two rooms in a row. */
    display_type: number
  }
  /** `errcode` isn't 0 when there are no more rooms. */
  list: { room_info: MiniRoom[]; errcode: number }
}

/** Lives in the messaging app. */
export const miniLive = endpoint<{ start: number; limit: number }, MiniRooms>('plugin/mpwx_live/api/wechat-live/index')
