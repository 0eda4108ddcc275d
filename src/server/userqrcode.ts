import type { AmountPaid, PayeeTerms } from './consumer'
import { deal, endpoint, type PageOf } from './endpoint'
import type { PaymentPayload } from './payment'

/** What came in on one day. */
export interface DayOfProceeds {
  date: string
  total: number | string
  /** The sum; spelt as the mall does. */
  pirce: number | string
  list: { payUser?: { nickname: string }; time: string; pay_price: number | string }[]
}

/** Members pay one another by a code. */
export const userqrcode = {
  /** The member's own code, as a picture. */
  getqrcode: endpoint<void, { qrcode: string; enable_broadcast: number }>('api/cashier/qrcode'),
  cashier_topay: endpoint<{ id: string }, Pick<PayeeTerms, 'user' | 'supportPayTypes'>>('api/cashier/topay'),
  cashier_dopay: deal<AmountPaid & { id: string }, PaymentPayload>('api/cashier/dopay'),
  cashier_logs: endpoint<{ page: number }, PageOf<DayOfProceeds>>('api/cashier/logs'),
}
