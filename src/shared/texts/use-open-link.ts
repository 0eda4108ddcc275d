import { onLost } from '@/shell/stack'
import { usePage } from '@/shell/use-page'
import type { LinkRules } from './links'

/** Opens links that the mall has configured. How that is done comes after the start, or with the tap: home is large enough. */
export function useOpenLink() {
  const page = usePage()
  return async (address?: string, type?: string, rules?: LinkRules) => {
    const links = await import('./links').catch(onLost)
    if (links) await links.linksOf(page).openLink(address, type, rules)
  }
}
