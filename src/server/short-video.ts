import type { FollowAsk, RecommendedGoods } from './creator'
import { type Amount, change, deal, endpoint, type PageOf } from './endpoint'
import type { AttrGroup, Sku } from './goods'

export interface VideoLabel {
  id: number
  name: string
}

/** The answer stands beside the code, not below it. */
export interface LabelReply {
  list?: VideoLabel[]
  allow_create_num?: number | string
}

export interface VideoForm {
  video_url: string
  first_frame: string
  title: string
  content: string
  label_id: number[]
  /** 1 goods, 3 a place, 4 nothing. */
  related_type: 1 | 3 | 4
  related_goods_id: number | ''
  goods_name: string
  related_lat: number | ''
  related_lon: number | ''
  related_address: string
  related_detailed_address: string
  video_wide: number
  video_long: number
}

/** Goods that can be bought while a video plays. */
export interface VideoGoods {
  id: number
  name: string
  cover_pic: string
  price: string
  goods_stock?: number
  use_attr?: number
  attr_groups?: AttrGroup[]
  attr_list?: Sku[]
}

/** A video that plays on the whole screen, be it a short video or a post. */
export interface FeedVideo {
  id: number
  user_id: number
  nickname: string
  avatar_url: string
  video_url: string
  first_frame?: string
  front_cover?: string
  title?: string
  content?: string
  like_num?: number
  comment_num?: number
  share_num?: number
  is_like: number
  is_follow: number
  related_type?: number
  goods_list?: VideoGoods
  related_address?: string
  related_detailed_address?: string
  related_lat?: number | string
  related_lon?: number | string
  is_award?: number
  is_receive?: number
  is_delete?: number
  is_blacklist?: number
  video_wide?: number | string
  video_long?: number | string
}

/** The same on its creator's page. */
export interface ShortVideo extends FeedVideo {
  created_at: string | number
  /** 0 waits, 1 approved, 2 rejected. */
  check_status: number
  check_remark?: string
}

export interface FeedConfig {
  share_title?: string
  share_img?: string
  /** Only some members may publish, and whether this one may. */
  release_rule?: Amount
  release_status?: number
  remark?: string
}

export interface VideoPage<Row = ShortVideo> extends PageOf<Row> {
  config?: FeedConfig
}

export interface VideoComment {
  id: number
  avatar_url: string
  nickname?: string
  content: string
  created_at?: number | string
  is_praise?: number
  like_num?: number
}

export interface VideoBuyer {
  avatar_url: string
  nickname: string
  num: number
}

export interface AwardSummary {
  avatar_url: string
  nickname: string
  user_id: number
  unsettled: number | string
  settled: number | string
  sum_award: number | string
  yt_award: number | string
}

export interface AwardRow {
  avatar_url: string
  nickname: string
  user_id: number
  created_at: number | string
  /** The goods; the mall writes one or the other. */
  goods_name?: string
  name?: string
  order_no?: string
  total_price?: string
  money?: string | number
  integral?: string | number
  is_settlement?: number
}

interface VideoListAsk {
  page: number
  label_id?: number
  share_user_id?: string
  video_id?: string
  user_id?: number
  /** 1 what the member made, 2 what they like. */
  video_type?: 1 | 2
}

export const shortVideoApi = {
  list: endpoint<VideoListAsk, VideoPage>('plugin/short_video/api/video/video-list'),
  labels: endpoint<{ name?: string; is_recommend?: 1 | '' }, null>('plugin/short_video/api/lable/index'),
  createLabel: endpoint<{ name: string }, VideoLabel>('plugin/short_video/api/lable/create-lable'),
  settings: endpoint<void, { agreement: string }>('plugin/short_video/api/video/config-video'),
  publish: deal<VideoForm, null>('plugin/short_video/api/video/create-video'),
  remove: change<{ video_id: number }>('plugin/short_video/api/video/delete-video'),
  detail: endpoint<{ video_id: number; share_user_id?: string }, null>('plugin/short_video/api/video/video-remark'),
  like: change<{ video_id: number; type: 'praise' | 'unpraise' }>('plugin/short_video/api/video/praise-video'),
  follow: change<FollowAsk>('plugin/short_video/api/video/operation-follow'),
  share: endpoint<{ video_id: number }, null>('plugin/short_video/api/video/share-video'),
  /** Gives its reward once, however often a video is reported as seen. */
  reportWatched: change<{ video_id: number }, { balance: string | number; integral: string | number }>(
    'plugin/short_video/api/video/look-complete-video',
  ),
  ownGoods: endpoint<{ video_id: number }, PageOf<VideoBuyer>>('plugin/short_video/api/goods/shopping-list'),
  comments: endpoint<{ video_id: number; page: number }, PageOf<VideoComment>>(
    'plugin/short_video/api/comment/comment-list',
  ),
  comment: change<{ video_id: number; content: string }, VideoComment>('plugin/short_video/api/comment/create-comment'),
  likeComment: change<{ comment_id: number; type: 'praise' | 'unpraise' }>(
    'plugin/short_video/api/comment/praise-comment',
  ),
  goods: endpoint<{ cat_id: number; page: number }, PageOf<RecommendedGoods>>('plugin/short_video/api/goods/index'),
  saveProfile: change<{ background: string }>('plugin/short_video/api/user/edit-user'),
  awards: endpoint<void, AwardSummary>('plugin/short_video/api/user/user-award'),
  shoppingAwards: endpoint<{ page: number; limit?: number }, PageOf<AwardRow>>(
    'plugin/short_video/api/user/shopping-award',
  ),
  /** 1 and 2: the first and second level; 3: for watching. */
  watchingAwards: endpoint<{ page: number; limit?: number; look_type?: 1 | 2 | 3 }, PageOf<AwardRow>>(
    'plugin/short_video/api/user/look-award',
  ),
}
