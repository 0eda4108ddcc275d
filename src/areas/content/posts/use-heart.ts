import { ref, watch } from 'vue'
import { type Post, postApi } from '@/server/post'
import { post as send } from '@/session/request'
import { isOn } from '@/shared/blocks/flag'
import { useAction } from '@/shared/requests/use-action'

/** Likes a post and counts its likes. `askAnew` runs after a failure: each request toggles the like. */
export function useHeart(post: () => Pick<Post, 'id' | 'is_likes' | 'stars'> | undefined, askAnew: () => unknown) {
  const isLiked = ref(false)
  const stars = ref(0)
  watch(
    post,
    now => {
      isLiked.value = isOn(now?.is_likes)
      stars.value = Number(now?.stars) || 0
    },
    { immediate: true },
  )

  const like = useAction(async () => {
    try {
      await send(postApi.like, { content_id: post()!.id })
    } catch (error) {
      void askAnew()
      throw error
    }
    isLiked.value = !isLiked.value
    stars.value += isLiked.value ? 1 : -1
  })
  return { isLiked, stars, like }
}
