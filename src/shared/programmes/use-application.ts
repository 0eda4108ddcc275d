import { shallowRef } from 'vue'
import type { Applicant } from '@/server/programme'
import { ReviewStatus } from '@/server/review-status'
import { Refused } from '@/session/request'
import { confirm } from '@/shell/feedback'
import { usePage } from '@/shell/use-page'

/** The refusal code of a programme that the mall hasn't opened. */
const CLOSED = 1006

/**
 * For programmes that refuse members who haven't joined. The refusal says whether they can apply, perhaps once more, or
 * have to wait. `application` is set when they can apply.
 */
export function useApplication() {
  const { back, isOnTop } = usePage()
  const application = shallowRef<Applicant>()

  async function explain({ code, msg, data }: Refused) {
    // The dialog would open over another page. This one loads again when it is shown.
    if (!isOnTop()) return
    if (code === CLOSED) {
      await confirm({ title: '提示', text: msg, cancel: false })
      return back()
    }
    const state = (data ?? {}) as Applicant
    if (Number(state.is_apply) === 1) application.value = state
    if (Number(state.status) !== ReviewStatus.refused) return
    const button = application.value ? '重新申请' : '知道了'
    if (!(await confirm({ title: '申请失败', text: state.reason, confirm: button, cancel: '返回' }))) back()
  }

  return {
    application,
    /** Loads the page for members of the programme, and explains a refusal. */
    orApply:
      <Standing>(load: () => Promise<Standing>) =>
      () =>
        load().catch((error: unknown) => {
          if (error instanceof Refused) void explain(error)
          throw error
        }),
    /**
     * Whether an application has reached the mall. Then the request for the members' page (`ask`) is answered, or its
     * refusal says that the member can't apply again (`is_apply` 0).
     */
    hasApplied: (ask: () => Promise<unknown>) =>
      ask().then(
        () => true,
        (error: unknown) => {
          if (error instanceof Refused) return (error.data as Applicant | null)?.is_apply === 0
          throw error
        },
      ),
  }
}
