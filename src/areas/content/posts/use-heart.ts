import { ref, watch } from 'vue'
import { type Post, postApi } from '@/server/post'
import { askMall } from '@/session/request'
import { isOn } from '@/shared/blocks/flag'
import { useAction } from '@/shared/requests/use-action'

/** Likes a post, which `source` has loaded, and counts its likes. */
export function useHeart(
  post: () => Pick<Post, 'id' | 'is_likes' | 'stars'> | undefined,
  source: { loading: boolean; reload: () => unknown },
) {
  const isLiked = ref(false)
  const likeCount = ref(0)
  /** The post is being loaded again, and the answer may be from before the like. */
  let isAnswerOld = false
  watch(
    post,
    now => {
      if (isAnswerOld) return
      isLiked.value = isOn(now?.is_likes)
      likeCount.value = Number(now?.stars) || 0
    },
    { immediate: true },
  )
  watch(
    () => source.loading,
    () => (isAnswerOld = false),
    // Later than the watcher above, which has to see the old answer first.
    { flush: 'post' },
  )

  const like = useAction(async () => {
    // The post may have been renewed by the time the answer comes.
    const willBeLiked = !isLiked.value
    const newCount = likeCount.value + (willBeLiked ? 1 : -1)
    try {
      await askMall(postApi.like, { content_id: post()!.id })
    } catch (error) {
      // Each request toggles the like, so only the mall knows the state now.
      void source.reload()
      throw error
    }
    isLiked.value = willBeLiked
    likeCount.value = newCount
    isAnswerOld = source.loading
  })
  return { isLiked, likeCount, like }
}
