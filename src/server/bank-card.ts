import { change, endpoint } from './endpoint'
import type { BankCard } from './payment'

/** Bank cards for payouts. */
export const bankCardApi = {
  list: endpoint<void, { list: BankCard[] }>('/api/bank-card/user-bank-card-list'),
  detail: endpoint<{ id: number }, BankCard>('/api/bank-card/detail'),
  add: change<{
    payer_name: string
    bank_name: string
    bank_card_no: string
    bank_code: string
    card_type: string
    card_type_name: string
  }>('/api/bank-card/bind-bank-card'),
  remove: change<{ id: number }>('/api/bank-card/user-bank-card-del'),
}
