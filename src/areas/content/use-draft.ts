import { type Ref, ref, watch } from 'vue'
import { userInfo } from '@/session/member'
import { isLogin } from '@/session/session'
import type { Stored } from '@/shell/storage'

/** What a member has half written waits on the phone. While their login has ended, nobody else reads it. */
export function useDraft<Draft extends object>(kept: Stored<Draft>, blank: () => Draft) {
  const draft = ref(blank()) as Ref<Draft>
  const isBlank = () => JSON.stringify(draft.value) === JSON.stringify(blank())
  watch(
    userInfo,
    () => {
      if (!isLogin()) draft.value = blank()
      else if (isBlank()) draft.value = { ...blank(), ...kept.get() }
    },
    { immediate: true, flush: 'sync' },
  )
  watch(draft, value => isLogin() && kept.set(value), { deep: true })
  return draft
}
