import type { AssetsEntry } from '@/server/user-centre'

/** The address behind an entry of the assets bar. Links of the mall's own currencies come without their code. */
export function assetsLink({ link_url = '', is_customize_currency, code = '' }: AssetsEntry): string {
  let link = link_url
  if (is_customize_currency) {
    if (link.includes('code=')) link = link.replace('code=', () => `code=${code}`)
    else link += `${link.includes('?') ? '&' : '?'}code=${code}`
  }
  // A link to the points with fewer than two query fields means the page of points by period.
  return link.includes('/score/details') && !link.includes('&') ? '/pages/user/score/detail' : link
}
