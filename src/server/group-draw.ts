// 幸运拼团: groups pay for a product, and a draw decides who gets it.
import { bothWays, change, deal, endpoint, type PageOf, posted, type TextCode } from './endpoint'
import type { OrderSubmitAsk, OrderSubmitResult } from './order'
import type { BankCard, PayData, PaymentPayload, PaymentRequest } from './payment'

/** The mall's own words for its draws; each may be missing or empty. */
export type DrawCaptions = Partial<Record<string, string>>

/** A product that a group pays for. Those who don't win it get their money back, and a compensation. */
export interface DrawGoods {
  id: number
  goods_warehouse_id: number
  activity_id: number
  price: string
  /** Members in the current group. */
  join_num: number
  goodsWarehouse: { name: string; cover_pic: string; original_price: string }
  /** `random_win_num` of the `group_num` members win. */
  activity: DrawPrize & { group_num: number; random_win_num: number }
}

/** The compensation for not winning, and its account. */
export interface DrawPrize {
  fail_attend_prize?: string | number
  fail_attend_prize_type: TextCode
}

/** Names of the accounts. */
type MoneyNames = Partial<Record<string, string>>

export interface DrawGoodsReply extends PageOf<DrawGoods> {
  money_type_arr: MoneyNames
  /** 1: the products show the compensation. */
  is_display_reward: number
}

export interface DrawZoneReply extends DrawGoodsReply {
  carousel: { pic_path: string; pic_link: string }[]
  category?: { id: number; title: string; pic_path: string }[]
  app_title: string
  share_title: string
  share_image: string
  share_desc: string
}

export interface DrawCategoryReply extends DrawGoodsReply {
  category: { bgcolor?: string; pic_adv?: string; adv_link?: string }
}

export interface DrawNews {
  id: number
  avatar_url: string
  text: string
}

/** How an order takes part: with one piece in one draw, or with each piece in a draw of its own. */
export const DrawMode = { oneDraw: 1, drawPerPiece: 2 } as const
export type DrawMode = (typeof DrawMode)[keyof typeof DrawMode]

export interface DrawJoinInfo extends DrawPrize {
  /** Members in the current group. */
  joinNum: number | string
  images: string[]
  list: DrawNews[]
  /** 1: the page shows `list`. */
  is_show_lunbo: number
  /** A `DrawMode`. */
  default_group_type: number
  /** Until the draw. */
  surplus_second: number
  /** Number of draws so far. */
  open_times: number
  /** 1: the page shows the compensation. */
  is_display_reward: number
  /** The size of a group, its winners, and those who get their money back. */
  group_num: number
  random_win_num: number
  not_win_num: number
  money_type_arr: MoneyNames
  /** The most pieces that can be bought at once, and the message for more. */
  group_goods_limit_num: number
  group_goods_limit_msg?: string
  share_title: string
  share_image: string
  share_desc: string
}

export interface DrawMember {
  user: { avatar_url: string; nickname: string; id: number }
  level_name: string
  /** How often the member can still take part. */
  can_attend_times: number
  frozen_commission: string
  commission: string
  share_title: string
  share_image: string
  share_desc: string
}

export interface DrawParticipants {
  /** What all participants have paid, and how many they are. */
  attend_money: number | string
  attend_pepole: number | string
  /** Those who still wait, and the winners, with their avatars. */
  joining_count: number
  joining_list: string[]
  win_count: number
  win_list: string[]
}

export const DrawOrderStatus = { unpaid: 0, waiting: 1, won: 2, lost: 3 } as const
export type DrawOrderStatus = (typeof DrawOrderStatus)[keyof typeof DrawOrderStatus]

export interface DrawOrder {
  id: number
  order_sn: string
  /** A `DrawOrderStatus`. */
  status: number
  status_desc: string
  attend_type_desc: string
  price: string
  pay_money: string
  buy_nums: number
  goods_warehouse?: { name: string; cover_pic: string; goods_sku_desc: string }
}

