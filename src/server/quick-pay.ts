import { change, endpoint } from './endpoint'
import type { BankCard } from './payment'

/** A card on its way to quick pay: what the member typed, and what its number tells. */
export interface CardToSign {
  card_no: string
  id_no: string
  pay_name: string
  mobile: string
  bankName: string
  cardTypeName: string
  bankCode: string
  cardType: string
  /** Credit cards only: month and year, and the code on the back. */
  expire_date: string
  cvv: string
}

/** Quick pay at the payment provider. */
export const quickPayApi = {
  cards: endpoint<{ page: 1; page_size: 20 }, { list: BankCard[] }>('plugin/joinpay/api/fast-pay/user-cards'),
  /** Sends a code to the card's mobile number; the card is signed once that has come back. */
  addCard: change<CardToSign, { card_id: number }>('plugin/joinpay/api/fast-pay/add-bank-card'),
  sign: change<{ card_id: number; sms_code: string }>('plugin/joinpay/api/fast-pay/sign'),
  unsign: change<{ card_id: number }>('plugin/joinpay/api/fast-pay/unsign'),
  /** Sends the code for one payment; says to which number. */
  sendCode: endpoint<{ card_id: number; union_id: number }, { mobile: string }>('plugin/joinpay/api/fast-pay/pay-sms'),
}
