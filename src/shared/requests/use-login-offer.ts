import { offerLogin } from '@/session/offer-login'
import { isLogin } from '@/session/session'
import { usePage } from '@/shell/use-page'

/** Returns a function that resolves with true for members, and offers visitors the login. */
export function useLoginOffer() {
  const { push } = usePage()
  return async () => {
    if (isLogin()) return true
    if (await offerLogin()) await push('pages/public/login')
    return false
  }
}
