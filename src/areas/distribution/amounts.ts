import { formatNumber } from '@/shared/texts/money'

/** "1,234.5" with the unit "元" becomes "1234.50元"; an empty amount counts as 0. */
export const amountText = (amount: number | string | undefined, unit = '') =>
  `${formatNumber(String(amount || 0).replaceAll(',', ''))}${unit}`
