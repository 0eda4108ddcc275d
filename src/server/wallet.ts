import type { Amount, Word } from './endpoint'
import type { RechargePayEntry } from './payment'

/** What a member holds of balance, points or a currency of the mall; each kind brings its own fields. */
export interface BalanceTotals {
  now_balance?: Amount
  today_income?: Amount
  top_up_num?: Amount
  use_num?: Amount
  withdraw_num?: Amount
  balance_charge_status?: number
  is_balance_transfer?: number
  is_balance_score?: number
  is_balance_currency?: number

  score?: Amount
  is_score_transfer?: number
  is_score_balance?: number

  /** The currency's own name. */
  name?: string
  currency_num?: Amount
  is_transfer?: number
  /** 1: may become balance; 2: may become points. */
  enable_balance?: number
  transfer_fee_rate?: Amount
  /** Units of balance for one of the currency. */
  balance_rate?: Amount
  /** Of the red packets: what may become balance or points. */
  can_trans_money?: Amount
}

export interface BalanceLogEntry {
  id?: number
  desc: string
  /** 1: received. */
  type: number
  money: Amount
  /** What was left afterwards. */
  balance: Amount
  created_at: string
}

/** A recharge or a purchase; `balance_from_type` 1 is received. */
export type BalanceRecord = BalanceLogEntry & { balance_from_type: number }

export interface WithdrawalRecord {
  id?: number
  type_text: string
  price: Amount
  created_at: string
  /** 0: awaiting review; 1: awaiting payout; 2: paid; 3: rejected. */
  status: number
  status_text: string
  reject_content?: string
}

/** Where money goes that leaves an account: out of the mall, or to another account in it. */
export type PayoutType = 'auto' | 'wechat' | 'alipay' | 'bank' | 'balance' | 'joinpay' | 'score' | 'balance_protect'

export interface Withdrawal {
  status: number
  price: Amount
  type: PayoutType
  /** JSON text of the payee. */
  extra: string
  username: string
  reject_content?: string
}

/** What is taken out of an account, and where it goes; what its way doesn't need is empty. */
export interface Payout extends Guarded {
  price: string
  type: PayoutType
  name: string
  mobile: string
  bank_name: string
  bank_account: string
  /** 1: private; 2: of a company. */
  bank_account_type: number | string
  content: string
  wechat_qrcode: string
}

export interface ScoreLogEntry {
  id: number
  desc: string
  created_at: string
  /** 1: received; 2: spent. */
  type: number
  score: Amount
  current_score: Amount
  /** When the points change their period. */
  expire_date?: string
  /** 0: they still wait to become valid. */
  status: number
}

export interface ScorePeriodTotals {
  total_score: Amount
  wait_score: Amount
  valid_score: Amount
  invalid_score: Amount
}

export interface CurrencyLogEntry {
  id?: number
  desc: string
  created_at: string
  /** Negative when spent. */
  money: Amount
}

/** What may be given and converted, and what it costs. */
export interface OptionConfig {
  is_balance_transfer: number
  is_score_transfer: number
  is_score_balance: number
  balance_cash_status: number
  /** Percentages taken from given balance and given points. */
  forwarding_charge: Amount
  transfer_poundage: Amount
  /** Points for one of balance. */
  balance_score_ratio: Amount
  /** Points needed for one of balance. */
  score_balance_ratio: Amount
  pay_password_status: number
}

/** A currency that can be bought with balance. */
export interface CurrencyOption {
  code: string
  name: string
  enable_currency: number
  balance_rate: Amount
  /** Units of the currency for one of balance. */
  exchange_rate_currency: Amount
}

/** What comes with a recharge: coupons, or an amount of what `name` says. */
export interface RechargeGift {
  type: Word
  name: string
  data: Amount | { id: number; min_price: string; discount_method: string; num: Amount }[]
}

/** How a member can recharge. */
export interface RechargeConfig {
  payment: RechargePayEntry[]
  balance_name: string
  list: {
    def_recharge_num?: (number | string)[]
    /** 1: other amounts may be typed, from the least one on. */
    is_user_recharge_num: number
    min_recharge_num: Amount
    has_give: number
    active?: {
      give_info: { num: Amount; data?: RechargeGift[] }[]
      give_desc?: string
      /** 0: each recharge counts alone; 1: all of them together. */
      give_cond: number
    }
  }
}

/** What moves an amount wants the payment password where the mall asks for one. */
export interface Guarded {
  transaction_password?: string
}
