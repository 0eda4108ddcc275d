import type { Value } from '@/shell/address'
import { confirm } from '@/shell/feedback'
import type { PagePath } from '@/shell/page-path'
import { back, push, replace, topPage } from '@/shell/stack'
import { storedInTab } from '@/shell/storage'

/** Where the member can see whether a deal went through: the orders, a statement. */
export interface DealPlace {
  name: string
  page: PagePath
  query?: Record<string, Value>
  /** No page shows whether it went through: `page` is only where the member goes on. */
  showsNoResult?: true
}

export const lostAnswerText = (name: string) => `没有收到结果，可能已经成功。请先查看${name}，不要重复提交`

export const askToCheck = ({ name, showsNoResult }: DealPlace) =>
  confirm({ title: '提示', text: lostAnswerText(name), confirm: showsNoResult ? '知道了' : '去查看', cancel: false })

const storedDeal = storedInTab<DealPlace & { used?: PagePath }>('deal')

/** The deal that is under way in this tab: a reload loses its answer. `used` is a page that must not be used again. */
export const dealUnderWay = {
  begin: (place: DealPlace, used?: PagePath) => storedDeal.set({ ...place, used }),
  end: storedDeal.remove,
}

/** For a deal that was under way before a reload: opens its place before any page is drawn, and asks to look there. */
export async function showLostDeal() {
  const place = storedDeal.get()!
  const isUsed = place.used === topPage()?.path
  const isThere = await (isUsed ? replace : push)(place.page, place.query)
  // On a bad network the used page closes all the same; the dialog's button tries again.
  if (isUsed && !isThere) back()
  // Not earlier: after another reload in between, this has to run again.
  storedDeal.remove()
  void askToCheck(place).then(() => isThere || push(place.page, place.query))
}
