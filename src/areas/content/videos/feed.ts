import type { FeedConfig, FeedVideo, VideoPage } from '@/server/short-video'
import type { ShareCard } from '@/shell/stack'
import type { CommentSource } from '../comments'

/** What a feed of videos asks of the mall and tells it. */
export interface FeedSource {
  load: (page: number) => Promise<VideoPage<FeedVideo>>
  /** It has begun to play. */
  seen: (film: FeedVideo) => Promise<unknown>
  /** It has played to its end; the mall may give something for that. */
  finished: (film: FeedVideo) => Promise<{ balance: number | string; integral: number | string } | undefined>
  like: (film: FeedVideo) => Promise<unknown>
  follow: (film: FeedVideo) => Promise<unknown>
  share: (film: FeedVideo) => Promise<unknown>
  card: (film: FeedVideo, config?: FeedConfig) => ShareCard
  comments: CommentSource
}
