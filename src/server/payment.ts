import { deal, endpoint } from './endpoint'

/**
 * The ways to pay. "balance_protect" and "consumption_protect" are accounts at the mall: the protected balance and the
 * vouchers. "joinpay" is the name of a payment provider; "joinpay_fast" pays by a card signed for quick pay.
 */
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
  /** 1: signed for quick pay. */
  is_auth?: number
  /** Quick pay can be opened for the card. */
  open_fast_pay?: boolean
  /** In the list of quick pay cards: 0 for a card that isn't signed. */
  is_sign?: number
  payer_name?: string
}

/** The amount of an order, and the ways to pay it. */
export interface PayData {
  /** The payment's id. It may cover several orders. */
  union_id: number
  orderNo: string
  amount: string
  /** The amount before the random reduction. */
  order_amount?: string
  /** A random reduction. */
  rand_amount: string
  supportPayTypes: PayType[]
  balance: string
  /** 1: the member has set a payment password. */
  is_pay_password: number
  /** 1: payments from the member's account need it. */
  pay_password_status: number
  user_bank_card_list: BankCard[]
  /** Cards that are signed for quick pay. */
  fast_card?: { card_id: number; bank: string; bank_card_no: string; icon: string }[]
  /** The mall's names for these two accounts. */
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
  /** The page that follows the payment of an electronic coupon. */
  payed_url?: string
  /** The order text for "alipay". */
  alipay_content?: string
  /** For "joinpay_alipay": the address of the payment page, or HTML with it. */
  result?: string
  amount?: string
  order_no?: string
  /** The payment's id, for the page on which a card pays. */
  union_id?: number
  /** Id to ask for the status of a recharge with. */
  payment_order_union_id?: number
  [parameter: string]: string | number | undefined
}

export const paymentApi = {
  /** Pays an order. With `pay_price` in place of a payment's id it recharges the member's balance. */
  pay: deal<PaymentRequest | { union_id: 0; pay_type: PayType; pay_price: number }, PaymentPayload>(
    'api/payment/do-pay',
  ),
}

/** The channels of the payment provider that handles the "joinpay" types. */
export interface JoinpayPayConfig {
  /** The provider's program in the messaging app. With the next field 1, "joinpay_wechat" pays in it. */
  joinpay_miniprogram_original_id: string | number
  joinpay_wechat_app_payment_open: number
  joinpay_wechat_app_id?: string | number
}

export const joinpayConfig = endpoint<void, JoinpayPayConfig>('plugin/joinpay/api/fast-pay/get-pay-config')
