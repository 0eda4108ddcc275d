import { deal, endpoint } from './endpoint'

export type PayType =
  | 'balance'
  | 'balance_protect'
  | 'consumption_protect'
  | 'wechat'
  | 'alipay'
  | 'joinpay_wechat'
  | 'joinpay_alipay'
  | 'joinpay_fast'
  | 'bank'
  | 'cash'

export interface BankCard {
  id: number
  bank: string
  bank_card_no: string
  icon: string
  back_image?: string
  card_type_name?: string
  is_auth?: number
  open_fast_pay?: boolean
  is_sign?: number
  payer_name?: string
}

/** The amount of an order, and the ways to pay it. */
export interface PayData {
  union_id: number
  orderNo: string
  amount: string
  order_amount?: string
  /** A random reduction. */
  rand_amount: string
  supportPayTypes: PayType[]
  balance: string
  is_pay_password: number
  pay_password_status: number
  user_bank_card_list: BankCard[]
  fast_card?: { card_id: number; bank: string; bank_card_no: string; icon: string }[]
  balance_protect_name: string
  consumption_protect_name: string
}

export interface PaymentRequest {
  union_id: number
  pay_type: PayType
  transaction_password?: string
  sms_code?: string
}

/** A way to pay for a recharge. "joinpay_fast" has the cards that are signed for quick pay. */
export interface RechargePayEntry {
  pay_type: PayType
  name: string
  icon: string
  fast_card?: { card_id: number; bank: string; bank_card_no: string; icon: string }[]
}

/** The data for the payment app. Empty when the payment is complete. */
export interface PaymentPayload {
  payed_url?: string
  alipay_content?: string
  result?: string
  amount?: string
  order_no?: string
  /** Id to ask for the status of a recharge with. */
  payment_order_union_id?: number
  [parameter: string]: string | number | undefined
}

export const paymentApi = {
  pay: deal<PaymentRequest | { union_id: 0; pay_type: PayType; pay_price: number }, PaymentPayload>(
    'api/payment/do-pay',
  ),
}

/** The channels of the payment provider that handles the "joinpay" types. */
export interface JoinpayPayConfig {
  joinpay_miniprogram_original_id: string | number
  joinpay_wechat_app_payment_open: number
  joinpay_wechat_app_id?: string | number
}

export const joinpayConfig = endpoint<void, JoinpayPayConfig>('plugin/joinpay/api/fast-pay/get-pay-config')
