import { Refused, Unanswered } from '@/session/request'
import { toast } from '@/shell/feedback'
import { lookOut } from './failure'

/**
 * For forms that create something. When no answer comes, `isThere` asks for the record that the form would have made:
 * if the mall has it, all goes on as after a yes, and `arrived` says so. Else the next tap asks once more before it
 * sends anything: a slow mall may have taken it meanwhile. Resolves with what the mall said, or with what was found.
 */
export function useSendOnce() {
  /** An answer was lost, and what it said is still unknown. */
  let isLost = false

  return async <Made>(send: () => Promise<Made>, isThere: () => Promise<unknown>, arrived: string): Promise<Made> => {
    async function look() {
      const wasEmpty = lookOut()
      const found = await isThere().catch((why: unknown) => {
        if (why instanceof Refused || wasEmpty(why)) return false
        throw why
      })
      if (!found) return undefined
      isLost = false
      toast(arrived)
      return found as Made
    }

    const known = isLost && (await look())
    if (known) return known
    try {
      const made = await send()
      isLost = false
      return made
    } catch (error) {
      if (!(error instanceof Unanswered)) throw error
      isLost = true
      const found = await look()
      if (!found) throw error
      return found
    }
  }
}
