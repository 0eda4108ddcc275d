import type { BankCard } from '../src/server/payment.ts'
import { perMember } from './answer.ts'
import { picture } from './pictures.ts'

/** Each member's bank cards; those with `is_auth` are signed for quick payment. */
export const bankCards = perMember((member): BankCard[] => [
  {
    id: 1,
    bank: '江南银行',
    bank_card_no: '6210330000006688',
    icon: picture('bank-1.webp'),
    card_type_name: '储蓄卡',
    is_auth: 1,
    open_fast_pay: true,
    payer_name: member.nickname,
  },
  {
    id: 2,
    bank: '云海银行',
    bank_card_no: '6210440000001234',
    icon: picture('bank-2.webp'),
    card_type_name: '储蓄卡',
    is_auth: 0,
    open_fast_pay: true,
    payer_name: member.nickname,
  },
])
