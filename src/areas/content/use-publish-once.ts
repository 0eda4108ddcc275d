import type { Deal } from '@/server/endpoint'
import { type Proof, useDeal } from '@/shared/requests/use-deal'
import { Refused } from '@/session/request'
import { watchForEmptyAnswer } from '@/shared/requests/failure'
import { cover } from '@/shell/cover'
import { toast } from '@/shell/feedback'
import { stored } from '@/shell/storage'

/** Publishes a draft once: after an attempt without an answer, the mall may have it already. */
export function usePublishOnce(proof: Proof) {
  const settle = useDeal(proof)
  /** An attempt had no answer yet. Stored, since the draft outlives the page, too. */
  const unanswered = stored<true>(`unanswered ${proof.name}`)

  /**
   * Whether an attempt without an answer has published the draft; if so, the member is told. `isPublished` looks for the
   * draft among their entries. It compares the text, too, since a file that is uploaded again may get its old address.
   */
  async function wasPublished(isPublished: () => Promise<boolean>) {
    if (!unanswered.get()) return false
    const wasEmpty = watchForEmptyAnswer()
    const isKnown = await isPublished().catch((why: unknown) => {
      if (why instanceof Refused || wasEmpty(why)) return false
      throw why
    })
    if (isKnown) toast('已经提交成功')
    return isKnown
  }

  async function publishOnce<Form>(
    to: Deal<Form, null>,
    form: NoInfer<Form>,
    isPublished: () => Promise<boolean>,
    { showsMessage = false } = {},
  ) {
    /** Covers the page: what is typed meanwhile wouldn't be published. */
    const look = () => wasPublished(isPublished).finally(cover())
    const isUnsure = unanswered.get()
    if (isUnsure && (await look())) return unanswered.remove()
    unanswered.set(true)
    try {
      await settle(to, form, {
        showsMessage,
        find: async () => ((await look().catch(() => false)) ? null : undefined),
      })
    } catch (error) {
      // A refusal says nothing about the attempt before it.
      if (!isUnsure && error instanceof Refused) unanswered.remove()
      throw error
    }
    unanswered.remove()
  }
  return { publishOnce, wasPublished }
}
