import { Refused, Unanswered } from '@/session/request'
import { toast } from '@/shell/feedback'
import { watchForEmptyAnswer } from './failure'

interface Sending<Made> {
  send: () => Promise<Made>
  /** Asks the mall when no answer came. Resolves with the record that was sent, or with whether it is there. */
  hasArrived: () => Promise<unknown>
  /** The message when it has arrived without an answer. */
  arrivedText: string
}

/**
 * For forms that create a record. If it has arrived without an answer, the form counts as sent. Otherwise the next tap
 * looks once more before it sends: a slow mall may have created the record meanwhile. Resolves with the mall's answer or
 * the found record. `mayHaveArrived`: an earlier attempt had no answer, such as one before a reload.
 */
export function useSendOnce({ mayHaveArrived = false } = {}) {
  /** No answer came, and no record was found yet. */
  let isLost = mayHaveArrived

  return async <Made>({ send, hasArrived, arrivedText }: Sending<Made>): Promise<Made> => {
    async function look() {
      // If the mall refuses, or answers without data, there is no such record.
      const isFromEmptyAnswer = watchForEmptyAnswer()
      const found = await hasArrived().catch((error: unknown) => {
        if (error instanceof Refused || isFromEmptyAnswer(error)) return false
        throw error
      })
      if (!found) return undefined
      isLost = false
      toast(arrivedText)
      return found as Made
    }

    const foundLater = isLost && (await look())
    if (foundLater) return foundLater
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
