import { isLogin } from '@/session/session'
import { confirm } from '@/shell/feedback'
import { usePage } from '@/shell/use-page'

/** Whether somebody is logged in; a visitor is offered the login. */
export function useLoginOffer() {
  const { push } = usePage()
  return async () => {
    if (isLogin()) return true
    const words = { title: '提示', text: '您还未登录，去登录吧~', confirm: '去登录', cancel: '再逛会' }
    if (await confirm(words)) await push('pages/public/login')
    return false
  }
}
