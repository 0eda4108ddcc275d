import type { Address } from './address'
import { bothWays, change, deal, endpoint, type PageOf, posted } from './endpoint'
import type { RedPacketGoodsOrder } from './red-packet'
import type {
  BalanceLogEntry,
  BalanceRecord,
  BalanceTotals,
  CurrencyLogEntry,
  CurrencyOption,
  ExchangeType,
  OptionConfig,
  PointsLogEntry,
  PointsTotals,
  RechargeConfig,
  Withdrawal,
  WithdrawalRecord,
  WithPassword,
} from './wallet'

export interface UserInfo {
  user_id: number
  nickname: string
  avatar: string
  mobile: string
  birthday?: string
  id_card?: string
  balance: string
  score: number | string
  /** Titles of the older statements. */
  balance_names?: string
  source_names?: string
  /** The hint in fields for points. */
  source_namess?: string
  coupon: number | string
  identity?: { level_name: string; member_level: number; member_pic_url: string }
  /** `is_business_card` 1: the member has a business card. */
  business_card?: { is_business_card: number }
  /** 1: the phone reads out payments that the member receives. */
  enable_broadcast?: number
}

/** A higher level than the member's own. */
export interface MemberLevel {
  name: string
  level: number
  /** Its benefits. */
  rule?: { pic_url: string; title: string; content: string }[]
}

export interface MemberBenefits {
  /** The member's own level. Without a date it doesn't expire. */
  up_data: { level: number; expired_date?: string }
  balance_name: string
  member_benefit_list: MemberLevel[]
}

export const userApi = {
  info: posted<void, UserInfo>('api/user/user-info'),
  update: change<{ nickname: string; birthday: string; avatar: string; id_card: string }>('api/user/update'),
  /** Empty or 0 while the mall takes no applications for levels. */
  levelApplicationSwitch: endpoint<void, { member_center_entry: number | string }>('api/user/get-member-center-entry'),
  benefits: endpoint<{ page: 1 }, MemberBenefits>('api/user/member-benefit-list'),
  addresses: bothWays(posted<void, { list: Address[] }>('api/user/user-address')),
  /** Empty if the address has been deleted. */
  address: endpoint<{ id: number }, Address | [] | null>('api/user/user-address-detail'),
  /** `id` is 0 for a new address. */
  saveAddress: change<Address, { id: number }>('api/user/user-address-save'),
  removeAddress: change<{ id: number }>('api/user/user-address-delete', 'GET'),
  setPaymentPassword: change<{ mobile: string; captcha: string; password: string; confirm_password: string }>(
    'api/user/set-transaction-password',
  ),
  balanceTotals: endpoint<{ code: 'balance' | 'score' | 'currency'; currency_name?: string }, BalanceTotals>(
    'api/user/balance-total-data',
  ),
  balance: posted<
    { page: number; limit?: number; search_date?: string; search_type?: string },
    PageOf<BalanceLogEntry>
  >('api/user/balance-detail'),
  /** Names of the `search_type` values, by code. */
  balanceTypes: endpoint<void, { list: Record<string, string> }>('api/user/balance-detail-type'),
  balanceLogTotal: endpoint<{ date: string }, { add: number | string; sub: number | string }>(
    'api/user/balance-log-total',
  ),
  /** `type` is a `BalanceLogType`. */
  balanceLog: endpoint<{ type: string; page: number }, PageOf<BalanceRecord>>('api/user/balance-log-list'),
  /** The same address returns other records for withdrawals. */
  balanceWithdrawals: endpoint<{ type: '2'; page: number }, PageOf<WithdrawalRecord>>('api/user/balance-log-list'),
  pointsLog: bothWays(
    posted<{ page: number; limit?: number }, PageOf<PointsLogEntry> & { info?: PointsTotals }>('api/user/score-detail'),
  ),
  currencyLog: endpoint<{ code: string; page: number }, PageOf<CurrencyLogEntry>>('api/user/currency-detail-list'),
  /** The orders that gave red packets, while `is_goods_active_show` is 1. */
  redPacketOrder: posted<{ page: number }, { is_goods_active_show: number; list_data: PageOf<RedPacketGoodsOrder> }>(
    'api/user/red-packet-goods-order',
  ),
  /** `cash_id` is the id of a withdrawal. */
  withdrawal: endpoint<{ cash_id: string }, { info: Withdrawal }>('api/cash/cash-log-info'),
  /** Null while the mall takes no recharges. `is_new` asks for the current form of the answer. */
  rechargeSettings: endpoint<{ is_new: 1 }, RechargeConfig | null>('api/user/recharge-config'),
  transferTerms: posted<void, OptionConfig>('api/user/option-conifg'),
  exchangeableCurrencies: endpoint<void, CurrencyOption[]>('api/user/get-can-exchange-currency'),
  giveBalance: deal<{ user_id: string; balance: string } & WithPassword, null>('api/user/balance-transfer'),
  balanceToPoints: deal<{ balance: string } & WithPassword, null>('api/user/balance-conversion-score'),
  givePoints: deal<{ user_id: string; score: string } & WithPassword, null>('api/user/score-transfer'),
  pointsToBalance: deal<{ score: string } & WithPassword, null>('api/user/score-balance'),
  exchangeCurrency: deal<{ balance: string; code: string; exchange_type: ExchangeType } & WithPassword, null>(
    'api/user/balance-conversion-currency',
  ),
  giveCurrency: deal<{ balance: string; code: string; user_id: string } & WithPassword, null>('api/user/currency-give'),
  /** `qr_code` is the address of a picture. */
  paymentCode: endpoint<void, { qr_code: string }>('api/user/payment-code'),
}
