import { Refused } from '@/session/request'
import { confirm } from '@/shell/feedback'
import { usePage } from '@/shell/use-page'
import { useLoad } from '@/shared/requests/use-load'

/** Loads the record of a goods page. Goods that the mall refuses to show send the shopper back. */
export function useGoodsLoad<Data>(ask: () => Promise<Data>) {
  const { isOnTop, back } = usePage()

  /** Says why, and leaves; also when the mall refuses later on. */
  async function leave(error: unknown) {
    if (!(error instanceof Refused) || error.code === -1 || !isOnTop()) return
    await confirm({ text: error.msg, cancel: false, colour: '#BC0100' })
    back()
  }

  const load = useLoad(() =>
    ask().catch((error: unknown) => {
      void leave(error)
      throw error
    }),
  )
  return { load, leave }
}
