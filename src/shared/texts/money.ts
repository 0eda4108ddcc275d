import { unlessMissing } from './unless-missing'

/** An amount with two decimals, rounded. Texts that aren't numbers stay as they are. */
export function formatNumber(value: number | string | null | undefined): string {
  if (value === null || value === undefined || value === '' || Number.isNaN(value)) return ''
  if (Number.isNaN(Number(value))) return String(value)
  return (Math.round(Number(value) * 100) / 100).toFixed(2)
}

/** An amount as the mall wrote it, such as "1,300.00", or 0.00 if it is missing or zero. */
export const sumOrZero = (value: number | string | undefined) => (value && Number(value) !== 0 ? String(value) : '0.00')

/** An amount in whole cents, for comparing and adding: 19.99 is 1999, "1,300.00" is 130000. */
export const cents = (value: number | string | null | undefined) =>
  Math.round(Number(String(value || 0).replaceAll(',', '')) * 100)

/** The sum of an amount over rows, each counted `times` if given. */
export const sum = <Row>(
  rows: readonly Row[],
  amount: (row: Row) => number | string | null | undefined,
  times: (row: Row) => number = () => 1,
) => rows.reduce((total, row) => total + cents(amount(row)) * times(row), 0) / 100

/** "¥8.00", or "+¥8.00" with a `sign`. Empty if the amount is missing. */
export function priceText(price: number | string | null | undefined, sign = '') {
  const text = formatNumber(price)
  return text && `${sign}¥${text}`
}

/** "8.3折" of 0.83: at most two decimals, no trailing zeros. */
export const discountText = (discount: number | string) => `${Math.round(Number(discount) * 1000) / 100}折`

/** Shortens large counts: 9999, 1万 for 10000, 1万+ for 12345. */
export function numFormatVal(value: number | string): string {
  const number = cents(value) / 100
  if (!(number >= 10_000)) return String(value ?? '')
  return `${Math.floor(number / 10_000)}万${number % 10_000 ? '+' : ''}`
}

/** Whether a typed amount is above zero and has at most two decimals. */
export const isAmount = (text: string | number) => /^\d+(\.\d{1,2})?$/.test(String(text)) && Number(text) > 0

/** The condition of a coupon: "满99可用". */
export const conditionText = (least: number | string | undefined, verb = '满') => unlessMissing`${verb}${least}可用`
