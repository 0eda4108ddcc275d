import { noteChange } from '@/shell/changes'
import { toast } from '@/shell/feedback'
import { closeBelow, type OpenPage, replace, topPage } from '@/shell/stack'
import { session } from './session'

/** The merchant's login has ended, whatever page hears of it: they log in again. */
export async function askForDeskLogin(page: OpenPage) {
  closeDesk()
  if (topPage() === page && (await replace('mch/merchant/business/login'))) toast('登录过期,请重新登录')
}

/** Whose desk was closed last: their pages may still lie below. */
let former: number | string | undefined

export function openDesk(token: string, id: number | string) {
  const before = session.mchId.get() ?? former
  if (before !== undefined && Number(before) !== Number(id)) closeBelow()
  session.mchId.set(id)
  session.adminToken.set(token)
}

export function closeDesk() {
  former = session.mchId.get() ?? former
  session.adminToken.remove()
  session.mchId.remove()
  // Pages that are covered ask again when they are shown.
  noteChange()
}
