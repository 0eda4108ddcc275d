import type { PageOf } from '@/server/endpoint'
import { asRows } from '@/shared/requests/as-rows'

/** A row of a ledger. Its texts are formatted by the page, since signs, units and decimals differ. */
export interface LedgerLine {
  id?: number
  title: string
  /** Below the title: time, source, reason. */
  notes: string[]
  amount: string
  /** `true` colours the amount as received, `false` as spent. */
  gain?: boolean
  /** Below the amount: the balance afterwards, or a status. */
  under?: string
  /** The colour of the text below the amount. */
  state?: 'waiting' | 'done' | 'failed'
  /** A person's avatar. */
  picture?: string
}

/** Converts a page of records into rows. */
export const asLines = <Row, Line extends LedgerLine>(
  reply: PageOf<Row> | undefined,
  line: (row: Row) => Line,
): PageOf<Line> => asRows(reply, line)
