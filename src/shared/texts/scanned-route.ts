import { decoded } from '@/shell/address'

/**
 * The route in the text of a scanned code: what follows the "#" of a web link, up to the next one, else all of it. A
 * payee's code may come without the mark. Some codes are escaped as a whole.
 */
export function handleQRCode(text: string): string {
  const whole = (/[/#?]/.test(text) ? text : decoded(text)).trim()
  const payee = /\/protect\/cashier\/payment\b.*/s.exec(whole)?.[0]
  const [before = '', after = payee] = whole.split('#')
  // A few have their query before the mark.
  const query = after?.includes('?') === false && before.split('?')[1]
  const route = (after ?? before) + (query ? `?${query}` : '')
  return route.startsWith('/') ? route : `/${route}`
}
