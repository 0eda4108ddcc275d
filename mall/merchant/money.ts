import { desk } from '../../src/server/merchant.ts'
import { payOut, withdrawals } from '../account/withdrawals.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { holding, movements } from '../ledger.ts'
import { memberById } from '../members.ts'
import type { Merchant } from '../merchants.ts'
import { sum, yuan } from '../money.ts'
import { isPaid, isReceived, moneyBack } from '../order-book.ts'
import { sold } from '../orders.ts'

/** What a withdrawal costs, in percent. */
const FEE = 1

/** Money of orders that have been paid is the merchant's once the buyer has the goods. */
function assetsOf(merchant: Merchant) {
  const all = sum(
    movements(merchant).filter(({ account, kind }) => account === 'balance' && ['order', 'refund'].includes(kind)),
    ({ amount }) => amount,
  )
  const waiting = sum(
    sold(merchant).filter(order => isPaid(order) && !isReceived(order)),
    moneyBack,
  )
  return { waiting, settled: all - waiting, available: Math.max(0, holding(merchant, 'balance') - waiting) }
}

answer(desk.propertyIndex, (_, { merchant }) => {
  const { waiting, settled, available } = assetsOf(merchant)
  return {
    account_money: yuan(available),
    not_close_money: yuan(waiting),
    close_money: yuan(settled),
    desc: `货款在买家确认收货后结算。提现时收取 ${FEE}% 的手续费。`,
  }
})

answer(desk.accountLog, ({ page, limit }, { merchant }) =>
  pageOf(
    movements(merchant)
      .filter(({ account }) => account === 'balance')
      .map(({ id, title, note, amount, at }) => ({
        id,
        desc: note ? `${title} ${note}` : title,
        money: yuan(Math.abs(amount)),
        type: amount > 0 ? 1 : 2,
        created_at: at,
      })),
    page,
    limit,
  ),
)

answer(desk.cashLog, ({ page, limit }, { merchant }) =>
  pageOf(
    withdrawals(merchant).map(({ at, ...one }) => ({ ...one, created_at: at })),
    page,
    limit,
  ),
)

const ways = { alipay: '提现到支付宝', wechat: '提现到微信', bank: '提现到银行卡' }

answer(desk.cashSetting, (_, { merchant }) => ({
  setting: {
    cash_type: Object.keys(ways),
    cash_type_name: Object.entries(ways).map(([type, name]) => ({ type, name })),
    pay_password_status: 1,
    min_money: 10,
    cash_service_fee: FEE,
  },
  user_info: {
    income: yuan(assetsOf(merchant).available),
    is_transaction_password: Number(Boolean(memberById(merchant.clerks[0]!).paymentPassword)),
  },
}))

answer(desk.cashSubmit, (payout, { merchant }) => {
  if (Number(payout.price) < 10) refuse('最少提现10元')
  if (Number(payout.price) > assetsOf(merchant).available) refuse('您的可提现金额不足以提现')
  payOut(merchant, 'balance', payout, FEE)
  return null
})
