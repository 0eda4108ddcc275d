import { type Amount, change, deal, endpoint, type PageOf } from './endpoint'
import type { Picture } from './goods'
import type { OrderAsk, OrderPreview, OrderSubmitAsk, OrderSubmitResult } from './order'

/** How the mall wants its bargains to look, and their rules. */
export interface BargainConfig {
  title: string
  /** Behind the pages. */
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
  /** The floor. */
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
  /** The member's own on these goods that still runs; 0: none. */
  bargain_order_id: number
  app_share_title: string
  app_share_pic: string
}

export interface BargainCut {
  avatar: string
  nickname: string
  price: Amount
}

/** One member's bargain, as everybody sees it. */
export interface Bargain {
  goods_id: number
  goods_attr_id: number
  goods_name: string
  cover_pic: string
  initiator_avatar: string
  initiator_nickname: string
  now_price: Amount
  min_price: Amount
  /** Cut so far, and left to cut. */
  bargain_price: Amount
  worse_price: Amount
  bargain_price_per: Amount
  /** 0 until it is paid, 1 bought; any other: it ended without. */
  status: number
  /** 1: can be bought before the floor is reached. */
  type: number
  finish_time_at: number | string
  total_people: number
  /** One page of the cuts. */
  list: BargainCut[]
  app_share_title: string
  app_share_pic: string
}

/** One of the member's own, in their list. */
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
  status: number
}

/** 1: this member has cut before. `bargain` comes with the cut of a friend. */
export type CutResult = 1 | { info: { price: Amount }; bargain?: { nickname: string } }

export const bargainApi = {
  settings: endpoint<void, BargainConfig>('plugin/bargain/api/index/index'),
  banners: endpoint<void, BargainBanner[]>('plugin/bargain/api/index/banner'),
  goods: endpoint<{ page: number }, PageOf<BargainOffer>>('plugin/bargain/api/goods/list'),
  detail: endpoint<{ goods_id: number }, BargainGoods>('plugin/bargain/api/goods/detail'),
  start: deal<{ goods_id: number }, { bargain_order_id: number }>('plugin/bargain/api/order/bargain-submit'),
  /** Happens once for each member, however often it is asked for. */
  cut: change<{ bargain_order_id: number }, CutResult>('plugin/bargain/api/order/user-join-bargain'),
  /** `status`: 1 running, -1 ended. */
  list: endpoint<{ page: number; status: 1 | -1 }, PageOf<BargainSummary>>('plugin/bargain/api/order/bargain-list'),
  activity: endpoint<{ bargain_order_id: number; page: number }, Bargain>('plugin/bargain/api/order/activity'),
  preview: endpoint<OrderAsk, OrderPreview>('plugin/bargain/api/order/order-preview'),
  submit: deal<OrderSubmitAsk & { course_data: { activity_id: number; course_list: number[] } }, OrderSubmitResult>(
    'plugin/bargain/api/order/order-submit',
  ),
}
