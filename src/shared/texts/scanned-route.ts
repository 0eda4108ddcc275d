import { decoded } from '@/shell/address'

const PAYEE_PAGE = '/protect/cashier/payment'

/**
 * The route in a scanned code: the part after the first "#" of a web link, or the whole text. The code of a payee may lack
 * the "#", and may have folders after the path of its page. Some codes are escaped as a whole, others have an escaped "#".
 */
export function handleQRCode(text: string): string {
  const whole = (/#|^[^%]*\?/.test(text) ? text : decoded(text)).trim()
  const payee = whole.includes(PAYEE_PAGE) ? whole.slice(whole.indexOf(PAYEE_PAGE)) : undefined
  const [before = '', after = payee] = whole.split('#')
  // Some codes have the query before the "#".
  const query = after?.includes('?') === false && before.split('?')[1]
  const route = (after ?? before) + (query ? `?${query}` : '')
  if (route.startsWith(`${PAYEE_PAGE}/`)) return PAYEE_PAGE + (/\?.*/s.exec(route)?.[0] ?? '')
  return route.startsWith('/') ? route : `/${route}`
}
