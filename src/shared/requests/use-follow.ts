import { ref, watch } from 'vue'
import { confirm, type DialogWords } from '@/shell/feedback'
import { useAction } from './use-action'

/** Whether the member follows a person, and the tap that changes it. `ask` returns the question before unfollowing. */
export function useFollow(
  isFollowed: () => number | undefined,
  send: (follow: boolean) => Promise<unknown>,
  ask?: () => DialogWords | undefined,
) {
  const followed = ref(false)
  watch(isFollowed, flag => (followed.value = flag === 1), { immediate: true })

  const follow = useAction(async () => {
    const next = !followed.value
    const question = next ? undefined : ask?.()
    if (question && !(await confirm(question))) return
    await send(next)
    followed.value = next
  })
  return { followed, follow }
}
