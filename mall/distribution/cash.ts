import { cash } from '../../src/server/cash.ts'
import { payOut, withdrawals, wordsFor } from '../account/withdrawals.ts'
import { answer, pageOf, perMember, refuse } from '../answer.ts'
import { DAY, now } from '../clock.ts'
import { total, yuan } from '../money.ts'
import { bankCards } from '../shopping/bank-cards.ts'
import { holding } from '../ledger.ts'
import type { Member } from '../members.ts'
import { earnings } from './commissions.ts'

const RATE = 0.6
const accountOf = (from: unknown) => (Number(from) === 2 ? 'balance' : 'income')
/** The payee of the last time. */
const payees = perMember<{ name: string; mobile: string }>(({ nickname, mobile }) => ({ name: nickname, mobile }))

answer(cash.setting, ({ from }, { member }) => {
  const cards = bankCards(member)
  const ways = [
    { type: 'alipay', name: '支付宝', account: payees(member) },
    { type: 'wechat', name: '微信' },
    { type: 'bank', name: '银行卡', bank_card_list: cards },
    { type: 'joinpay', name: '银行卡快捷到账', bank_card_list: cards },
    ...(accountOf(from) === 'income' ? [{ type: 'balance', name: '转入余额' }] : []),
  ]
  return {
    setting: {
      cash_type: ways.map(({ type }) => type),
      cash_type_name: ways,
      pay_password_status: 1,
      min_money: 10,
      cash_service_fee: RATE,
      withdrawal_rule: '手续费费率',
      arrival_instructions: '审核通过后 1 至 3 个工作日到账',
    },
    user_info: {
      income: yuan(holding(member, accountOf(from))),
      is_transaction_password: member.paymentPassword ? 1 : 0,
      need_real_auth: 0,
    },
    notice: { icon: '', name: '', content: '请核对收款信息，提交后无法修改' },
  }
})

answer(cash.submit, (payout, visit) => {
  if (Number(payout.price) < 10) refuse('最少提现10元')
  const made = payOut(visit.member, accountOf(payout.from), payout, RATE)
  if (payout.type === 'alipay') Object.assign(payees(visit.member), { name: payout.name, mobile: payout.mobile })
  visit.msg = wordsFor(made)
  return { cash_id: made.id }
})
answer(cash.realAuth, (_, visit) => {
  visit.msg = '实名认证成功'
  return null
})

const incomeOf = (member: Member) => withdrawals(member).filter(({ account }) => account === 'income')

answer(cash.detail, (_, { member }) => {
  const since = (days: number) =>
    total(
      incomeOf(member).filter(({ at, status }) => at > now() - days * DAY && status !== 3),
      ({ price }) => price,
    )
  const { free, withdrawn } = earnings(member)
  return { income: free, week_cash_price: since(7), month_cash_price: since(30), total_cash_price: withdrawn }
})
answer(cash.list, ({ page, limit, status }, { member }) =>
  pageOf(
    incomeOf(member).filter(one => Number(status) < 0 || one.status === Number(status)),
    page,
    limit,
  ),
)
