import { noteChange } from '@/shell/changes'
import { toast } from '@/shell/feedback'
import { closeBelow, type OpenPage, restart, navigationWhile, topPage } from '@/shell/stack'
import { leftTab } from '@/shell/storage'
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

/** Stores the login. Closes the pages below and returns false when the merchant is another one than before. */
export function openDesk(token: string, id: number | string) {
  const isSame = Number(deskOfTab.get() ?? id) === Number(id)
  if (!isSame) closeBelow()
  leftTab.remove()
  session.mchId.set(id)
  session.adminToken.set(token)
  deskOfTab.set(id)
  return isSame
}

/** Another tab has logged in to another merchant's desk: this one starts there anew. */
export async function leaveFormerDesk() {
  deskOfTab.remove()
  noteChange()
  if (await restart('mch/merchant/business/index')) toast('您在其他窗口登录了另一个商家，已为您切换')
}

/** `deskOfTab` stays: the merchant's pages may still be open. */
export function closeDesk() {
  session.adminToken.remove()
  session.mchId.remove()
  // Covered pages ask again when they are shown.
  noteChange()
}
