import { userApi } from '@/server/user'
import { askMall } from '@/session/request'
import { asLines } from '@/shared/ledgers/ledger-lines'
import { unlessMissing } from '@/shared/texts/unless-missing'

/** The statement of one of the mall's currencies. Red packets are one of them. */
export const currencyLog = (code: string) => async (page: number) =>
  asLines(await askMall(userApi.currencyLog, { code, page }), ({ id, desc, created_at, money }) => {
    const isSpent = String(money).startsWith('-')
    return {
      id,
      title: desc,
      notes: [created_at],
      amount: isSpent ? `${money}` : unlessMissing`+ ${money}`,
      gain: !isSpent,
    }
  })
