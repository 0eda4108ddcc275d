import type { Payout } from '../../src/server/wallet.ts'
import { withdrawalApi, WithdrawalStatus, WithdrawalSource } from '../../src/server/withdrawal.ts'
import { payOut, termsOf, withdrawals, wordsFor } from '../account/withdrawals.ts'
import { answer, pageOf } from '../answer.ts'
import { dayText, monthText, startOfWeek, timeText } from '../clock.ts'
import type { Member } from '../members.ts'
import { total, yuan } from '../money.ts'
import { debtOf } from '../programmes.ts'
import { bankCards } from '../shopping/bank-cards.ts'
import { earnings } from './commissions.ts'

const FEE_PERCENT = 0.6
const accountOf = (from: unknown) => (Number(from) === WithdrawalSource.balance ? 'balance' : 'income')
/** The payee of the last payout that wasn't refused. */
function payeeOf(member: Member) {
  const lastPayout = withdrawals(member).find(
    ({ type, status }) => type === 'alipay' && status !== WithdrawalStatus.refused,
  )
  const { name = member.nickname, mobile = member.mobile }: Partial<Payout> = JSON.parse(lastPayout?.extra ?? '{}')
  return { name, mobile }
}

function incomeTerms(member: Member, from: unknown) {
  const cards = bankCards(member)
  const account = accountOf(from)
  return termsOf(member, account, {
    rate: FEE_PERCENT,
    ways: [
      { type: 'alipay', account: payeeOf(member) },
      { type: 'wechat' },
      { type: 'bank', bank_card_list: cards },
      { type: 'joinpay', name: '银行卡快捷到账', bank_card_list: cards },
      ...(account === 'income' ? [{ type: 'balance' as const, name: '转入余额' }] : []),
    ],
  })
}

answer(withdrawalApi.settings, ({ from }, { member }) => {
  const { setting, user_info } = incomeTerms(member, from)
  const owed = debtOf(member)
  return {
    setting: {
      ...setting,
      withdrawal_rule: '手续费费率',
      arrival_instructions: '转入余额立即到账，其他方式审核通过后 1 至 3 个工作日到账',
    },
    user_info,
    notice: {
      icon: '',
      name: '',
      content:
        accountOf(from) === 'income' && owed
          ? `因订单退款，有${yuan(owed)}元佣金待扣回，将从之后的收益中扣除`
          : '请核对收款信息，提交后无法修改',
    },
  }
})

answer(withdrawalApi.submit, (payout, visit) => {
  const { member } = visit
  const withdrawal = payOut(member, accountOf(payout.from), payout, incomeTerms(member, payout.from))
  visit.msg = wordsFor(withdrawal)
  return { cash_id: withdrawal.id }
})
answer(withdrawalApi.verifyName, (_, visit) => {
  visit.msg = '实名认证成功'
  return null
})

const withdrawalsOf = (member: Member) => withdrawals(member).filter(({ account }) => account === 'income')

answer(withdrawalApi.detail, (_, { member }) => {
  /** The sum of withdrawals since a day or month. */
  const since = (begin: string) =>
    total(
      withdrawalsOf(member).filter(({ at, status }) => timeText(at) >= begin && status !== WithdrawalStatus.refused),
      ({ price }) => price,
    )
  const { free, withdrawn } = earnings(member)
  return {
    income: free,
    week_cash_price: since(dayText(startOfWeek())),
    month_cash_price: since(monthText()),
    total_cash_price: withdrawn,
  }
})
answer(withdrawalApi.list, ({ page, limit, status }, { member }) =>
  pageOf(
    // `status` -1 stands for all.
    withdrawalsOf(member).filter(withdrawal => Number(status) < 0 || withdrawal.status === Number(status)),
    page,
    limit,
  ),
)
