import { type DayOfProceeds, payeeCodeApi } from '../../src/server/payee-code.ts'
import type { PayType } from '../../src/server/payment.ts'
import { voucherApi } from '../../src/server/voucher.ts'
import { amountOf, payIn } from '../account/recharge.ts'
import { announcePayment, announcementSwitch } from '../announcements.ts'
import { answer, refuse, sharedList, pageWithoutCount } from '../answer.ts'
import { DAY, dayText, now, openedAt, timeText } from '../clock.ts'
import { checkPaymentPassword, transferAmount, addPastMovements, move, accountOfPayType, type Past } from '../ledger.ts'
import { type Member, memberById } from '../members.ts'
import { sum, yuan } from '../money.ts'
import { qrCode } from '../qr.ts'
import { VOUCHERS } from './accounts.ts'
import { PROTECTED } from './protected-balance.ts'

/** The member's payment code, which any app can scan. */
export const cashierCode = ({ id }: Member) =>
  qrCode(`https://orvane.example/#/protect/cashier/payment/?id=${id}&pid=${id}`)

answer(payeeCodeApi.code, (_, { member }) => ({
  qrcode: cashierCode(member),
  enable_broadcast: announcementSwitch(member).on,
}))

interface Received {
  payer: number
  payee: number
  price: number
  /** Unix time in seconds. */
  at: number
}

const BEFORE: [daysAgo: number, payer: number, payee: number, price: number][] = [
  [0, 3, 1, 18.5],
  [1, 4, 1, 32],
  [1, 2, 1, 9.9],
  [1, 6, 1, 45],
  [4, 2, 1, 26],
  [4, 5, 1, 12.8],
]

const proceeds = sharedList(() =>
  BEFORE.map(([daysAgo, payer, payee, price]): Received => ({
    payer,
    payee,
    price,
    at: openedAt - daysAgo * DAY,
  })),
)

addPastMovements(({ id }) =>
  BEFORE.flatMap(([daysAgo, payer, payee, price]): Past[] => {
    if (id === payer) return [[daysAgo, 'balance', -price, '扫码付款', 'pay', memberById(payee).nickname]]
    return id === payee ? [[daysAgo, 'balance', price, '扫码收款', 'pay', memberById(payer).nickname]] : []
  }),
)

const payeeOf = ({ nickname, avatar }: Member) => ({ nickname, avatar_url: avatar })

const TYPES: PayType[] = ['balance', 'balance_protect', 'consumption_protect', 'wechat', 'alipay', 'bank']

answer(voucherApi.payeeTerms, ({ id }, { member }) => ({
  supportPayTypes: TYPES,
  user: payeeOf(memberById(id)),
  is_pay_password: member.paymentPassword ? 1 : 0,
  pay_password_status: 1,
  balance_proctect_name: PROTECTED,
  consumption_protect_name: VOUCHERS,
}))

answer(payeeCodeApi.toPay, ({ id }) => ({ supportPayTypes: TYPES.slice(0, 1), user: payeeOf(memberById(id)) }))

/** Payments from the balance up to this amount need no password. */
const MOST_WITHOUT_PASSWORD = 200

answer(payeeCodeApi.pay, ({ id, pay_price, pay_type, transaction_password }, { member }) => {
  const payee = memberById(id)
  if (payee === member) refuse('不能付款给自己')
  const amount = amountOf(pay_price)
  const account = accountOfPayType[pay_type]
  const receive = () => {
    if (account) transferAmount(account, amount, [member, '扫码付款'], [payee, '扫码收款'], 'pay', '', 'balance')
    else move(payee, 'balance', amount, '扫码收款', 'pay', '', member.nickname)
    proceeds().unshift({ payer: member.id, payee: payee.id, price: amount, at: now() })
    if (announcementSwitch(payee).on) announcePayment(payee)
  }
  if (!account) return payIn(member, { pay_price, pay_type }, receive)
  if (account !== 'balance' || transaction_password) checkPaymentPassword(member, transaction_password)
  else if (amount > MOST_WITHOUT_PASSWORD) refuse(`超过${MOST_WITHOUT_PASSWORD}元请扫对方的收款码付款`)
  receive()
  return {}
})

answer(payeeCodeApi.proceeds, ({ page }, { member }) => {
  const ownProceeds = proceeds().filter(({ payee }) => payee === member.id)
  const days = [...new Set(ownProceeds.map(({ at }) => dayText(at)))]
  const groups = days.map((date): DayOfProceeds => {
    const ofDay = ownProceeds.filter(({ at }) => timeText(at).startsWith(date))
    return {
      date,
      total: ofDay.length,
      pirce: yuan(sum(ofDay, ({ price }) => price)),
      list: ofDay.map(({ payer, price, at }) => ({
        payUser: { nickname: memberById(payer).nickname },
        time: timeText(at).slice(date.length + 1),
        pay_price: yuan(price),
      })),
    }
  })
  return pageWithoutCount(groups, page)
})
