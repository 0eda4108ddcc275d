import { defaultCaptions, type Words } from '@/shared/programmes/team'
import { formatNumber, numFormatVal } from '@/shared/texts/money'

/** How the pages of a programme show captions, sums and rewards. */
export interface Display {
  words: Words
  formatSum: (amount: number | string) => string
  /** The mall's compact pages: rewards show their status, and buttons lead to the tabs. */
  isCompact: boolean
  /** How many records to ask for at once; by default the mall decides. */
  limit?: number
  /** The text of a list without rewards. */
  empty: string
}

export const plainDisplay: Display = { words: defaultCaptions, formatSum: String, isCompact: true, empty: '暂无记录' }

/** Uses the mall's own captions and shortens large sums. */
export const displayWith = (words: Words): Display => ({
  words,
  formatSum: amount => numFormatVal(formatNumber(amount)),
  isCompact: false,
  limit: 20,
  empty: '暂无数据',
})
