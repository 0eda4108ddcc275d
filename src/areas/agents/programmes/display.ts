import { ownWords, type Words } from '@/shared/programmes/team'
import { formatNumber, numFormatVal } from '@/shared/texts/money'

/** How a programme is displayed. */
export interface Display {
  words: Words
  sum: (amount: number | string) => string
  /** Whether rewards show their status. */
  status: boolean
  empty: string
}

export const plainDisplay: Display = { words: ownWords, sum: String, status: true, empty: '暂无记录' }

/** With the mall's captions, and large sums shortened. */
export const displayWith = (words: Words): Display => ({
  words,
  sum: amount => numFormatVal(formatNumber(amount)),
  status: false,
  empty: '暂无数据',
})
