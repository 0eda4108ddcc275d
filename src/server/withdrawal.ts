import { change, deal, endpoint, type PageOf, posted } from './endpoint'
import type { BankCard } from './payment'
import type { Payout, PayoutType } from './wallet'

/** A way to withdraw money. */
export interface CashType {
  type: PayoutType
  name: string
  /** The payee of the last withdrawal. */
  account?: { name: string; mobile: string }
  bank_card_list?: BankCard[]
  /** Fee in percent. Some accounts have a fee for each way, others `cash_service_fee`. */
  case_service_fee?: number | string
}

/** The terms of withdrawals from an account. */
export interface CashSetting {
  setting: {
    /** The first of these ways is chosen at the start. */
    cash_type: string[]
    cash_type_name: CashType[]
    /** 1: the payment password is asked for. */
    pay_password_status: number
    min_money: number | string
    cash_service_fee?: number | string
    /** A fixed fee of every withdrawal, with its explanation and unit. */
    deduct_amount?: number | string
    deduct_text?: string
    unit?: string
    /** The caption of the fee, and a text about when the money arrives. */
    withdrawal_rule?: string
    arrival_instructions?: string
  }
  user_info: {
    /** The sum that can be withdrawn. */
    income: number | string
    /** 1: the member has set a payment password. */
    is_transaction_password: number
    /** 1: the member has to verify their name and identity number first. */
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
  /** The fee, and what the member gets. */
  service_charge: string
  fact_price: string
  reject_content?: string
}

/** The account that money is withdrawn from. */
export const WithdrawalSource = { income: 1, balance: 2 } as const

/** Withdrawals of income and balance. */
export const withdrawalApi = {
  /** `from` is a `WithdrawalSource`. */
  settings: endpoint<{ from: 1 | 2 }, CashSetting>('api/cash/cash-setting'),
  submit: deal<Payout & { user_name: string; from?: string }, { cash_id: number }>('api/cash/cash-submit'),
  verifyName: change<{ real_name: string; id_no: string }>('api/cash/real-auth'),
  detail: endpoint<void, CashSummary>('api/cash/detail'),
  /** `status` -1: all. */
  list: posted<{ page: number; limit: number; status: number }, PageOf<CashRecord>>('api/cash/list'),
}
