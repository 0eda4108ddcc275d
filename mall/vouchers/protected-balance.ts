import { protectedBalanceApi } from '../../src/server/protected-balance.ts'
import { voucherApi, type PayInWay } from '../../src/server/voucher.ts'
import { MoneyDirection } from '../../src/server/wallet.ts'
import { amountOf, payIn } from '../account/recharge.ts'
import { payOut, termsOf, wordsFor } from '../account/withdrawals.ts'
import { answer, refuse, pageWithoutCount } from '../answer.ts'
import {
  checkPaymentPassword,
  holding,
  addPastMovements,
  move,
  movements,
  accountOfPayType,
  type Past,
} from '../ledger.ts'
import type { Member } from '../members.ts'
import { yuan } from '../money.ts'
import { bankCards, signedCards } from '../shopping/bank-cards.ts'
import { entryOf, ledgerOf, ofYesterday, sumOf, VOUCHERS } from './accounts.ts'

export const PROTECTED = '储值宝'

addPastMovements(({ id }) => {
  const [paidIn, days] = id === 1 ? [800, 14] : [100, 2]
  const yields = Array.from({ length: days }, (_, ago): Past[] => [
    [ago * 3 + 1, 'balance_protect', 0.4 + (ago % 4) / 10, '每日受益', 'yield'],
    [ago * 3 + 1, 'score', 1, `${PROTECTED}积分奖励`, 'protected'],
  ])
  return [[60, 'balance_protect', paidIn, '余额转入', 'recharge'], ...yields.flat()]
})

answer(protectedBalanceApi.info, (_, { member }) => {
  const yields = ledgerOf(member, 'balance_protect').filter(({ kind }) => kind === 'yield')
  const points = movements(member).filter(({ kind }) => kind === 'protected')
  return {
    info: {
      diy_name: PROTECTED,
      money: yuan(holding(member, 'balance_protect')),
      yesterday_income: ofYesterday(yields),
      income: sumOf(yields),
      balance_scale: 0.05,
      yesterday_score_income: ofYesterday(points),
      total_score: sumOf(points),
      balance_protect_score_scale: 0.1,
      trade_content: [
        '<h2>资金由银行存管</h2><p>转入的资金存放于合作银行的专用账户，与商城自有资金分开管理。</p>',
        '<h2>随时可以转出</h2><p>转出到余额立即到账，转出到银行卡 1 至 3 个工作日到账。</p>',
        '<h2>每笔都有记录</h2><p>转入、转账、转出和每日受益均可在明细中查看。</p>',
      ].join(''),
    },
  }
})

answer(protectedBalanceApi.log, ({ page, limit }, { member }) =>
  pageWithoutCount(
    ledgerOf(member, 'balance_protect').map(entry => ({
      ...entryOf(entry),
      type: entry.amount > 0 ? MoneyDirection.received : MoneyDirection.spent,
    })),
    page,
    limit,
  ),
)

/** The fee of withdrawals, in percent. */
const FEE = 0.5
/** The most that can be paid in at once. */
const MOST = 50_000

const termsFor = (member: Member) =>
  termsOf(member, 'balance_protect', {
    rate: FEE,
    least: 0,
    ways: [
      { type: 'alipay', account: { name: member.nickname, mobile: member.mobile } },
      { type: 'wechat' },
      { type: 'bank', bank_card_list: bankCards(member) },
    ],
  })

answer(protectedBalanceApi.withdrawalSettings, (_, { member }) => {
  const { setting, user_info } = termsFor(member)
  return {
    setting,
    user_info: { money: user_info.income, is_transaction_password: user_info.is_transaction_password },
    arrival_instructions: { content: '审核通过后 1 至 3 个工作日到账' },
  }
})

/** Free, and on a tab of its own in the client. */
const INTO_BALANCE = { rate: 0, least: 0, ways: [{ type: 'balance' as const }] }

answer(protectedBalanceApi.withdraw, (payout, visit) => {
  const { member } = visit
  const terms = payout.type === 'balance' ? termsOf(member, 'balance_protect', INTO_BALANCE) : termsFor(member)
  visit.msg = wordsFor(payOut(member, 'balance_protect', payout, terms))
  return null
})

const ways = (member: Member): PayInWay[] => [
  { type: 'balance', name: '余额支付' },
  { type: 'consumption_protect', name: `${VOUCHERS}支付` },
  { type: 'wechat', name: '微信支付' },
  { type: 'alipay', name: '支付宝支付' },
  { type: 'joinpay_fast', name: '银行卡支付', bank_card_list: signedCards(member) },
]

answer(voucherApi.protectedBalanceSettings, (_, { member }) => ({
  pay_info: ways(member),
  config: {
    is_transaction_password: member.paymentPassword ? 1 : 0,
    pay_password_status: 1,
    recharge_limit_desc: `单笔最多转入${MOST}元`,
  },
}))

answer(voucherApi.rechargeProtectedBalance, (ask, { member }) => {
  const amount = amountOf(ask.pay_price)
  if (amount > MOST) refuse(`单笔最多转入${MOST}元`)
  const from = accountOfPayType[ask.pay_type]
  if (!from)
    return payIn(member, ask, () => void move(member, 'balance_protect', amount, `转入${PROTECTED}`, 'recharge'))
  checkPaymentPassword(member, ask.transaction_password)
  move(member, from, -amount, `转入${PROTECTED}`, 'pay')
  move(member, 'balance_protect', amount, from === 'balance' ? '余额转入' : `${VOUCHERS}转入`, 'recharge')
  return {}
})
