import { type Ref, ref, watch } from 'vue'
import { userInfo } from '@/session/member'
import { isLogin } from '@/session/session'
import type { Stored } from '@/shell/storage'

/** A form's content that is stored until it is sent. It is hidden while the member is logged out. */
export function useDraft<Draft extends object>(stored: Stored<Draft>, blank: () => Draft) {
  const draft = ref(blank()) as Ref<Draft>
  // Older clients stored null for a missing video.
  const storedContent = () =>
    Object.fromEntries(Object.entries(stored.get() ?? {}).filter(([, value]) => value !== null))
  const isBlank = () => JSON.stringify(draft.value) === JSON.stringify(blank())
  watch(
    userInfo,
    () => {
      if (!isLogin()) draft.value = blank()
      else if (isBlank()) draft.value = { ...blank(), ...storedContent() }
    },
    { immediate: true, flush: 'sync' },
  )
  watch(draft, value => isLogin() && stored.set(value), { deep: true })
  return draft
}
