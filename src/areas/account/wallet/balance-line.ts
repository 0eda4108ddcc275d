import { type BalanceLogEntry, MoneyDirection } from '@/server/wallet'
import { words } from '@/session/mall-config'
import type { LedgerLine } from '@/shared/ledgers/ledger-lines'
import { priceText } from '@/shared/texts/money'

/** A row of the balance statement. Its colour follows `type`; some records have another field for the sign, `plus`. */
export function balanceLine(entry: BalanceLogEntry, plus = entry.type === MoneyDirection.received): LedgerLine {
  return {
    id: entry.id,
    title: entry.desc,
    notes: [entry.created_at],
    amount: priceText(entry.money, plus ? '+ ' : '- '),
    gain: entry.type === MoneyDirection.received,
    under: entry.balance === undefined ? undefined : `账户${words.balance}: ¥${entry.balance}`,
  }
}
