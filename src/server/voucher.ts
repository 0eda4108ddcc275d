// 消费券: vouchers that purchases bring, for members and shops.
import { type Amount, change, deal, endpoint, type PageOf, posted } from './endpoint'
import type { PaymentPayload, PayType, RechargePayEntry } from './payment'
import type { Payout, WithPassword } from './wallet'
import type { CashSetting } from './withdrawal'

/** The account: the member's own, or with 1 their shop's. */
interface OfAccount {
  account_type?: 1
}

/** What a shop withdraws. */
export const ShopCashType = { turnover: 1, earnings: 2 } as const

/** A voucher account. `diy_name` is the mall's name for it. */
export interface VoucherAccount {
  diy_name: string
  money: Amount
  /** Vouchers ordered, received and pending. Shops also have an allowance for withdrawals. */
  out_info?: { money: Amount; out_money: Amount; wait_money: Amount; other_money?: Amount }
  /** Income from referrals: this month, in total, and under review. */
  basic_salary?: { basic_salary: Amount; total_basic_salary: Amount; recommend: Amount }
  /** What vouchers earn in beans (豆), and in points. `scale` and `score_scale` are the rates in percent. */
  capital_info?: {
    yesterday_income: Amount
    total_income: Amount
    scale: Amount
    yesterday_score_income: Amount
    total_score: Amount
    score_scale: Amount
  }
  /** Vouchers received. */
  consumption_info?: { yesterday_income: Amount; total_income: Amount }
  /** The turnover of a shop. */
  merchant_info?: {
    total_turnover: Amount
    used_turnover: Amount
    wait_turnover: Amount
    can_cash_turnover: Amount
  }
}

/** An entry of one of the account's ledgers. */
export interface VoucherEntry {
  created_at: string
  desc: string
  from_type_name?: string
  /** A `MoneyDirection`. */
  type: number
  money: Amount
}

/** How far a voucher order has been paid back. */
export const VoucherOrderStatus = { pending: 0, running: 1, completed: 2, inactive: 3 } as const

export interface VoucherOrder {
  id: number
  /** A `VoucherOrderStatus`. */
  status: number
  /** The first and the last day. */
  created_at: string
  release_at: string
  /** The whole order, the vouchers received for it, those still to come, and those that were settled. */
  now_money: Amount
  income: Amount
  can_income: Amount
  can_cash_money: Amount
  /** The order's number. */
  out_no: string
}

/** Vouchers that the member received, and the amounts that can be turned into an order. */
export interface GiftVouchers {
  /** Those that can be used, those that aren't active yet, and all that were received. */
  out_money: Amount
  freeze_out_money: Amount
  income: Amount
  /** The amounts to choose from. */
  return_info?: Amount[]
  /** The fee, in percent. */
  return_scale?: Amount
  /** 1: the member has set a payment password. */
  is_transaction_password: number
  /** 1: the password is asked for. */
  pay_password_status: number
}

export interface TransferWay {
  pay_type: number
  name: string
  icon: string
  /** The fee, in percent. */
  server_ratio: Amount
}

export const TransferDirection = { sent: 1, received: 2 } as const

/** The account of a transfer between friends. */
export const TransferAccount = { points: 1, protectedBalance: 2 } as const

/** A transfer between the member and another one. */
export interface TransferRecord {
  /** A `TransferDirection`. */
  order_type: number
  /** Unix time in seconds. */
  created_at: number | string
  toUser?: { avatar_url?: string }
  price: Amount
  title?: string
  type_text?: string
  /** A `TransferAccount`. */
  type?: number
}

export interface VoucherRecharge {
  diy_name: string
  consumption_protect_money: Amount
  payment: RechargePayEntry[]
  list?: { recharge_money: Amount }[]
  /** 1: any amount can be entered. */
  is_user_recharge_num: number
  is_transaction_password: number
  /** 1: payments from accounts need the payment password. */
  is_pay_password: number
}

export interface VoucherCashSetting extends CashSetting {
  user_info: CashSetting['user_info'] & { out_money: Amount }
}

/** A payment of an amount, without an order. */
export interface AmountAsk extends WithPassword {
  pay_price: Amount
  pay_type: PayType
}

/** A way to pay into the protected balance. "joinpay_fast" comes with the signed cards. */
export interface PayInWay {
  type: PayType
  name: string
  bank_card_list?: RechargePayEntry['fast_card']
}

/** The payee behind a payment code, and the ways to pay. */
export interface PayeeTerms {
  supportPayTypes: PayType[]
  user: { nickname: string; avatar_url: string }
  /** 1: the member has set a payment password. */
  is_pay_password: number
  /** 1: the password is asked for. */
  pay_password_status: number
  balance_proctect_name: string
  consumption_protect_name: string
}

