import { confirm } from '@/shell/feedback'
import { usePage } from '@/shell/use-page'
import { isFinalNo } from '@/shared/requests/is-final-no'
import { useLoad } from '@/shared/requests/use-load'

/** Loads the record of a goods page. Goods that the mall refuses to show send the shopper back. */
export function useGoodsLoad<Data>(ask: () => Promise<Data>) {
  const { isOnTop, back } = usePage()

  /** Says why, and leaves; also when the mall refuses later on. */
  async function leave(error: unknown) {
    if (!isFinalNo(error) || !isOnTop()) return
    await confirm({ text: error.msg, cancel: false, colour: '#BC0100' })
    back()
  }

  const load = useLoad(async () => {
    const found = await ask().catch((error: unknown) => {
      void leave(error)
      throw error
    })
    // Some malls write an empty list for goods that they don't have.
    return Array.isArray(found) ? undefined : found
  })
  return { load, leave }
}
