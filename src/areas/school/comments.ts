import type { CourseComment } from '@/server/course'
import type { Comment } from '@/server/goods'
import { avatarOf } from '@/shared/texts/avatar'
import { dateFormat } from '@/shared/texts/time'

/** Turns a course comment into the record that `CommentRow` shows. */
export const commentOf = ({ avatar_url, nickname, score, created_at, content }: CourseComment): Comment => ({
  avatar: avatarOf(avatar_url) ?? '',
  nickname,
  score,
  content,
  time: dateFormat(created_at),
})
