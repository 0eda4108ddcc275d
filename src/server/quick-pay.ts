import { change, endpoint, posted } from './endpoint'
import type { BankCard } from './payment'

/** A card to be signed for quick pay: the member's input, and the bank that the number belongs to. */
export interface CardToSign {
  card_no: string
  id_no: string
  pay_name: string
  mobile: string
  bankName: string
  cardTypeName: string
  bankCode: string
  cardType: string
  /** Expiry date and security code; for credit cards only. */
  expire_date: string
  cvv: string
}

/** Quick pay: payments with cards that are signed at the payment provider. */
export const quickPayApi = {
  cards: endpoint<{ page: 1; page_size: 20 }, { list: BankCard[] }>('plugin/joinpay/api/fast-pay/user-cards'),
  /** Makes the bank send an SMS code, which `sign` needs. */
  addCard: change<CardToSign, { card_id: number }>('plugin/joinpay/api/fast-pay/add-bank-card'),
  sign: change<{ card_id: number; sms_code: string }>('plugin/joinpay/api/fast-pay/sign'),
  unsign: change<{ card_id: number }>('plugin/joinpay/api/fast-pay/unsign'),
  /** Makes the bank send the SMS code for a payment. Returns the phone number. */
  sendCode: posted<{ card_id: number; union_id: number }, { mobile: string }>('plugin/joinpay/api/fast-pay/pay-sms'),
}
