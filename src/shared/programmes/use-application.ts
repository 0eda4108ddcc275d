import { shallowRef } from 'vue'
import type { Applicant } from '@/server/programme'
import { ReviewStatus } from '@/server/review-status'
import { Refused } from '@/session/request'
import { confirm } from '@/shell/feedback'
import { usePage } from '@/shell/use-page'

/** Nobody can take part: the mall hasn't opened the programme. */
const CLOSED = 1006

/**
 * A programme refuses whoever takes no part yet, and says how they stand: they may apply, perhaps again, or have to
 * wait. `application` is there for who may apply.
 */
export function useApplication() {
  const { back } = usePage()
  const application = shallowRef<Applicant>()

  async function explain({ code, msg, data }: Refused) {
    if (code === CLOSED) {
      await confirm({ title: '提示', text: msg, cancel: false })
      return back()
    }
    const state = (data ?? {}) as Applicant
    if (Number(state.is_apply) === 1) application.value = state
    if (Number(state.status) !== ReviewStatus.refused) return
    const next = application.value ? '重新申请' : '知道了'
    if (!(await confirm({ title: '申请失败', text: state.reason, confirm: next, cancel: '返回' }))) back()
  }

  return {
    application,
    /** What the page loads for those who take part. */
    orApply:
      <Standing>(load: () => Promise<Standing>) =>
      () =>
        load().catch((error: unknown) => {
          if (error instanceof Refused) void explain(error)
          throw error
        }),
    /** Whoever has applied may not do so again before the mall has looked at it. */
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
