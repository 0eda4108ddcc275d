import { ownWords, type Words } from '@/shared/programmes/team'
import { formatNumber, numFormatVal } from '@/shared/texts/money'

/** How a programme is displayed. */
export interface Display {
  words: Words
  formatSum: (amount: number | string) => string
  /** Whether rewards show their status. */
  showsStatus: boolean
  empty: string
}

export const plainDisplay: Display = { words: ownWords, formatSum: String, showsStatus: true, empty: '暂无记录' }

/** With the mall's captions, and large sums shortened. */
export const displayWith = (words: Words): Display => ({
  words,
  formatSum: amount => numFormatVal(formatNumber(amount)),
  showsStatus: false,
  empty: '暂无数据',
})
