import type { FeedConfig, FeedVideo, VideoPage } from '@/server/short-video'
import type { ShareCard } from '@/shell/stack'
import type { CommentSource } from '../comments'

/** The requests of a video feed. */
export interface FeedSource {
  load: (page: number) => Promise<VideoPage<FeedVideo>>
  /** Reports that a video has begun to play. */
  reportStart: (video: FeedVideo) => Promise<unknown>
  /** Reports that a video has played to its end; the mall may give a reward. */
  reportEnd: (video: FeedVideo) => Promise<{ balance: number | string; integral: number | string } | undefined>
  like: (video: FeedVideo) => Promise<unknown>
  follow: (video: FeedVideo) => Promise<unknown>
  share: (video: FeedVideo) => Promise<unknown>
  card: (video: FeedVideo, config?: FeedConfig) => ShareCard
  comments: CommentSource
}
