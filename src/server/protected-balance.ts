// 余额保障: a savings account at the mall.
import { type Amount, deal, endpoint, type PageOf } from './endpoint'
import type { Payout } from './wallet'
import type { CashSetting } from './withdrawal'

/** The protected balance. `diy_name` is the mall's name for it. */
export interface ProtectedBalance {
  diy_name: string
  money?: Amount
  /** The interest of yesterday, all interest, and its rate in percent. */
  yesterday_income?: Amount
  income?: Amount
  balance_scale?: Amount
  /** The same in points. */
  yesterday_score_income?: Amount
  total_score?: Amount
  balance_protect_score_scale?: Amount
  /** How the money is protected, as HTML. */
  trade_content?: string
}

/** Withdrawal settings. The amount and the arrival note have other names than in `CashSetting`. */
export interface ProtectedWithdrawalSetting {
  setting: CashSetting['setting']
  user_info: { money: Amount; is_transaction_password: number }
  arrival_instructions?: { content: string }
}

const plugin = 'plugin/balance_protect/api'

export const protectedBalanceApi = {
  info: endpoint<void, { info: ProtectedBalance }>(`${plugin}/user/info`),
  /** `type` is a `MoneyDirection`. */
  log: endpoint<{ page: number; limit: 10 }, PageOf<{ created_at: string; desc: string; type: number; money: Amount }>>(
    `${plugin}/user/log-list`,
  ),
  withdrawalSettings: endpoint<void, ProtectedWithdrawalSetting>(`${plugin}/cash/cash-setting`),
  /** The mall wants an empty `from`. */
  withdraw: deal<Payout & { from: '' }, null>(`${plugin}/cash/cash-submit`),
}
