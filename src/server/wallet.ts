import type { Amount, TextCode } from './endpoint'
import type { RechargePayEntry } from './payment'

/** The totals of balance, points or a currency. Each has its own fields. */
export interface BalanceTotals {
  now_balance?: Amount
  today_income?: Amount
  /** Recharged, spent and withdrawn so far. */
  top_up_num?: Amount
  use_num?: Amount
  withdraw_num?: Amount
  /** 1: can be recharged. */
  balance_charge_status?: number
  /** 1: can be given to members, and converted into points or a currency. */
  is_balance_transfer?: number
  is_balance_score?: number
  is_balance_currency?: number

  score?: Amount
  /** 1: can be given to members, and converted into balance. */
  is_score_transfer?: number
  is_score_balance?: number

  /** The currency's name. */
  name?: string
  currency_num?: Amount
  /** 1: can be given to members. */
  is_transfer?: number
  /** A `ConversionTarget`; 0 if it can't be converted. */
  enable_balance?: number
  transfer_fee_rate?: Amount
  /** Units of balance for one unit of the currency. */
  balance_rate?: Amount
  /** For red packets: the amount that may be converted. */
  can_trans_money?: Amount
}

/** What a currency may be converted into. */
export const ConversionTarget = { balance: 1, points: 2 } as const

export const MoneyDirection = { received: 1, spent: 2 } as const

export interface BalanceLogEntry {
  id?: number
  desc: string
  /** A `MoneyDirection`. */
  type: number
  money: Amount
  /** The balance after this entry. */
  balance: Amount
  created_at: string
}

/** The `type` of the balance's records, in requests and in the page's address. */
export const BalanceLogType = { recharges: '1', withdrawals: '2', purchases: '3' } as const

/** A recharge or a purchase. `balance_from_type` is a `MoneyDirection`. */
export type BalanceRecord = BalanceLogEntry & { balance_from_type: number }

export interface WithdrawalRecord {
  id?: number
  type_text: string
  price: Amount
  created_at: string
  /** A `WithdrawalStatus`. */
  status: number
  status_text: string
  reject_content?: string
}

/** The ways to withdraw money: out of the mall, or to another account at the mall. "auto" is the messaging app. */
export type PayoutType = 'auto' | 'wechat' | 'alipay' | 'bank' | 'balance' | 'joinpay' | 'score' | 'balance_protect'

export interface Withdrawal {
  /** A `WithdrawalStatus`. */
  status: number
  price: Amount
  type: PayoutType
  /** The payee as JSON text. */
  extra: string
  username: string
}

/** A withdrawal from an account. Fields that its `type` doesn't need are empty. */
export interface Payout {
  price: string
  type: PayoutType
  name: string
  mobile: string
  bank_name: string
  bank_account: string
  /** 1 for private accounts, 2 for companies. */
  bank_account_type: number | string
  content: string
  wechat_qrcode: string
  /** Empty if the mall asks for none. */
  transaction_password: string
}

/** Any value but 0 means that the points are valid. */
export const PointsLogStatus = { pending: 0, valid: 1 } as const

export interface PointsLogEntry {
  id: number
  desc: string
  created_at: string
  /** A `MoneyDirection`. */
  type: number
  score: Amount
  current_score: Amount
  /** The date on which the points become valid, or expire. */
  expire_date?: string
  /** A `PointsLogStatus`. */
  status: number
}

export interface PointsTotals {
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

/** Which gifts and conversions the mall allows, with their fees and rates. */
export interface OptionConfig {
  is_balance_transfer: number
  is_score_transfer: number
  is_score_balance: number
  balance_cash_status: number
  /** Fees in percent for giving balance and giving points. */
  forwarding_charge: Amount
  transfer_poundage: Amount
  /** Points for one unit of balance. */
  balance_score_ratio: Amount
  /** Points needed for one unit of balance. */
  score_balance_ratio: Amount
  pay_password_status: number
}

/** `exchange_type` of conversions between balance, a currency and points. */
export const ExchangeType = { balanceToCurrency: 1, currencyToBalance: 2, currencyToPoints: 3 } as const
export type ExchangeType = (typeof ExchangeType)[keyof typeof ExchangeType]

/** A currency that can be bought with balance. */
export interface CurrencyOption {
  code: string
  name: string
  /** 1: offered. */
  enable_currency: number
  balance_rate: Amount
  /** Units of the currency for one unit of balance. */
  exchange_rate_currency: Amount
}

/** A gift for a recharge: coupons, or an amount of `name`. */
export interface RechargeGift {
  type: TextCode
  name: string
  data: Amount | { id: number; min_price: string; discount_method: string; num: Amount }[]
}

/** What gifts depend on: a single recharge, or the sum of all. */
export const GiftCondition = { single: 0, sum: 1 } as const

export interface RechargeConfig {
  payment: RechargePayEntry[]
  balance_name: string
  list: {
    /** The amounts to choose from. */
    def_recharge_num?: (number | string)[]
    /** 1: members may type an amount from `min_recharge_num` on. */
    is_user_recharge_num: number
    min_recharge_num: Amount
    /** 1: recharges bring gifts. */
    has_give: number
    active?: {
      /** The gifts from the amount `num` on. */
      give_info: { num: Amount; data?: RechargeGift[] }[]
      give_desc?: string
      /** A `GiftCondition`. */
      give_cond: number
    }
  }
}

/** Requests that need the payment password, if the mall asks for one. */
export interface WithPassword {
  transaction_password?: string
}
