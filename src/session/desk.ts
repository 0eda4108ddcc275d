import { noteChange } from '@/shell/changes'
import { toast } from '@/shell/feedback'
import { closeBelow, type OpenPage, restart, navigationWhile, topPage } from '@/shell/stack'
import { deskOfTab, session } from './session'

/**
 * The merchant's login has expired: opens the login over the page that noticed, so that what was typed there can still
 * be sent. Without a new login that page closes.
 */
export async function askForDeskLogin(page: OpenPage) {
  closeDesk()
  if (topPage() !== page) return
  const { back, choose } = navigationWhile(() => topPage() === page)
  const loggedIn = choose<boolean>('mch/merchant/business/login', { expired: 1 })
  toast('登录过期,请重新登录')
  if (!(await loggedIn)) back()
}

/** The merchant whose desk was closed last: their pages may still be open. */
let former: number | string | undefined

/** Stores the login. Closes the pages below and returns false when the merchant is another one than before. */
export function openDesk(token: string, id: number | string) {
  const before = session.mchId.get() ?? former
  const isSame = before === undefined || Number(before) === Number(id)
  if (!isSame) closeBelow()
  session.mchId.set(id)
  session.adminToken.set(token)
  deskOfTab.mchId = id
  return isSame
}

/** Another tab has logged in to another merchant's desk: this one starts there anew. */
export async function leaveFormerDesk(id: number | string) {
  deskOfTab.mchId = id
  noteChange()
  if (await restart('mch/merchant/business/index')) toast('您在其他窗口登录了另一个商家，已为您切换')
}

export function closeDesk() {
  deskOfTab.mchId = undefined
  former = session.mchId.get() ?? former
  session.adminToken.remove()
  session.mchId.remove()
  // Covered pages ask again when they are shown.
  noteChange()
}
