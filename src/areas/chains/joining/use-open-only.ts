import { chainApi } from '@/server/chain'
import { get } from '@/session/request'
import { usePage } from '@/shell/use-page'

/** A mall may have chains switched off: then this page gives way to one that says so. */
export function useOpenOnly() {
  const { replace } = usePage()
  // Without an answer the page stays open.
  get(chainApi.settings).then(
    setting => setting?.is_enable === 0 && replace('plugins3/Solitaire/err_solitaire/err_solitaire'),
    () => {},
  )
}
