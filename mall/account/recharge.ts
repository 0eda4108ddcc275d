import { orderApi } from '../../src/server/order.ts'
import type { PaymentPayload, PaymentRequest } from '../../src/server/payment.ts'
import { userApi } from '../../src/server/user.ts'
import { GiftCondition, type RechargeConfig } from '../../src/server/wallet.ts'
import { answer, perMember, refuse, type Visit } from '../answer.ts'
import { giveCoupon } from '../coupons.ts'
import { move } from '../ledger.ts'
import type { Member } from '../members.ts'
import { yuan } from '../money.ts'
import { startPayment } from '../payment-app.ts'
import { picture } from '../pictures.ts'
import { checkCardPayment, signedCards } from '../shopping/bank-cards.ts'

const settings: RechargeConfig['list'] = {
  def_recharge_num: [50, 100, 200, 500, 1000],
  is_user_recharge_num: 1,
  min_recharge_num: 10,
  has_give: 1,
  active: {
    give_cond: GiftCondition.single,
    give_desc: '充值成功后，奖励会立即发放到您的账户。\n每次充值按所达到的最高一档赠送，不累计。',
    give_info: [
      { num: 100, data: [{ type: 'score', name: '积分', data: 20 }] },
      {
        num: 500,
        data: [
          { type: 'score', name: '积分', data: 120 },
          { type: 'coupon', name: '优惠券', data: [{ id: 2, min_price: '199.00', discount_method: '减30元', num: 1 }] },
        ],
      },
      {
        num: 1000,
        data: [
          { type: 'balance', name: '元余额', data: 20 },
          { type: 'coupon', name: '优惠券', data: [{ id: 3, min_price: '399.00', discount_method: '减50元', num: 2 }] },
        ],
      },
    ],
  },
}

const ways = (member: Member): RechargeConfig['payment'] => [
  { pay_type: 'wechat', name: '微信支付', icon: picture('wechat.webp') },
  { pay_type: 'alipay', name: '支付宝支付', icon: picture('alipay.webp') },
  {
    pay_type: 'joinpay_fast',
    name: '银行卡支付',
    icon: picture('joinpay_fast.webp'),
    fast_card: signedCards(member),
  },
]

answer(userApi.rechargeSettings, (_, { member }) => ({ payment: ways(member), balance_name: '余额', list: settings }))

/** A payment into an account at the mall, such as a recharge. */
interface PaidIn {
  id: number
  amount: number
  isPaid: boolean
  /** Adds the amount to the account. */
  arrive: () => void
}

const paidIn = perMember((): PaidIn[] => [])
/** The last id. Orders are paid through the same entry: these ids must differ from theirs. */
let lastId = 8_000_000

function settle(payment: PaidIn) {
  if (payment.isPaid) refuse('该笔充值已支付')
  payment.isPaid = true
  payment.arrive()
}

/** Starts a payment into an account. `payRecharge` completes payments by card. */
export function payIn(
  member: Member,
  { pay_price, pay_type }: { pay_price: number | string; pay_type: string },
  arrive: () => void,
): PaymentPayload {
  const amount = amountOf(pay_price)
  const payment = { id: ++lastId, amount, isPaid: false, arrive }
  paidIn(member).push(payment)
  const ids = { union_id: payment.id, payment_order_union_id: payment.id }
  return ['joinpay_fast', 'bank'].includes(pay_type) ? ids : { ...startPayment(amount, () => settle(payment)), ...ids }
}

const GREATEST_AMOUNT = 1_000_000

/** Parses a typed amount, and refuses anything else. */
export function amountOf(text: number | string) {
  if (!/^\d+(\.\d{1,2})?$/.test(String(text)) || !Number(text) || Number(text) > GREATEST_AMOUNT) refuse('金额有误')
  return Number(text)
}

function fillBalance(member: Member, amount: number) {
  move(member, 'balance', amount, '余额充值', 'recharge')
  const gifts = settings.active!.give_info.findLast(({ num }) => amount >= Number(num))?.data ?? []
  for (const { type, data } of gifts)
    if (!Array.isArray(data)) move(member, type, Number(data), '充值赠送', 'reward')
    else for (const { id, num } of data) for (let left = Number(num); left; left--) giveCoupon(member, id)
}

/** Starts a recharge, or completes one by card. Returns undefined for payments of orders. */
export function payRecharge(
  ask: PaymentRequest | { union_id: 0; pay_type: string; pay_price: number },
  { member }: Visit,
): PaymentPayload | undefined {
  if ('pay_price' in ask) return payIn(member, ask, () => fillBalance(member, Number(ask.pay_price)))
  const payment = paidIn(member).find(({ id }) => id === ask.union_id)
  if (!payment) return undefined
  checkCardPayment(member, payment.id, ask.sms_code)
  settle(payment)
  return { amount: yuan(payment.amount), order_no: `CZ${payment.id}` }
}

answer(orderApi.isPaid, ({ payment_order_union_id }, { member }) => ({
  is_pay: paidIn(member).some(({ id, isPaid }) => isPaid && id === payment_order_union_id) ? 1 : 0,
}))
