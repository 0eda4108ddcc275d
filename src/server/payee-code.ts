import { deal, endpoint, type PageOf } from './endpoint'
import type { PaymentPayload } from './payment'
import type { AmountAsk, PayeeTerms } from './voucher'

/** The payments received on one day. */
export interface DayOfProceeds {
  date: string
  total: number | string
  /** The total. The mall spells it like this. */
  pirce: number | string
  list: { payUser?: { nickname: string }; time: string; pay_price: number | string }[]
}

/** Payments between members by QR code. */
export const payeeCodeApi = {
  /** The member's code as a picture. */
  code: endpoint<void, { qrcode: string; enable_broadcast: number }>('api/cashier/qrcode'),
  /** `id` is the payee's member id, also in `pay`. */
  toPay: endpoint<{ id: string }, Pick<PayeeTerms, 'user' | 'supportPayTypes'>>('api/cashier/topay'),
  pay: deal<AmountAsk & { id: string }, PaymentPayload>('api/cashier/dopay'),
  proceeds: endpoint<{ page: number }, PageOf<DayOfProceeds>>('api/cashier/logs'),
}
