import { Refused, Unanswered } from '@/session/request'
import { toast } from '@/shell/feedback'

/**
 * Sends a form that the mall takes once. When no answer comes it is asked for the `form` again: refused now, what was
 * sent has arrived, and `arrived` says so.
 */
export async function sendOnce(send: () => Promise<unknown>, form: () => Promise<unknown>, arrived: string) {
  try {
    await send()
  } catch (error) {
    if (!(error instanceof Unanswered)) throw error
    const isRefused = await form().then(
      () => false,
      (why: unknown) => why instanceof Refused && why.code === 1,
    )
    if (!isRefused) throw error
    toast(arrived)
  }
}
