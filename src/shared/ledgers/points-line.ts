import { MoneyDirection, type PointsLogEntry } from '@/server/wallet'
import { words } from '@/session/mall-config'
import { unlessMissing } from '@/shared/texts/unless-missing'
import type { LedgerLine } from './ledger-lines'

/** A row of the points log, with the member's points afterwards. */
export const pointsLine = ({ id, desc, created_at, type, score, current_score }: PointsLogEntry): LedgerLine => ({
  id,
  title: desc,
  notes: [created_at],
  amount: unlessMissing`${type === MoneyDirection.received ? '+' : '-'}${score}`,
  gain: type === MoneyDirection.received,
  under: unlessMissing`账户${words.points}：${current_score}`,
})
