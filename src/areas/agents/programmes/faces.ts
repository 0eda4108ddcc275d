import { ownWords, type Words } from '@/shared/programmes/team'
import { formatNumber, numFormatVal } from '@/shared/texts/money'

/** How a programme writes its sums and records. */
export interface Face {
  words: Words
  sum: (amount: number | string) => string
  /** Rewards say how far they have come. */
  status: boolean
  empty: string
}

export const plain: Face = { words: ownWords, sum: String, status: true, empty: '暂无记录' }

/** With the mall's own words, and large sums in short. */
export const renamed = (words: Words): Face => ({
  words,
  sum: amount => numFormatVal(formatNumber(amount)),
  status: false,
  empty: '暂无数据',
})
