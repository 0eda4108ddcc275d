import type { AssetsEntry } from '@/server/user-centre'

/** Where an entry of the assets bar leads. The mall leaves it to the app to name its own currencies in the link. */
export function assetsLink({ link_url = '', is_customize_currency, code = '' }: AssetsEntry): string {
  let link = link_url
  if (is_customize_currency) {
    if (link.includes('code=')) link = link.replace('code=', () => `code=${code}`)
    else link += `${link.includes('?') ? '&' : '?'}code=${code}`
  }
  // Without a second field the link means the points by period.
  return link.includes('/score/details') && !link.includes('&') ? '/pages/user/score/detail' : link
}
