import { ref, watch } from 'vue'
import { type Post, postApi } from '@/server/post'
import { post as send } from '@/session/request'
import { isOn } from '@/shared/blocks/flag'
import { useAction } from '@/shared/requests/use-action'

/** Likes a post and counts its likes. `reload` runs after a failure, when only the mall knows whether it is liked. */
export function useHeart(post: () => Pick<Post, 'id' | 'is_likes' | 'stars'> | undefined, reload: () => unknown) {
  const isLiked = ref(false)
  const likeCount = ref(0)
  watch(
    post,
    now => {
      isLiked.value = isOn(now?.is_likes)
      likeCount.value = Number(now?.stars) || 0
    },
    { immediate: true },
  )

  const like = useAction(async () => {
    // The post may have been renewed by the time the answer comes.
    const [willBeLiked, newCount] = [!isLiked.value, likeCount.value + (isLiked.value ? -1 : 1)]
    try {
      await send(postApi.like, { content_id: post()!.id })
    } catch (error) {
      void reload()
      throw error
    }
    isLiked.value = willBeLiked
    likeCount.value = newCount
  })
  return { isLiked, likeCount, like }
}
