import { change, type PageOf, posted } from './endpoint'

/** A member's public profile. */
export interface CreatorProfile {
  id: number
  avatar_url: string
  nickname: string
  /** The picture at the top of their page. */
  background?: string
  signature_content?: string
  /** How many they follow, and how many follow them. */
  follow_num: number
  fans_num: number
  /** 1: the member follows this creator. */
  is_follow: number
  mobile?: string
}

export interface Follower {
  user_id: number
  avatar_url: string
  nickname: string
  signature_content?: string
  is_follow: number
}

/** Goods that a creator can link to a post or video. */
export interface RecommendedGoods {
  id: number
  name: string
  cover_pic: string
  price: string
  goods_warehouse_id: number
  /** The number sold. */
  virtual_sales?: number
  /** The creator's commission for each piece sold. */
  earned?: string
}

export interface FollowAsk {
  user_id: number
  type: 'follow' | 'unfollow'
}

export const creatorApi = {
  profile: posted<{ user_id?: number }, CreatorProfile>('api/user-follow/home'),
  follow: change<FollowAsk>('api/user-follow/add'),
  /** `user_id` is '' for the member's own list. */
  followers: posted<{ page: number; user_id: number | ''; follow_type: 'fans' | 'follow' }, PageOf<Follower>>(
    'api/user-follow/list',
  ),
  saveProfile: change<{ avatar_url?: string; signature_content: string }>('api/user-follow/edit-user'),
  goods: posted<{ cat_id: number; page: number }, PageOf<RecommendedGoods>>('api/goods/index'),
}
