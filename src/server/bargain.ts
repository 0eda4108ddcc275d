import { type Amount, change, deal, endpoint, type PageOf, posted } from './endpoint'
import type { Picture } from './goods'
import type { OrderAsk, OrderPreview, OrderSubmitAsk, OrderSubmitResult } from './order'

/** Title, look and rules of the bargain pages. */
export interface BargainConfig {
  title: string
  /** The pages' background. */
  color: `#${string}` | ''
  rule: string
}

export interface BargainBanner {
  pic_url: string
  banner: { page_url: string }
}

export interface BargainOffer {
  goods_id: number
  cover_pic: string
  name: string
  price: Amount
  /** The lowest price that friends can reach. */
  min_price: Amount
}

export interface BargainGoods {
  goods_id: number
  name: string
  min_price: Amount
  stock: number
  join_num: number
  pic_url?: Picture[]
  video_url: string
  detail: string
  /** Unix seconds. */
  end_time: number | string
  /** The member's running bargain on these goods; 0: none. */
  bargain_order_id: number
  app_share_title: string
  app_share_pic: string
}

/** Who has cut the price, and by how much. */
export interface BargainCut {
  avatar: string
  nickname: string
  price: Amount
}

/** Other values mean that a bargain ended without a purchase. */
export const BargainStatus = { running: 0, bought: 1 } as const

export interface Bargain {
  goods_id: number
  goods_attr_id: number
  goods_name: string
  cover_pic: string
  initiator_avatar: string
  initiator_nickname: string
  now_price: Amount
  min_price: Amount
  /** Cut so far. */
  bargain_price: Amount
  /** Left to cut. */
  worse_price: Amount
  /** Progress in percent. */
  bargain_price_per: Amount
  /** `BargainStatus` */
  status: number
  /** 1: the goods can be bought before the lowest price is reached. */
  type: number
  finish_time_at: number | string
  /** The number of cuts. */
  total_people: number
  /** One page of the cuts. */
  list: BargainCut[]
  app_share_title: string
  app_share_pic: string
}

/** One of the member's own bargains. */
export interface BargainSummary {
  bargain_order_id: number
  goods_id: number
  goods_name: string
  cover_pic: string
  min_price: Amount
  bargain_price: Amount
  /** Left to cut. */
  reset_price: Amount
  finish_time_at: number | string
  /** `BargainStatus` */
  status: number
}

/**
 * 1: this member has cut the price before. Otherwise `info.price` is what the cut took off. A friend's cut also returns
 * `bargain`, with the name of the member who started it.
 */
export type CutResult = 1 | { info: { price: Amount }; bargain?: { nickname: string } }

export const bargainApi = {
  settings: endpoint<void, BargainConfig>('plugin/bargain/api/index/index'),
  banners: endpoint<void, BargainBanner[]>('plugin/bargain/api/index/banner'),
  goods: endpoint<{ page: number }, PageOf<BargainOffer>>('plugin/bargain/api/goods/list'),
  detail: endpoint<{ goods_id: number }, BargainGoods>('plugin/bargain/api/goods/detail'),
  start: deal<{ goods_id: number }, { bargain_order_id: number }>('plugin/bargain/api/order/bargain-submit'),
  /** Each member can cut once; further requests change nothing. */
  cut: change<{ bargain_order_id: number }, CutResult>('plugin/bargain/api/order/user-join-bargain'),
  /** `status`: 1 running, -1 ended. */
  list: endpoint<{ page: number; status: 1 | -1 }, PageOf<BargainSummary>>('plugin/bargain/api/order/bargain-list'),
  /** One bargain, with a page of its cuts. */
  activity: endpoint<{ bargain_order_id: number; page: number }, Bargain>('plugin/bargain/api/order/activity'),
  preview: posted<OrderAsk, OrderPreview>('plugin/bargain/api/order/order-preview'),
  /** `course_data` is for goods that come with courses; here it is empty. */
  submit: deal<OrderSubmitAsk & { course_data: { activity_id: number; course_list: number[] } }, OrderSubmitResult>(
    'plugin/bargain/api/order/order-submit',
  ),
}
