import { consumer } from '../../src/server/consumer.ts'
import { amountOf } from '../account/recharge.ts'
import { payOut, wordsFor } from '../account/withdrawals.ts'
import { answer, refuse } from '../answer.ts'
import { holding, move } from '../ledger.ts'
import { yuan } from '../money.ts'
import { bankCards } from '../shopping/bank-cards.ts'
import { accountOf, cashableTurnover, checkAccount, ledgerOf, received, sumOf } from './accounts.ts'

const RATES: Record<string, number> = { alipay: 0.6, bank: 1, balance: 0, balance_protect: 0 }

/** Which account is taken out of: a member's, or a shop's turnover or earnings. */
const cashAccount = ({ account_type, merchant_cash_type }: { account_type?: unknown; merchant_cash_type?: unknown }) =>
  Number(account_type) === 1 && Number(merchant_cash_type) !== 2
    ? 'shop_turnover'
    : accountOf('voucher', { account_type })

answer(consumer.cash_setting, (of, { member }) => {
  checkAccount(member, of)
  const account = cashAccount(of)
  const ways = [
    { type: 'alipay', name: '支付宝', account: { name: member.nickname, mobile: member.mobile } },
    { type: 'bank', name: '银行卡', bank_card_list: bankCards(member) },
    { type: 'balance', name: '转入余额' },
    { type: 'balance_protect', name: '转入储值宝' },
  ]
  return {
    setting: {
      cash_type: ways.map(({ type }) => type),
      cash_type_name: ways.map(way => ({ ...way, case_service_fee: RATES[way.type] })),
      pay_password_status: 1,
      min_money: 10,
      withdrawal_rule: '手续费费率',
      arrival_instructions: '转入本商城账户立即到账，其他方式 1 至 3 个工作日到账',
    },
    user_info: {
      income: yuan(account === 'shop_turnover' ? cashableTurnover(member) : holding(member, account)),
      out_money: yuan(sumOf(received(ledgerOf(member, accountOf('gift_voucher', of))))),
      is_transaction_password: member.paymentPassword ? 1 : 0,
      need_real_auth: 0,
    },
    notice: { icon: '', name: '', content: '请核对收款信息，提交后无法修改' },
  }
})

answer(consumer.cash_submit, (payout, visit) => {
  const { member } = visit
  const account = cashAccount(payout)
  checkAccount(member, payout)
  const amount = amountOf(payout.price)
  if (amount < 10) refuse('最少提现10元')
  if (account === 'shop_turnover' && amount > cashableTurnover(member)) refuse('可用提现额度不足')
  const made = payOut(member, account, payout, RATES[payout.type])
  if (account === 'shop_turnover') {
    move(member, 'shop_allowance', -amount, '营业额转出', 'withdraw_fee')
    made.undo = () => void move(member, 'shop_allowance', amount, '提现退回', 'withdraw_fee')
  }
  visit.msg = wordsFor(made)
  return null
})
