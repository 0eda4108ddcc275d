import type { NavItem } from '@/server/mall'
import { userInfo } from '@/session/member'
import { isWebAddress, linksOf, tellIfMissing } from '@/shared/texts/links'
import { parseAddress } from '@/shell/address'
import type { usePage } from '@/shell/use-page'

/** Pages that are opened once: their tabs return to them. */
const MAIN = [
  'pages/index/index',
  'pages/cat/cat',
  'pages/cart/index',
  'pages/user/index',
  'plugins/business-card/my/index',
] as const

/** Links that always open above the current page. */
const ALWAYS_ABOVE = ['/plugins/liveBroadcast/index', '/plugins/businessSchool/index', '/plugins/luckyGroup']

/** Opens the link of a tab bar item. */
export async function openTab({ url, open_type }: NavItem, page: ReturnType<typeof usePage>) {
  if (!url || open_type === 'scan_code' || open_type === 'web') return linksOf(page).openLink(url, open_type)
  if (isWebAddress(url)) return linksOf(page).openLink(url, 'web')
  if (url === '/plugins/business-card/index' && !userInfo.value?.business_card?.is_business_card)
    return page.push('plugins/business-card/business-list')
  const opensAbove = open_type === 'navigate' || ALWAYS_ABOVE.some(part => url.includes(part))
  const to = parseAddress(url)
  const main = MAIN.find(path => path === to.path)
  if (main && !opensAbove) return page.returnTo(main, to.query)
  // With `from`, the short videos have no back button.
  tellIfMissing(
    await page.openAddress(
      url === '/plugins/short-video/index' ? `${url}?from=short-video` : url,
      opensAbove ? 'push' : 'replace',
    ),
  )
}
