import { eCouponApi } from '../../src/server/e-coupon.ts'
import { orderApi, OrderStatus } from '../../src/server/order.ts'
import { joinpayConfig, type PayData, paymentApi, type PaymentRequest } from '../../src/server/payment.ts'
import { storeApi, StorePaidStep } from '../../src/server/store.ts'
import { payRecharge } from '../account/recharge.ts'
import { answer, refuse, type Visit } from '../answer.ts'
import { payRestockOrder } from '../cloud-inventory/restocking.ts'
import { findGoods, type StockedGoods } from '../goods.ts'
import {
  type Account,
  checkPaymentPassword,
  transferAmount,
  holding,
  move,
  nameOf,
  accountOfPayType,
} from '../ledger.ts'
import { type Member, idleMembers } from '../members.ts'
import { total, yuan } from '../money.ts'
import { CASH, paidSellerOf } from '../order-book.ts'
import { findUnpaid, type KeptOrder, placeOrder, setStatus } from '../orders.ts'
import { startPayment } from '../payment-app.ts'
import type { OrderTerms } from '../pricing.ts'
import { bankCards, checkCardPayment } from './bank-cards.ts'

const priceOf = (unpaid: KeptOrder[]) => total(unpaid, ({ total_pay_price }) => total_pay_price)

/** The accounts that a member can pay from: the balance, and others that aren't empty. */
export const accountsOf = (member: Member) =>
  (['balance', 'balance_protect', 'consumption_protect'] as const).filter(
    type => type === 'balance' || holding(member, accountOfPayType[type]!),
  )

/** The payment data for an order, or for all orders of a purchase. */
export function payData(member: Member, id: number | string): PayData {
  const unpaid = findUnpaid(member, id)
  const amount = priceOf(unpaid)
  return {
    union_id: Number(id),
    orderNo: unpaid[0]!.order_no,
    amount,
    order_amount: amount,
    rand_amount: '0.00',
    supportPayTypes: [...accountsOf(member), 'wechat', 'alipay', 'joinpay_fast'],
    balance: yuan(holding(member, 'balance')),
    is_pay_password: Number(Boolean(member.paymentPassword)),
    pay_password_status: Number(amount) ? 1 : 0,
    user_bank_card_list: bankCards(member),
    balance_protect_name: '储值宝支付',
    consumption_protect_name: '消费保支付',
  }
}

answer(orderApi.toPay, ({ id, queue_id }, { member }) => payData(member, id || queue_id))
answer(eCouponApi.toPay, ({ id }, { member }) => payData(member, id))

/** Pays the sellers and marks the orders as paid. Without `from` the money comes from outside the mall. */
export function settle(paid: KeptOrder[], from?: Member, account: Account = 'balance') {
  for (const order of paid) {
    const amount = account === CASH ? 0 : Number(order.total_pay_price)
    order.deliver?.()
    const seller = paidSellerOf(order)
    if (amount && from && seller)
      transferAmount(account, amount, [from, '购物支付'], [seller, '订单收入'], 'order', order.order_no, 'balance')
    else if (amount && from) move(from, account, -amount, '购物支付', 'order', order.order_no, nameOf(order.seller()))
    else if (amount && seller) move(seller, 'balance', amount, '订单收入', 'order', order.order_no)
    if (from || account === CASH) order.paidFrom = account
    setStatus(order, OrderStatus.unsent)
    if (order.atCounter) setStatus(order, OrderStatus.received)
    if (order.deliver) setStatus(order, OrderStatus.done)
  }
}

/** Lets another demo member buy one piece, so that a group buy is completed. `buyers` have bought already. */
export function buyAsOther(
  goodsId: number,
  buyers: number[],
  { price, ...terms }: Omit<OrderTerms, 'price'> & { price: (sku: StockedGoods['skus'][number]) => string },
): KeptOrder | undefined {
  const buyer = idleMembers().findLast(({ id }) => !buyers.includes(id))
  const { skus, isOffShelf } = findGoods(goodsId)
  const sku = skus.find(({ stock }) => stock > 0)
  if (!buyer || !sku || isOffShelf) return undefined
  const goods_list = [{ id: goodsId, goods_attr_id: sku.id, num: 1, cart_id: 0 }]
  const list = [{ mch_id: 0, goods_list, use_coupon_list: [] }]
  const [order] = placeOrder(
    buyer,
    { list, user_address_id: 0, use_score: 0, deduct_currencies: [] },
    { ...terms, price: price(sku) },
  )
  settle([order!])
  return order
}

/** Pays a member's unpaid orders. */
export function pay({ union_id, pay_type, transaction_password, sms_code }: PaymentRequest, { member }: Visit) {
  const unpaid = findUnpaid(member, union_id)
  const amount = priceOf(unpaid)
  const account = accountOfPayType[pay_type]
  if (account) {
    if (Number(amount)) checkPaymentPassword(member, transaction_password)
    if (holding(member, account) < Number(amount)) refuse('余额不足')
    settle(unpaid, member, account)
  } else {
    // Cash at a counter needs no payment app.
    const isCash = pay_type === 'cash' && unpaid[0]!.atCounter
    if (pay_type === 'joinpay_fast') checkCardPayment(member, union_id, sms_code)
    else if (!isCash) {
      if (!payData(member, union_id).supportPayTypes.includes(pay_type)) refuse('请选择支付方式')
      return startPayment(amount, () => {
        // The order may have been closed meanwhile, or its group completed.
        settle(findUnpaid(member, union_id))
      })
    }
    settle(unpaid, undefined, isCash ? CASH : undefined)
  }
  return { amount, order_no: unpaid[0]!.order_no }
}
answer(paymentApi.pay, (ask, visit) => payRecharge(ask, visit) ?? payRestockOrder(ask, visit) ?? pay(ask, visit))
answer(storeApi.pay, pay)
answer(eCouponApi.pay, pay)
answer(storeApi.paidPage, () => ({ renew: StorePaidStep.orders }))
answer(joinpayConfig, () => ({ joinpay_miniprogram_original_id: '', joinpay_wechat_app_payment_open: 0 }))
