import { change, deal, endpoint, type PageOf } from './endpoint'
import type { BankCard } from './payment'
import type { Payout, PayoutType } from './wallet'

/** One way for money to leave the mall. */
export interface CashType {
  type: PayoutType
  name: string
  /** The payee of the last time. */
  account?: { name: string; mobile: string }
  bank_card_list?: BankCard[]
  /** In percent; some accounts have a rate for each way. */
  case_service_fee?: number | string
}

/** The terms of a withdrawal, from whichever account. */
export interface CashSetting {
  setting: {
    cash_type: string[]
    cash_type_name: CashType[]
    pay_password_status: number
    min_money: number | string
    cash_service_fee?: number | string
    /** A fixed amount kept of every withdrawal, and why. */
    deduct_amount?: number | string
    deduct_text?: string
    unit?: string
    /** Caption of the rate, and when the money arrives. */
    withdrawal_rule?: string
    arrival_instructions?: string
  }
  user_info: {
    income: number | string
    is_transaction_password: number
    /** 1: the mall wants to know the member's name and identity number first. */
    need_real_auth?: number
  }
  notice?: { icon?: string; name?: string; content: string }
}

export interface CashSummary {
  income: string
  week_cash_price: string
  month_cash_price: string
  total_cash_price: string
  /** The mall's own captions. */
  withdraw_style?: Record<string, string | boolean | undefined>
}

export const WithdrawalStatus = { pending: 0, approved: 1, paid: 2, refused: 3 } as const

export interface CashRecord {
  id: number
  /** A `WithdrawalStatus`. */
  status: number
  service_charge: string
  fact_price: string
  reject_content?: string
}

/** Withdrawals of income and balance: the sub-group "plugin.extensions.cash". */
export const withdrawalApi = {
  /** `from` 1: income; 2: balance. */
  settings: endpoint<{ from: 1 | 2 }, CashSetting>('api/cash/cash-setting'),
  submit: deal<Payout & { user_name: string; from?: string }, { cash_id: number }>('api/cash/cash-submit'),
  verifyName: change<{ real_name: string; id_no: string }>('api/cash/real-auth'),
  detail: endpoint<void, CashSummary>('api/cash/detail'),
  /** `status` -1: all. */
  list: endpoint<{ page: number; limit: number; status: number }, PageOf<CashRecord>>('api/cash/list'),
}
