import type { LedgerPage } from '@/families/Ledger.vue'
import { deskApi } from '@/server/merchant'
import { MoneyDirection, type Payout, type PayoutType } from '@/server/wallet'
import { WithdrawalStatus } from '@/server/withdrawal'
import { askMall } from '@/session/request'
import { asLines } from '@/shared/ledgers/ledger-lines'
import { readTerms } from '@/shared/payment/withdrawal'
import type { Settle } from '@/shared/requests/use-deal'
import { inMallsWords } from '@/shared/texts/in-malls-words'
import { dateFormat } from '@/shared/texts/time'
import { unlessMissing } from '@/shared/texts/unless-missing'
import type { Query } from '@/shell/address'

const time = (timestamp: number | string) => dateFormat(timestamp, 'yyyy-MM-dd hh:mm:ss')

/** Movements of the merchant's account. */
export const account = {
  ask: async (page: number): Promise<LedgerPage> =>
    asLines(await askMall(deskApi.accountLog, { page, limit: 10 }), ({ id, desc, money, type, created_at }) => {
      const isGain = type === MoneyDirection.received
      return {
        id,
        title: desc,
        notes: [time(created_at)],
        amount: unlessMissing`${isGain ? '+' : '-'}${money}`,
        gain: isGain,
      }
    }),
  style: '--gain: var(--theme); --loss: var(--ink)',
}

const titles: Record<PayoutType, string> = {
  wechat: '微信提现',
  alipay: '支付宝提现',
  bank: '银行卡提现',
  balance: '余额提现',
  auto: '提现',
  joinpay: '提现',
  score: '提现',
  balance_protect: '提现',
}
const states: Record<number, string | undefined> = {
  [WithdrawalStatus.pending]: '待处理',
  [WithdrawalStatus.approved]: '已同意',
  [WithdrawalStatus.paid]: '已转账',
  [WithdrawalStatus.refused]: '已拒绝',
}

/** The merchant's withdrawals. */
export const payouts = {
  ask: async (page: number): Promise<LedgerPage> =>
    asLines(await askMall(deskApi.withdrawals, { page, limit: 10 }), ({ id, type, price, status, created_at }) => ({
      id,
      title: inMallsWords(titles[type] ?? '提现'),
      notes: [time(created_at)],
      amount: unlessMissing`-${price}`,
      under: states[status],
    })),
  // The state stands above the amount.
  style: '--under: var(--theme); --much: column-reverse',
}

/** What the withdrawal form asks, sends and opens afterwards. */
export const withdrawal = {
  terms: async () =>
    readTerms(await askMall(deskApi.withdrawalSettings), {
      reselectsWayAfterPayout: true,
      hidesFee: true,
      hints: { 点我输入支付宝真实姓名: '点我输入支付宝用户名' },
    }),
  /** Passes on the `from` of the page's link: only the mall reads it. */
  async send(settle: Settle, payout: Payout, { from }: Query) {
    await settle(deskApi.withdraw, { ...payout, from })
    return { page: 'mch/merchant/business/cashSuccess' } as const
  },
  proof: { name: '提现记录', page: 'mch/merchant/business/cashRecord' },
} as const
