// 种草: posts that recommend goods.
import { bothWays, change, deal, endpoint, type PageOf, posted } from './endpoint'
import type { FeedVideo, VideoComment } from './short-video'

export interface PostCategory {
  id: number
  name: string
}

/** What a post or a material consists of. */
export const MediaType = { pictures: 1, video: 2 } as const
/**
 * Shares its name with the constant, so one import gives both the values and the type, which works
 * out as 1 | 2.
 */
export type MediaType = (typeof MediaType)[keyof typeof MediaType]

export const PostStatus = { inReview: 1, published: 2, rejected: 3 } as const

/**
 * One shape serves lists, the detail, the edit form and the result of `reportView`. Which optional
 * fields are filled depends on the call, so check them before use.
 */
export interface Post {
  id: number
  title: string
  main_text?: string
  /** `MediaType` */
  content_type: number
  cate_id?: number
  front_cover?: string
  /**
   * `url` is a list here, whereas `PostForm` sends a single string as `source_url`; a loaded post
   * can't be copied into the form unchanged.
   */
  source?: { url?: string[]; front_cover?: string }
  /** Width and height of the video in pixels. */
  video_wide?: number | string
  video_long?: number | string
  avatar_url?: string
  nickname?: string
  is_likes: number
  /**
   * May arrive as text, like the counts below. Convert it before adding: "5" + 1 gives "51", not
   * 6.
   */
  stars: number | string
  views?: number | string
  shares?: number | string
  discuss?: number | string
  created_at?: string
  /** `PostStatus` */
  status?: number
  /** Why it was rejected. */
  cause?: string
  goods_name?: string
  good_id?: number
}

/**
 * `is_likes` stands both here and in `content`, and nothing in the types keeps the two equal.
 * After a like, update the one that is displayed.
 */
export interface PostDetail {
  content: Post
  user: { user_id: number; avatar_url: string; nickname: string }
  /**
   * An empty array is truthy, so `if (goods)` doesn't prove that there is a product; test for `id`
   * or with `Array.isArray`.
   */
  goods?: { id: number; cover_pic: string; name: string; price: string; sales: number } | never[]
  is_follow: number
  is_likes: number
}

export interface PostForm {
  title: string
  main_text: string
  cate_id: number
  content_type: MediaType
  source_url: string
  front_cover: string
  good_id?: number
  /**
   * Required for pictures too, since one form covers both media types. Numbers only, so text sizes
   * from a loaded `Post` need converting.
   */
  video_wide: number
  video_long: number
}

/**
 * To edit a post, `toEdit` loads it and `save` sends the whole form back with its `content_id`.
 * Both use the same path, so only the helpers `endpoint` and `change` tell reading from writing.
 */
export const postApi = {
  list: endpoint<{ cate_id: number | ''; keyword: string; page: number }, PageOf<Post> & { cates: PostCategory[] }>(
    'plugin/pev/api/home/index',
  ),
  like: change<{ content_id: number }>('plugin/pev/api/home/likes'),
  ofCreator: endpoint<
    { page: number; user_id: number },
    PageOf<Post> & { user_info?: { avatar_url: string; nickname: string } }
  >('plugin/pev/api/home/my'),
  remove: change<{ content_id: number }>('plugin/pev/api/home/delete'),
  detail: endpoint<{ content_id: number }, PostDetail>('plugin/pev/api/home/view'),
  reportGoodsTap: posted<{ content_id: number; goods_id: number }, null>('plugin/pev/api/home/click'),
  share: bothWays(endpoint<{ content_id: number }, null>('plugin/pev/api/home/share')),
  comments: endpoint<{ content_id: number; page: number }, PageOf<VideoComment> & { count?: number }>(
    'plugin/pev/api/discuss/get-all',
  ),
  /** `uid` is the id of the member who comments. */
  comment: change<{ content_id: number; content: string; uid?: number }, VideoComment>('plugin/pev/api/discuss/add'),
  categories: endpoint<void, { cates: PostCategory[] }>('plugin/pev/api/Recommend/add'),
  publish: deal<PostForm, null>('plugin/pev/api/Recommend/push-recommend'),
  toEdit: endpoint<{ content_id: number }, { content: Post }>('plugin/pev/api/home/update'),
  save: change<PostForm & { content_id: number }>('plugin/pev/api/home/update'),
  videos: posted<{ page: number; content_id: string }, PageOf<FeedVideo>>('plugin/pev/api/home/video-list'),
  reportView: posted<{ content_id: number }, { content: Post } | null>('plugin/pev/api/home/video-remark'),
}
