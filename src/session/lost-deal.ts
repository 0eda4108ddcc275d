import { isHarmless, type Value } from '@/shell/address'
import { confirm } from '@/shell/feedback'
import type { PagePath } from '@/shell/page-path'
import { push } from '@/shell/stack'
import { storedInTab } from '@/shell/storage'

/** Where the member sees whether a deal has happened: the orders, a statement. */
export interface DealPlace {
  name: string
  page: PagePath
  query?: Record<string, Value>
  /** No page shows it: somebody else keeps that record. The page is only where the member goes on. */
  isOutside?: true
}

export const lostWords = (name: string) => `没有收到结果，可能已经成功。请先查看${name}，不要重复提交`

export const askToLook = ({ name, isOutside }: DealPlace) =>
  confirm({ title: '提示', text: lostWords(name), confirm: isOutside ? '知道了' : '去查看', cancel: false })

const kept = storedInTab<DealPlace>('deal')

let isUnderWay = false

/** The deal that is under way in this tab: a reload loses its answer. Only ids are kept with it. */
export const dealUnderWay = {
  begin({ name, page, query = {}, isOutside }: DealPlace) {
    isUnderWay = true
    const ids = Object.entries(query).filter(([key, value]) => isHarmless(key, `${value ?? ''}`))
    kept.set({ name, page, query: Object.fromEntries(ids), isOutside })
  },
  end() {
    isUnderWay = false
    kept.remove()
  },
}

/** After a reload: leads to where a deal can be seen that was under way. */
export async function tellOfLostDeal() {
  // The first page may have begun one of its own since: that one isn't lost.
  if (isUnderWay) return
  const place = kept.get()
  kept.remove()
  if (!place) return
  await askToLook(place)
  if (!place.isOutside) await push(place.page, place.query)
}
