import type { FollowAsk, RecommendedGoods } from './creator'
import { change, deal, type PageOf, posted } from './endpoint'
import type { AttrGroup, Sku } from './goods'

export interface VideoLabel {
  id: number
  name: string
}

/** The answer of `labels`. Its fields stand beside `code`, not in `data`. */
export interface LabelReply {
  list?: VideoLabel[]
  allow_create_num?: number | string
}

/** What a video links to. */
export const RelatedType = { goods: 1, place: 3, nothing: 4 } as const
export type RelatedType = (typeof RelatedType)[keyof typeof RelatedType]

export interface VideoForm {
  video_url: string
  first_frame: string
  title: string
  content: string
  label_id: number[]
  related_type: RelatedType
  related_goods_id: number | ''
  goods_name: string
  related_lat: number | ''
  related_lon: number | ''
  related_address: string
  related_detailed_address: string
  /** Width and height of the video in pixels. */
  video_wide: number
  video_long: number
}

/** The goods linked to a video. */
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

/** A full-screen video: a short video or a post. */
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
  /** `RelatedType` */
  related_type?: number
  goods_list?: VideoGoods
  related_address?: string
  related_detailed_address?: string
  related_lat?: number | string
  related_lon?: number | string
  /** 1: watching it to the end earns a reward. */
  is_award?: number
  /** 1: the member already has this reward. */
  is_receive?: number
  is_delete?: number
  /** 1: the mall has blocked it. */
  is_blacklist?: number
  video_wide?: number | string
  video_long?: number | string
}

export const VideoStatus = { inReview: 0, approved: 1, rejected: 2 } as const

/** A video in its creator's list. */
export interface ShortVideo extends FeedVideo {
  created_at: string | number
  /** `VideoStatus` */
  check_status: number
  /** Why it was rejected. */
  check_remark?: string
}

export interface FeedConfig {
  share_title?: string
  share_img?: string
  /** Not 0: only some members may publish. */
  release_rule?: number | string
  /** Whether this member may publish. */
  release_status?: number
  /** What a member needs to do to be allowed to publish. */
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
  /** Today's income. */
  sum_award: number | string
  /** All income so far. */
  yt_award: number | string
}

export interface AwardRow {
  avatar_url: string
  nickname: string
  user_id: number
  created_at: number | string
  /** The goods' name comes as `goods_name` or as `name`. */
  goods_name?: string
  name?: string
  order_no?: string
  total_price?: string
  money?: string | number
  /** Points. */
  integral?: string | number
  /** 1: settled. */
  is_settlement?: number
}

/** Which of a member's videos are listed: those they made, or those they like. */
export const VideoListType = { made: 1, liked: 2 } as const
export type VideoListType = (typeof VideoListType)[keyof typeof VideoListType]

/** The kinds of rewards that don't come from a sale: 一级奖励, 二级奖励 and 观看奖励. */
export const ViewAwardType = { firstLevel: 1, secondLevel: 2, watching: 3 } as const
export type ViewAwardType = (typeof ViewAwardType)[keyof typeof ViewAwardType]

interface VideoListAsk {
  page: number
  label_id?: number
  share_user_id?: string
  video_id?: string
  user_id?: number
  video_type?: VideoListType
}

export const shortVideoApi = {
  list: posted<VideoListAsk, VideoPage>('plugin/short_video/api/video/video-list'),
  labels: posted<{ name?: string; is_recommend?: 1 | '' }, null>('plugin/short_video/api/lable/index'),
  createLabel: posted<{ name: string }, VideoLabel>('plugin/short_video/api/lable/create-lable'),
  settings: posted<void, { agreement: string }>('plugin/short_video/api/video/config-video'),
  publish: deal<VideoForm, null>('plugin/short_video/api/video/create-video'),
  remove: change<{ video_id: number }>('plugin/short_video/api/video/delete-video'),
  reportView: posted<{ video_id: number; share_user_id?: string }, null>('plugin/short_video/api/video/video-remark'),
  like: change<{ video_id: number; type: 'praise' | 'unpraise' }>('plugin/short_video/api/video/praise-video'),
  follow: change<FollowAsk>('plugin/short_video/api/video/operation-follow'),
  share: posted<{ video_id: number }, null>('plugin/short_video/api/video/share-video'),
  /** Returns the reward, `integral` in points. It comes once, however often a video is reported. */
  reportWatched: change<{ video_id: number }, { balance: string | number; integral: string | number }>(
    'plugin/short_video/api/video/look-complete-video',
  ),
  buyers: posted<{ video_id: number }, PageOf<VideoBuyer>>('plugin/short_video/api/goods/shopping-list'),
  comments: posted<{ video_id: number; page: number }, PageOf<VideoComment>>(
    'plugin/short_video/api/comment/comment-list',
  ),
  comment: change<{ video_id: number; content: string }, VideoComment>('plugin/short_video/api/comment/create-comment'),
  likeComment: change<{ comment_id: number; type: 'praise' | 'unpraise' }>(
    'plugin/short_video/api/comment/praise-comment',
  ),
  goods: posted<{ cat_id: number; page: number }, PageOf<RecommendedGoods>>('plugin/short_video/api/goods/index'),
  saveProfile: change<{ background: string }>('plugin/short_video/api/user/edit-user'),
  awards: posted<void, AwardSummary>('plugin/short_video/api/user/user-award'),
  salesAwards: posted<{ page: number; limit?: number }, PageOf<AwardRow>>('plugin/short_video/api/user/shopping-award'),
  watchingAwards: posted<{ page: number; limit?: number; look_type?: ViewAwardType }, PageOf<AwardRow>>(
    'plugin/short_video/api/user/look-award',
  ),
}
