import type { Deal } from '@/server/endpoint'
import { type Proof, useDeal } from '@/shared/requests/use-deal'
import { Refused } from '@/session/request'
import { toast } from '@/shell/feedback'

/**
 * Publishes a draft unless the mall has it already: an earlier attempt may have succeeded although its answer was lost.
 * `isPublished` asks whether the draft is among the member's own entries.
 */
export function usePublishOnce(proof: Proof) {
  const settle = useDeal(proof)
  let isSent = false
  return async <Form>(
    to: Deal<Form, null>,
    form: NoInfer<Form>,
    isPublished: () => Promise<boolean>,
    { showsMessage = false } = {},
  ) => {
    /** Null, like the mall's answer to a publication, if the draft has been published already. */
    async function find() {
      const isKnown = await isPublished().catch((why: unknown) => {
        if (why instanceof Refused) return false
        throw why
      })
      if (!isKnown) return undefined
      toast('已经提交成功')
      return null
    }
    // Until a first attempt was sent, a failed search doesn't matter.
    const found = isSent ? await find() : await find().catch(() => undefined)
    if (found === null) return
    isSent = true
    await settle(to, form, {
      showsMessage,
      find: () => find().catch(() => undefined),
    })
  }
}
