import { shallowRef } from 'vue'
import type { Programme } from '@/families/ProgrammePage.vue'
import type { Captions } from '@/server/mall'
import type { Payout } from '@/server/wallet'
import { type CashRecord, withdrawalApi, WithdrawalSource, WithdrawalStatus } from '@/server/withdrawal'
import { words } from '@/session/mall-config'
import { askMall } from '@/session/request'
import { readTerms } from '@/shared/payment/withdrawal'
import { asRows } from '@/shared/requests/as-rows'
import { unlessRefused } from '@/shared/requests/refusals'
import type { Proof, Settle } from '@/shared/requests/use-deal'
import { captionsOf } from '@/shared/texts/captions'
import { cents } from '@/shared/texts/money'
import type { Query } from '@/shell/address'

/** Money is withdrawn from the income, or from the balance if the address says so. */
const isFromBalance = ({ from }: Query) => Number(from) === WithdrawalSource.balance

/** The page to withdraw money. */
export const withdrawal = {
  terms: async (query: Query) =>
    readTerms(
      await askMall(withdrawalApi.settings, {
        from: isFromBalance(query) ? WithdrawalSource.balance : WithdrawalSource.income,
      }),
      {
        addCard: { bank: 'plugins4/tbk/add-cards', joinpay: 'plugins2/bankCard/addCard' },
        needsName: true,
      },
    ),
  async send(settle: Settle, payout: Payout & { user_name?: string }, { from }: Query) {
    const hasPassword = Boolean(payout.transaction_password)
    const reply = await settle(withdrawalApi.submit, { user_name: '', ...payout, from }, { showsMessage: hasPassword })
    // The mall's rule: after a payment password the form stays open, otherwise the withdrawal's progress is shown.
    return hasPassword ? undefined : ({ page: 'pages/user/balance/withdraw', query: { id: reply.cash_id } } as const)
  },
  proof: (query: Query): Proof =>
    isFromBalance(query)
      ? { name: `${words.balance}明细`, page: 'pages/user/balance/list' }
      : { name: '提现明细', page: 'plugins/extensions/cash/details' },
}

/** The mall's own captions for the list of withdrawals. */
const mallCaptions = shallowRef<Captions>()
const captions = captionsOf(() => mallCaptions.value)

/** What comes back from a refused withdrawal: the amount and its fee. */
const amountWithFee = ({ service_charge, fact_price }: CashRecord) =>
  ((cents(service_charge) + cents(fact_price)) / 100).toFixed(2)

/** The mall's `status` for all withdrawals. */
const ALL = -1

/** The page of the member's withdrawals by status. */
export const withdrawals: Programme = {
  title: () => captions.caption('title_text', '提现明细'),
  empty: '暂无记录',
  async load() {
    const summary = await unlessRefused(askMall(withdrawalApi.detail))
    mallCaptions.value = summary?.withdraw_style as Captions | undefined
    const { caption, inUnit, unit } = captions
    /** In the order of `WithdrawalStatus`. */
    const states = [
      caption('to_examine', '待审核'),
      caption('to_pay', '待打款'),
      caption('do_pay', '已打款'),
      caption('do_reject', '已驳回'),
    ]
    return {
      figures: summary && [
        { name: caption('want_withdraw_cash', '可提现金额'), value: `${summary.income || 0}${unit}` },
        { name: caption('week_withdraw', '本周提现'), value: `${summary.week_cash_price || 0}${unit}` },
        { name: caption('month_withdraw', '本月提现'), value: `${summary.month_cash_price || 0}${unit}` },
        { name: caption('all_withdraw', '累计提现'), value: `${summary.total_cash_price || 0}${unit}` },
      ],
      tabs: [
        { name: caption('all_title', '全部'), status: ALL },
        ...states.map((name, status) => ({ name, status })),
      ].map(({ name, status }) => ({
        name,
        async ask(page) {
          const reply = await askMall(withdrawalApi.list, { page, limit: 20, status })
          return asRows(reply, row => ({
            lines: [
              [caption('withdraw_status', '提现状态'), states[row.status]],
              // A refused withdrawal has come back whole. 实际到账 would say that it was paid.
              ...(row.status === WithdrawalStatus.refused
                ? ([
                    ...(row.reject_content ? [['驳回原因', row.reject_content] as const] : []),
                    ['已退回', `+${amountWithFee(row)}${unit}`, 'large'],
                  ] as const)
                : ([
                    [
                      caption('withdraw_fee', '扣除手续费'),
                      `${cents(row.service_charge) ? '-' : ''}${inUnit(row.service_charge)}`,
                    ],
                    [
                      caption('withdraw_actual', '实际到账'),
                      `${cents(row.fact_price) > 0 ? '+' : ''}${inUnit(row.fact_price)}`,
                      'large',
                    ],
                  ] as const)),
            ],
          }))
        },
      })),
    }
  },
}
