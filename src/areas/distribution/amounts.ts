import { formatNumber } from '@/shared/texts/money'

/** "1234.50元" of 1,234.5; nothing is 0. */
export const sum = (amount: number | string | undefined, unit: string) =>
  `${formatNumber(String(amount || 0).replaceAll(',', ''))}${unit}`
