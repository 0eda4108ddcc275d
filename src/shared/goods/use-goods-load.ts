import { confirm } from '@/shell/feedback'
import { usePage } from '@/shell/use-page'
import { isFinalNo } from '@/shared/requests/refusals'
import { useLoad } from '@/shared/requests/use-load'

/** Loads the product of a page. If the mall refuses it, the page shows the reason and closes. */
export function useGoodsLoad<Data>(ask: () => Promise<Data>) {
  const { isOnTop, back } = usePage()

  /** Shows the reason and closes the page; also for a later refusal. */
  async function leave(error: unknown) {
    if (!isFinalNo(error) || !isOnTop()) return
    await confirm({ text: error.msg, cancel: false, colour: '#BC0100' })
    back()
  }

  const load = useLoad(
    async () => {
      const found = await ask().catch((error: unknown) => {
        void leave(error)
        throw error
      })
      // Some malls send an empty list for an unknown product.
      return Array.isArray(found) ? undefined : found
    },
    // Reloads whenever the page shows: price and stock may have changed.
    { live: true },
  )
  return { load, leave }
}
