import type { PageOf } from '@/server/endpoint'
import { asRows } from '@/shared/requests/as-rows'

/** One line of a ledger, in finished words: signs, units and decimals differ from page to page. */
export interface LedgerLine {
  id?: number
  title: string
  /** Below the title: time, source, reason. */
  notes: string[]
  amount: string
  /** The amount's colour: received, or spent; plain unless given. */
  gain?: boolean
  /** Below the amount: what is left afterwards, or how far the thing has come. */
  under?: string
  /** The colour of what is under the amount. */
  state?: 'waiting' | 'done' | 'failed'
  /** Of a person. */
  picture?: string
}

/** The lines that a page of records makes. */
export const asLines = <Row, Line extends LedgerLine>(
  reply: PageOf<Row> | undefined,
  line: (row: Row) => Line,
): PageOf<Line> => asRows(reply, line)
