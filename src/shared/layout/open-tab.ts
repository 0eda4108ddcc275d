import type { NavItem } from '@/server/mall'
import { userInfo } from '@/session/member'
import { isWebAddress, linksOf, tellIfMissing } from '@/shared/texts/links'
import { parseAddress } from '@/shell/address'
import type { usePage } from '@/shell/use-page'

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
  // Returns to home instead of opening it twice.
  if (!opensAbove && to.path === 'pages/index/index') return page.returnTo(to.path, to.query)
  // With `from`, the short videos have no back button.
  tellIfMissing(
    await page.openAddress(
      url === '/plugins/short-video/index' ? `${url}?from=short-video` : url,
      opensAbove ? 'push' : 'replace',
    ),
  )
}
