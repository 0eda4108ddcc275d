import { isRefusal } from '@/shared/requests/refusals'
import { useLoad } from '@/shared/requests/use-load'
import { noteChange } from '@/shell/changes'
import { confirm } from '@/shell/feedback'
import { usePage } from '@/shell/use-page'

/** Loads the product of a page. If the mall refuses it, the page shows the reason and closes. */
export function useGoodsLoad<Data>(ask: () => Promise<Data>) {
  const { isOnTop, back } = usePage()

  /** Shows the reason and closes the page. Returned for pages whose later requests may be refused, too. */
  async function leave(error: unknown) {
    if (!isRefusal(error) || !isOnTop()) return
    await confirm({ text: error.msg, cancel: false, colour: '#BC0100' })
    // The page below may still offer the product.
    noteChange()
    back()
  }

  const load = useLoad(
    async () => {
      const goods = await ask().catch((error: unknown) => {
        void leave(error)
        throw error
      })
      // Some malls send an empty list for an unknown product.
      return Array.isArray(goods) ? undefined : goods
    },
    // Reloads whenever the page shows: price and stock may have changed.
    { live: true },
  )
  return { load, leave }
}
