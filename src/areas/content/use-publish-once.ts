import type { Deal } from '@/server/endpoint'
import { type Proof, useDeal } from '@/shared/requests/use-deal'
import { Refused } from '@/session/request'
import { cover } from '@/shell/cover'
import { toast } from '@/shell/feedback'
import { stored } from '@/shell/storage'

/** Looks for the draft among the member's entries, by its text, too: a file that is uploaded again may get its old address. */
type IsPublished = () => Promise<boolean | undefined>

/** Publishes a draft once: after an attempt without an answer, the mall may have it already. */
export function usePublishOnce(proof: Proof) {
  const settle = useDeal(proof)
  /** An attempt had no answer yet. Stored, since the draft outlives the page, too. */
  const unanswered = stored<true>(`unanswered ${proof.name}`)

  /** Whether an attempt without an answer has published the draft; if so, the member is told. */
  async function wasPublished(isPublished: IsPublished) {
    if (!unanswered.get() || !(await isPublished())) return false
    unanswered.remove()
    toast('已经提交成功')
    return true
  }

  async function publishOnce<Form>(
    to: Deal<Form, null>,
    form: NoInfer<Form>,
    isPublished: IsPublished,
    { showsMessage = false } = {},
  ) {
    /** Covers the page: what is typed meanwhile wouldn't be published. */
    const look = () => wasPublished(isPublished).finally(cover())
    const isUnsure = unanswered.get()
    if (isUnsure && (await look())) return
    unanswered.set(true)
    try {
      const find = async () => ((await look().catch(() => false)) ? null : undefined)
      await settle(to, form, { showsMessage, find })
    } catch (error) {
      // A refusal says nothing about the attempt before it.
      if (!isUnsure && error instanceof Refused) unanswered.remove()
      throw error
    }
    unanswered.remove()
  }
  return { publishOnce, wasPublished }
}
