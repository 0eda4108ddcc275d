import { Refused, Unanswered } from '@/session/request'
import { toast } from '@/shell/feedback'

/**
 * For forms that create something. When no answer comes, `isThere` asks for the record that the form would have made:
 * if the mall has it, all goes on as after a yes, and `arrived` says so. As long as nobody knows, nothing is sent again.
 */
export function useSendOnce() {
  let isOpen = false

  return async (send: () => Promise<unknown>, isThere: () => Promise<unknown>, arrived: string) => {
    async function look() {
      const found = await isThere().catch((why: unknown) => {
        if (why instanceof Refused) return false
        throw why
      })
      isOpen = false
      if (found) toast(arrived)
      return found
    }

    if (isOpen && (await look())) return
    try {
      await send()
    } catch (error) {
      if (!(error instanceof Unanswered)) throw error
      isOpen = true
      if (!(await look())) throw error
    }
  }
}