export interface DrawOrdersReply extends PageOf<DrawOrder> {
  status_arr: Partial<Record<number, string>>
}

export interface DrawLog extends PageOf<DrawOrder> {
  join_num: number
  success_num: number
  fail_num: number
}

export interface DrawOrderDetail {
  status: number
  status_desc: string
  user_name: string
  mobile: string
  address: string
  goods_name: string
  cover_pic: string
  goods_sku_desc: string
  num: number
  unit_price: string
  order_sn: string
  created_at: string
  pay_at: string
  attend_type_desc: string
  remark: string
  total_price: string
  express_original_price: string
  /** What was paid with red packets, another currency, points and balance, and the discount for the member's level. */
  redDiscount?: string | number
  newDiscount?: string | number
  score_deduction_price?: string | number
  balance?: string | number
  member_discount_price?: string | number
  pay_type_desc: string
  total_pay_price: string
}

interface Winner {
  avatar_url: string
}

/** The result of a paid order. */
export interface DrawResult {
  goods_name: string
  cover_pic: string
  money: string
  /** 1: the page shows `list`. */
  is_show_lunbo: number
  list: DrawNews[]
  created_at: string
  /** Members who wait for the same product. */
  counts: number
  /** Until the draw. */
  surplus_second: number
  /** A `DrawMode`. */
  attend_type: number
  status_text: string
  text: string
  /** The winners; empty before the draw. */
  qi_shu_list: Winner[]
  /** One for each draw of the order. */
  rows?: { status: TextCode; text: string; qi_shu_list: Winner[] }[]
}

export interface BonusPool extends PageOf<{
  avatar_url: string
  nickname: string
  win_num: number
  money_sum: string
}> {
  app_title: string
  /** The whole pool, and the number of members who share it. */
  bonus_pool_sum: string
  pepole_sum: number | string
  /** The member's share: all of it, the part that was paid out, and the rest. */
  money_sum: string
  has_money: string
  backlog_money: string
}

/** A sum from the bonus pool that was shared out. */
export interface BonusShare {
  created_at: string
  money: string
  /** The number of members, and what each got. */
  user_num: number
  user_price: string
}

export interface DrawIncomeReply extends PageOf<{
  desc: string
  created_at: string
  /** The whole income, and the part that is settled. */
  money: string
  has_money: string
  prize_type: TextCode
}> {
  money_type_arr: MoneyNames
  prize_type_arr: Partial<Record<string, string>>
  /** The sums by account: `total_has_moeny` is settled. */
  count_data?: Record<string, { total_has_moeny: string; total_moeny: string; money_type: string }>
}

export interface DrawCustomers extends PageOf<{
  user_id: number
  avatar_url: string
  nickname: string
  pay_money?: string | number
  created_at: string
}> {
  pepole_sum: number | string
  count: number
}

/** How much a member can earn by recommending others to the draws. */
export interface RewardQuota {
  /** The member's balance. */
  total_amount: string
  /** The quota that is left, the one that has expired, and the rewards paid out. */
  surplus_amount?: string
  overdue_amount?: string
  issued_amount?: string
  /** The quota of each activity, with the recommended members who take part, and their orders. */
  list: {
    activity_id: number
    activity_name: string
    user_count: number
    /** Seconds until the activity ends. */
    surplus_time: number | string
    status_txt: string
    money: string
    surplus_amount: string
    order_count: number
  }[]
}

/** The quota that a win brought, and what is left of it. */
export interface QuotaEntry {
  status_txt: string
  created_at: string
  money?: string
  surplus_amount?: string
  order_count?: number
  surplus_time?: number | string
}

/** A reward for a recommended member. */
export interface QuotaReward {
  avatar_url: string
  nickname: string
  /** The recommended member's id. */
  child_id: number
  money: string
  created_at: string
  /** When they were recommended. */
  register_at: string
}

interface PageAsk {
  page: number
  pagesize?: number
}
interface QuotaAsk {
  activity_id: number
  page: number
  limit: number
}

