import { defaultCaptions, type Words } from '@/shared/programmes/team'
import { formatNumber, numFormatVal } from '@/shared/texts/money'

/** How the pages of a programme show captions, sums and rewards. */
export interface Display {
  words: Words
  formatSum: (amount: number | string) => string
  /** Whether rewards show their status. */
  showsStatus: boolean
  /** The text of a list without rewards. */
  empty: string
}

export const plainDisplay: Display = { words: defaultCaptions, formatSum: String, showsStatus: true, empty: '暂无记录' }

/** Uses the mall's own captions and shortens large sums. */
export const displayWith = (words: Words): Display => ({
  words,
  formatSum: amount => numFormatVal(formatNumber(amount)),
  showsStatus: false,
  empty: '暂无数据',
})
