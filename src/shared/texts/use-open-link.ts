import { showLoadError } from '@/shell/stack'
import { usePage } from '@/shell/use-page'
import type { LinkRules } from './links'

/**
 * Opens links that the mall has configured. `type` says what a tap does with the address, such as opening a page or calling
 * a number. `rules` are the differences between the places where links stand. The code loads at the tap, to keep home small.
 */
export function useOpenLink() {
  const page = usePage()
  return async (address?: string, type?: string, rules?: LinkRules) => {
    const links = await import('./links').catch(showLoadError)
    if (links) await links.linksOf(page).openLink(address, type, rules)
  }
}
