import { ShopCashType, voucherApi } from '../../src/server/voucher.ts'
import { payOut, termsOf, wordsFor } from '../account/withdrawals.ts'
import { answer } from '../answer.ts'
import { move } from '../ledger.ts'
import type { Member } from '../members.ts'
import { yuan } from '../money.ts'
import { bankCards } from '../shopping/bank-cards.ts'
import { accountOf, cashableTurnover, checkAccount, ledgerOf, received, sumOf } from './accounts.ts'

/** The account for a withdrawal: a member's, or a shop's turnover or earnings. */
const cashAccount = ({ account_type, merchant_cash_type }: { account_type?: unknown; merchant_cash_type?: unknown }) =>
  Number(account_type) === 1 && Number(merchant_cash_type) !== ShopCashType.earnings
    ? 'shop_turnover'
    : accountOf('voucher', { account_type })

const termsFor = (member: Member, account: string) =>
  termsOf(member, account, {
    free: account === 'shop_turnover' ? cashableTurnover(member) : undefined,
    ways: [
      {
        type: 'alipay',
        case_service_fee: 0.6,
        account: { name: member.nickname, mobile: member.mobile },
      },
      { type: 'bank', case_service_fee: 1, bank_card_list: bankCards(member) },
      { type: 'balance', name: '转入余额', case_service_fee: 0 },
      { type: 'balance_protect', name: '转入储值宝', case_service_fee: 0 },
    ],
  })

answer(voucherApi.withdrawalSettings, (of, { member }) => {
  checkAccount(member, of)
  const { setting, user_info } = termsFor(member, cashAccount(of))
  return {
    setting: {
      ...setting,
      withdrawal_rule: '手续费费率',
      arrival_instructions: '转入本商城账户立即到账，其他方式 1 至 3 个工作日到账',
    },
    user_info: {
      ...user_info,
      out_money: yuan(sumOf(received(ledgerOf(member, accountOf('gift_voucher', of))))),
    },
    notice: { icon: '', name: '', content: '请核对收款信息，提交后无法修改' },
  }
})

answer(voucherApi.withdraw, (payout, visit) => {
  const { member } = visit
  const account = cashAccount(payout)
  checkAccount(member, payout)
  const withdrawal = payOut(member, account, payout, termsFor(member, account))
  if (account === 'shop_turnover') {
    const amount = Number(withdrawal.price)
    move(member, 'shop_allowance', -amount, '营业额转出', 'withdraw_fee')
    withdrawal.undo = () => void move(member, 'shop_allowance', amount, '提现退回', 'withdraw_fee')
  }
  visit.msg = wordsFor(withdrawal)
  return null
})
