import { type Ref, ref, watch } from 'vue'
import { userInfo } from '@/session/member'
import { isLogin } from '@/session/session'
import type { Stored } from '@/shell/storage'
import { usePage } from '@/shell/use-page'

/**
 * A form's content that is stored until it is sent. It is hidden while the member is logged out. Whenever the page shows,
 * `wasPublished` may find that the mall has it already: then the form is emptied for the next entry.
 */
export function useDraft<Draft extends object>(
  stored: Stored<Draft>,
  blank: () => Draft,
  wasPublished: (draft: Draft) => Promise<boolean>,
) {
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

  usePage().onShow(async () => {
    const shown = JSON.stringify(draft.value)
    if (isBlank() || !(await wasPublished(draft.value).catch(() => false))) return
    // What was typed meanwhile stays.
    if (JSON.stringify(draft.value) === shown) draft.value = blank()
  })
  return draft
}
