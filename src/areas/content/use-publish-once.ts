import type { Deal } from '@/server/endpoint'
import { type Proof, useDeal } from '@/shared/requests/use-deal'
import { Refused } from '@/session/request'
import { watchForEmptyAnswer } from '@/shared/requests/failure'
import { cover } from '@/shell/cover'
import { toast } from '@/shell/feedback'
import { stored } from '@/shell/storage'

/**
 * Publishes a draft. After an attempt without an answer, the mall may have it already: then `isPublished` looks for it among
 * the member's own entries first. It compares the text, too, since a file that is uploaded again may get its old address.
 */
export function usePublishOnce(proof: Proof) {
  const settle = useDeal(proof)
  /** An attempt had no answer yet. Stored, since the draft outlives the page, too. */
  const unanswered = stored<true>(`unanswered ${proof.name}`)

  return async <Form>(
    to: Deal<Form, null>,
    form: NoInfer<Form>,
    isPublished: () => Promise<boolean>,
    { showsMessage = false } = {},
  ) => {
    /** Null, like the mall's answer to a publication, if the draft has been published already. */
    async function find() {
      const wasEmpty = watchForEmptyAnswer()
      // What is typed meanwhile wouldn't be published.
      const uncover = cover()
      const isKnown = await isPublished()
        .catch((why: unknown) => {
          if (why instanceof Refused || wasEmpty(why)) return false
          throw why
        })
        .finally(uncover)
      if (!isKnown) return undefined
      toast('已经提交成功')
      return null
    }
    if (!unanswered.get() || (await find()) === undefined) {
      unanswered.set(true)
      await settle(to, form, { showsMessage, find: () => find().catch(() => undefined) }).catch((error: unknown) => {
        if (error instanceof Refused) unanswered.remove()
        throw error
      })
    }
    unanswered.remove()
  }
}
