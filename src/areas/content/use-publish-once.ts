import type { Deal } from '@/server/endpoint'
import { type Proof, useDeal } from '@/shared/requests/use-deal'
import { Refused } from '@/session/request'
import { watchForEmptyAnswer } from '@/shared/requests/failure'
import { cover } from '@/shell/cover'
import { toast } from '@/shell/feedback'

/**
 * Publishes a draft unless the mall has it already: an earlier attempt may have succeeded although its answer was lost.
 * `isPublished` asks whether the draft is among the member's own entries. It compares file and text, and ignores rejected
 * entries: a file that is uploaded again for a new entry may get its old address.
 */
export function usePublishOnce(proof: Proof) {
  const settle = useDeal(proof)
  /** An attempt had no answer, so the mall may have the draft. */
  let isUnsure = false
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
    // Unless an attempt had no answer, a failed search doesn't matter.
    const found = isUnsure ? await find() : await find().catch(() => undefined)
    if (found === null) return
    try {
      await settle(to, form, {
        showsMessage,
        find: () => find().catch(() => undefined),
      })
    } catch (error) {
      isUnsure = !(error instanceof Refused)
      throw error
    }
  }
}
