import { chainApi } from '@/server/chain'
import { askMall } from '@/session/request'
import { usePage } from '@/shell/use-page'

/** Leads to a notice when the mall has switched chains off. */
export function useChainsOffNotice() {
  const { replace } = usePage()
  // If the request fails, the page stays.
  askMall(chainApi.settings).then(
    setting => setting?.is_enable === 0 && replace('plugins3/Solitaire/err_solitaire/err_solitaire'),
    () => {},
  )
}
