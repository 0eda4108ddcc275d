import { deskApi } from '../../src/server/merchant.ts'
import { MoneyDirection } from '../../src/server/wallet.ts'
import { payOut, termsOf, withdrawals } from '../account/withdrawals.ts'
import { answer, pageOf } from '../answer.ts'
import { holding, movements } from '../ledger.ts'
import type { Merchant } from '../merchants.ts'
import { sum, yuan } from '../money.ts'
import { isPaid, isReceived, refundAmount } from '../order-book.ts'
import { soldBy } from '../orders.ts'

/** The fee for withdrawals in percent. */
const FEE = 1

/** Merchants can withdraw the money of an order once the buyer has received the goods; until then it is `waiting`. */
function assetsOf(merchant: Merchant) {
  const earned = sum(
    movements(merchant).filter(({ account, kind }) => account === 'balance' && ['order', 'refund'].includes(kind)),
    ({ amount }) => amount,
  )
  const waiting = sum(
    soldBy(merchant).filter(order => isPaid(order) && !isReceived(order)),
    refundAmount,
  )
  return { waiting, settled: earned - waiting, available: Math.max(0, holding(merchant, 'balance') - waiting) }
}

answer(deskApi.assets, (_, { merchant }) => {
  const { waiting, settled, available } = assetsOf(merchant)
  return {
    account_money: yuan(available),
    not_close_money: yuan(waiting),
    close_money: yuan(settled),
    desc: `货款在买家确认收货后结算。提现时收取 ${FEE}% 的手续费。`,
  }
})

answer(deskApi.accountLog, ({ page, limit }, { merchant }) =>
  pageOf(
    movements(merchant)
      .filter(({ account }) => account === 'balance')
      .map(({ id, title, note, amount, at }) => ({
        id,
        desc: note ? `${title} ${note}` : title,
        money: yuan(Math.abs(amount)),
        type: amount > 0 ? MoneyDirection.received : MoneyDirection.spent,
        created_at: at,
      })),
    page,
    limit,
  ),
)

answer(deskApi.withdrawals, ({ page, limit }, { merchant }) =>
  pageOf(
    withdrawals(merchant).map(({ at, ...withdrawal }) => ({ ...withdrawal, created_at: at })),
    page,
    limit,
  ),
)

const termsFor = (merchant: Merchant) =>
  termsOf(merchant, 'balance', {
    rate: FEE,
    free: assetsOf(merchant).available,
    ways: [
      { type: 'alipay', name: '提现到支付宝' },
      { type: 'wechat', name: '提现到微信' },
      { type: 'bank', name: '提现到银行卡' },
    ],
  })

answer(deskApi.withdrawalSettings, (_, { merchant }) => termsFor(merchant))

answer(deskApi.withdraw, (payout, { merchant }) => {
  payOut(merchant, 'balance', payout, termsFor(merchant))
  return null
})