export const groupDrawApi = {
  captions: endpoint<void, DrawCaptions>('plugin/lucky_group/api/config/text-customize-setting'),
  member: endpoint<void, DrawMember>('plugin/lucky_group/api/user/get-detail'),
  zone: endpoint<PageAsk, DrawZoneReply>('plugin/lucky_group/api/goods/list'),
  categories: endpoint<{ page: number; category_id: number }, DrawCategoryReply>(
    'plugin/lucky_group/api/goods/category-list',
  ),
  rules: endpoint<void, { title?: string; desc: string }>('plugin/lucky_group/api/bill/group-desc'),
  joinInfo: endpoint<{ activity_id: number; id: number; goods_warehouse_id: number }, DrawJoinInfo>(
    'plugin/lucky_group/api/goods/join-num',
  ),
  poster: posted<{ goods_id: number; goods_ware_house_id: number; activity_id: number }, { pic_url: string }>(
    'plugin/lucky_group/api/goods/get-poster',
  ),
  participants: endpoint<{ goods_id: number; activity_id: number }, DrawParticipants>(
    'plugin/lucky_group/api/goods/details',
  ),
  /** `attend_type` is a `DrawMode`. */
  submit: deal<OrderSubmitAsk & { attend_type: string; activity_id: string }, OrderSubmitResult>(
    'plugin/lucky_group/api/order/do-submit-order',
  ),
  toPay: endpoint<{ token: string; queue_id: string; id: string }, PayData>('plugin/lucky_group/api/order/to-pay'),
  pay: deal<PaymentRequest, PaymentPayload>('plugin/lucky_group/api/payment/do-pay'),
  orders: posted<PageAsk & { status?: number }, DrawOrdersReply>('plugin/lucky_group/api/group/group-booking-list'),
  order: posted<{ id: number }, DrawOrderDetail>('plugin/lucky_group/api/group/group-order-detail'),
  log: posted<PageAsk & { limit?: number }, DrawLog>('plugin/lucky_group/api/group/group-order-list'),
  bonusPool: bothWays(endpoint<PageAsk, BonusPool>('plugin/lucky_group/api/bill/award-list')),
  bonusLog: posted<PageAsk, PageOf<BonusShare>>('plugin/lucky_group/api/bill/bonus-log'),
  income: endpoint<{ send_type: string; money_type: string; page: number }, DrawIncomeReply>(
    'plugin/lucky_group/api/bill/income-list',
  ),
  customers: endpoint<PageAsk & { direct_type: number }, DrawCustomers>('plugin/lucky_group/api/bill/expand-list'),

  paid: endpoint<{ order_sn: string }, DrawResult>('/plugin/lucky_group/api/order/paid'),
  outcome: endpoint<{ order_id: number }, DrawResult>('/plugin/lucky_group/api/group/group-detail'),
  publicity: endpoint<
    { activity_id: number; goods_id: number; page: number; limit: number },
    PageOf<{ /** The number of the draw. */ qi_shu: number | string; avatar_url?: string[] }>
  >('/plugin/lucky_group/api/goods/win-gong-shi'),

  /** Bank cards that commissions are paid out to. */
  cards: endpoint<{ page: number }, { list: BankCard[] }>('/plugin/lucky_group/api/user/user-bank-card-list'),
  addCard: change<{ payer_name: string; bank: string; bank_card_no: string; id?: number }>(
    '/plugin/lucky_group/api/user/add-user-bank-card',
  ),
  removeCard: change<{ id: number }>('/plugin/lucky_group/api/user/user-bank-card-del', 'GET'),

  rewardQuota: endpoint<void, RewardQuota>('/plugin/lucky_group/api/bill/reward-amount'),
  rewardQuotaOrders: endpoint<QuotaAsk, PageOf<QuotaEntry>>('/plugin/lucky_group/api/bill/reward-amount-order'),
  rewardLog: endpoint<QuotaAsk, PageOf<QuotaReward>>('/plugin/lucky_group/api/bill/reward-amount-award-log'),
}
