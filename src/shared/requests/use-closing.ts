import { confirm } from '@/shell/feedback'
import { usePage } from '@/shell/use-page'
import { isRefusal } from './refusals'

/** Returns what catches a refusal of the page's own record: a dialog shows it, then the page closes. */
export function useClosing() {
  const { back, isOnTop } = usePage()
  return (error: unknown): never => {
    if (isRefusal(error) && isOnTop())
      void confirm({ title: '提示', text: error.msg, cancel: false }).then(() => back())
    throw error
  }
}