const plugin = 'plugin/consumption_protect/api'

/** `none`: the member hasn't applied. */
export const VoucherApplicationStatus = { none: -1, pending: 0, approved: 1 } as const

export const voucherApi = {
  /** Refused with the status -1 if the member has no such account. */
  info: endpoint<OfAccount, { info: VoucherAccount }>(`${plugin}/user/info`),
  /** `type` -1: all; 0: vouchers; 1 and 2: beans. */
  log: endpoint<OfAccount & { page: number; limit: 10; type: string }, PageOf<VoucherEntry>>(`${plugin}/user/log-list`),
  /** `status` is a `VoucherApplicationStatus`. */
  application: posted<void, { status: number; diy_name: string }>(`${plugin}/user/my-apply`),
  apply: change<void>(`${plugin}/user/apply`),

  giftInfo: endpoint<OfAccount, GiftVouchers>(`${plugin}/user/out-info`),
  /** `type` -1: all; 2: vouchers; 1: beans; 0: others. */
  giftLog: endpoint<OfAccount & { page: number; type: string }, PageOf<VoucherEntry>>(
    `${plugin}/user/already-out-list`,
  ),
  /** Turns received vouchers into an order. The mall expects GET, even for the password. */
  turnIntoOrder: deal<{ money: Amount } & WithPassword, null>(`${plugin}/user/money-comeback`, 'GET'),
  /** `type` is a `VoucherOrderStatus`, or -1 for all. */
  orders: endpoint<OfAccount & { page: number; type: number }, PageOf<VoucherOrder>>(`${plugin}/user/out-list`),
  orderLog: endpoint<OfAccount & { page: number; id: string }, PageOf<VoucherEntry>>(`${plugin}/user/out-used-list`),
  allowanceLog: endpoint<OfAccount & { page: number }, PageOf<VoucherEntry>>(`${plugin}/user/service-charge-list`),
  /** `created_at` is a month, "2023-05". */
  basicSalaries: endpoint<
    { page: number; created_at: string },
    PageOf<Omit<VoucherEntry, 'type'>> & { total_money: Amount }
  >(`${plugin}/user/basic-salary-list`),
  recommended: endpoint<
    { page: 1 },
    PageOf<{ created_at: string; avatar_url: string; nickname: string; user_id: number; desc: string }> & {
      recommender_num: Amount
      recommender_money: Amount
    }
  >(`${plugin}/user/recommend-list`),

  transferSettings: endpoint<
    void,
    {
      pay_info: TransferWay[]
      money: Amount
      config: { is_transaction_password: number; pay_password_status: number }
    }
  >(`${plugin}/account/get-payment-config`),
  /** `type` is the `pay_type` of a `TransferWay`. */
  transfer: deal<{ user_id: number; price: string; type: string } & WithPassword, null>(`${plugin}/account/transfer`),
  transferRecords: endpoint<{ page: number; user_id: string }, PageOf<TransferRecord>>(`${plugin}/account/record`),
  transferLog: endpoint<{ page: number; created_at: string }, PageOf<VoucherEntry>>(`${plugin}/account/transfer-log`),

  /** null while the account can't be recharged. */
  rechargeSettings: endpoint<void, VoucherRecharge | null>(`${plugin}/account/recharge-config`),
  /** `from` says what is bought: 1 vouchers, 2 protected balance. `union_id` is 0, since there is no order. */
  recharge: deal<AmountAsk & { union_id: 0; from: 1 }, PaymentPayload>(`${plugin}/account/recharge`),
  rechargeLog: endpoint<{ page: number }, PageOf<VoucherEntry>>(`${plugin}/account/recharge-log`),

  /** `merchant_cash_type` is a `ShopCashType`. */
  withdrawalSettings: endpoint<OfAccount & { merchant_cash_type?: string }, VoucherCashSetting>(
    `${plugin}/cash/setting`,
  ),
  /** `from` is 2 for vouchers. */
  withdraw: deal<Payout & OfAccount & { from?: string; merchant_cash_type?: string }, null>(
    `${plugin}/cash/cash-submit`,
  ),

  payeeTerms: endpoint<{ id: string }, PayeeTerms>('api/cashier/get-support-pay-types'),

  /** The settings for payments into the protected balance. */
  protectedBalanceSettings: endpoint<
    void,
    {
      pay_info: PayInWay[]
      config: { is_transaction_password: number; pay_password_status: number; recharge_limit_desc?: string }
    }
  >('plugin/balance_protect/api/account/setting'),
  rechargeProtectedBalance: deal<AmountAsk & { union_id: 0; from: 2 }, PaymentPayload>(
    'plugin/balance_protect/api/account/recharge',
  ),
}
