import { computed, reactive, ref, shallowRef } from 'vue'
import type { PageOf } from '@/server/endpoint'
import { postApi } from '@/server/post'
import { shortVideoApi, type VideoComment } from '@/server/short-video'
import { userInfo } from '@/session/member'
import { ensureProfile } from '@/session/profile'
import { askMall, showError, Unanswered } from '@/session/request'
import { isOn } from '@/shared/blocks/flag'
import { must, useAction } from '@/shared/requests/use-action'
import { usePagedList } from '@/shared/requests/use-paged-list'
import { useSendOnce } from '@/shared/requests/use-send-once'

/** The requests for the comments on posts or on short videos. */
export interface CommentSource {
  list: (id: number, page: number) => Promise<PageOf<VideoComment> & { count?: number | string }>
  send: (id: number, content: string) => Promise<VideoComment>
  like?: (comment: VideoComment) => Promise<unknown>
}

export const postComments: CommentSource = {
  list: (content_id, page) => askMall(postApi.comments, { content_id, page }),
  send: async (content_id, content) =>
    askMall(postApi.comment, { content_id, content, uid: (await ensureProfile())?.user_id }),
}

export const videoComments: CommentSource = {
  list: (video_id, page) => askMall(shortVideoApi.comments, { video_id, page }),
  send: (video_id, content) => askMall(shortVideoApi.comment, { video_id, content }),
  like: ({ id, is_praise }) =>
    askMall(shortVideoApi.likeComment, { comment_id: id, type: is_praise ? 'unpraise' : 'praise' }),
}

/** Some malls send comments without ids; text and avatar are compared instead. */
const isSame = (a: VideoComment, b: VideoComment) =>
  a.id && b.id ? a.id === b.id : a.content === b.content && a.avatar_url === b.avatar_url

/** The comments on the post or video `id`, and the form for a new one. */
export function useComments(source: CommentSource, id: number, onSent?: () => void) {
  const count = ref<number>()
  const list = usePagedList(async page => {
    const reply = await source.list(id, page)
    const total = reply?.count ?? reply?.pagination?.total_count
    if (total !== undefined) count.value = Number(total)
    return reply
  })
  /** The member's new comments stand first, wherever the mall puts them. */
  const own = shallowRef<VideoComment[]>([])
  const text = ref('')

  const liking = reactive(new Set<VideoComment['id']>())
  const sendOnce = useSendOnce()
  /** The comments from before the one being sent. `isKnown` is false if the list hadn't loaded by then. */
  let before: { rows: VideoComment[]; isKnown: boolean } | undefined

  /** The comment that was sent, if the mall has it although its answer was lost. */
  async function findSent(content: string) {
    await list.restart()
    if (list.failure) throw new Unanswered(list.failure)
    // Other members may have used the same words.
    const isNew = (row: VideoComment) =>
      before!.isKnown ? !before!.rows.some(old => isSame(old, row)) : row.nickname === userInfo.value?.nickname
    return list.rows.find(row => row.content === content && isNew(row))
  }

  return reactive({
    list,
    count,
    text,
    rows: computed(() => {
      const rest = [...list.rows]
      const newest = own.value.map(comment => {
        const index = rest.findIndex(row => isSame(row, comment))
        return index < 0 ? comment : rest.splice(index, 1)[0]!
      })
      return [...newest, ...rest].map(comment => reactive(comment))
    }),
    send: useAction(async () => {
      const content = text.value
      must(content.trim(), '评论内容不能为空')
      before ??= { rows: [...own.value, ...list.rows], isKnown: list.ended || list.rows.length > 0 }
      const comment = await sendOnce({
        send: () => source.send(id, content),
        hasArrived: () => findSent(content),
        arrivedText: '评论成功',
      })
      before = undefined
      // Some malls answer without the comment; the reload brings it.
      if (comment) own.value = [comment, ...own.value]
      // What was typed meanwhile is the next comment.
      if (text.value.startsWith(content)) text.value = text.value.slice(content.length).trimStart()
      onSent?.()
      await list.reload()
    }),
    liking,
    /** Not a `useAction`: several comments can be liked while the mall is slow. */
    async like(comment: VideoComment) {
      if (liking.has(comment.id)) return
      liking.add(comment.id)
      try {
        await source.like!(comment)
        comment.is_praise = Number(!isOn(comment.is_praise))
        comment.like_num = Number(comment.like_num || 0) + (comment.is_praise ? 1 : -1)
      } catch (error) {
        void list.reload()
        showError(error)
      } finally {
        liking.delete(comment.id)
      }
    },
  })
}

export type Comments = ReturnType<typeof useComments>
