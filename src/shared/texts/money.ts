/** An amount with two decimals, a half rounded up; a text that is no number stays as it is. */
export function formatNumber(value: number | string | null | undefined): string {
  if (value === null || value === undefined || value === '' || Number.isNaN(value)) return ''
  if (Number.isNaN(Number(value))) return String(value)
  return (Math.round(Number(value) * 100) / 100).toFixed(2)
}

/** As the mall wrote it, also "1,300.00"; 0.00 where there is nothing. */
export const sumOrZero = (value: number | string | undefined) => (value && Number(value) !== 0 ? String(value) : '0.00')

/** Whole cents, so that amounts can be compared and added: 19.99 is 1999, "1,300.00" is 130000. */
export const cents = (value: number | string | null | undefined) =>
  Math.round(Number(String(value || 0).replaceAll(',', '')) * 100)

/** What is added to a sum, or taken off it: "+¥8.00". ¥0.00 has no sign, and what is unknown no words. */
export function signed(sign: string, price: number | string | null | undefined) {
  const sum = formatNumber(price)
  return sum && `${cents(price) ? sign : ''}¥${sum}`
}

/** "8.3折" of 0.83: at most two decimals, no trailing zeros. */
export const discountText = (discount: number | string) => `${Math.round(Number(discount) * 1000) / 100}折`

/** 9999 stays, 10000 is 1万, 12345 is 1万+. */
export function numFormatVal(value: number | string): string {
  const number = Number(value)
  if (!(number >= 10_000)) return String(value ?? '')
  return `${Math.floor(number / 10_000)}万${number % 10_000 ? '+' : ''}`
}

/** An amount of money a person typed: above zero, at most two decimals. */
export const isAmount = (text: string | number) => /^\d+(\.\d{1,2})?$/.test(String(text)) && Number(text) > 0

/** What a coupon asks for: "满99可用". */
export const leastText = (least: number | string | undefined, verb = '满') =>
  Number(least) ? `${verb}${Number(least)}可用` : least === undefined ? '' : '无门槛'
