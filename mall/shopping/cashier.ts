import { e_coupon } from '../../src/server/e-coupon.ts'
import { order } from '../../src/server/order.ts'
import { joinpay_pay_config, type PayData, payment, type PaymentRequest } from '../../src/server/payment.ts'
import { shop } from '../../src/server/shop.ts'
import { answer, refuse, type Visit } from '../answer.ts'
import { bankCards, checkCardPayment } from './bank-cards.ts'
import { checkPaymentPassword, holding, move } from '../ledger.ts'
import type { Member } from '../members.ts'
import { findOrder, type KeptOrder, setStatus } from '../orders.ts'
import { startPayment } from '../payment-app.ts'
import { payRecharge } from '../account/recharge.ts'

export const payData = (member: Member, { id, order_no, total_pay_price }: KeptOrder): PayData => ({
  union_id: id,
  orderNo: order_no,
  amount: total_pay_price,
  order_amount: total_pay_price,
  rand_amount: '0.00',
  supportPayTypes: ['balance', 'wechat', 'alipay', 'joinpay_fast', 'cash'],
  balance: holding(member, 'balance').toFixed(2),
  is_pay_password: Boolean(member.paymentPassword),
  pay_password_status: '1',
  user_bank_card_list: bankCards(member),
  balance_protect_name: '',
  consumption_protect_name: '',
})

/** A queue carries the number of its order. */
answer(order.toPay, ({ id, queue_id }, { member }) => payData(member, findOrder(member, id || queue_id)))
answer(e_coupon.toPay, ({ id }, { member }) => payData(member, findOrder(member, id)))

function settle(paid: KeptOrder) {
  setStatus(paid, 1)
  if (paid.atCounter) setStatus(paid, 2)
}

const checkUnpaid = (paid: KeptOrder) => paid.status === 0 || refuse('订单已支付或已取消')

/** An order is paid once, and with the member's own money. */
export function pay({ union_id, pay_type, transaction_password, sms_code }: PaymentRequest, { member }: Visit) {
  const paid = findOrder(member, union_id)
  checkUnpaid(paid)
  if (pay_type === 'balance') {
    checkPaymentPassword(member, transaction_password)
    move(member, 'balance', -Number(paid.total_pay_price), '购物支付', 'order', paid.order_no)
  } else if (pay_type === 'joinpay_fast') checkCardPayment(member, paid.id, sms_code)
  // Nobody has to wait for a payment app where the money lies on the counter.
  else if (pay_type !== 'cash' || !paid.atCounter) {
    if (!payData(member, paid).supportPayTypes.includes(pay_type)) refuse('请选择支付方式')
    return startPayment(paid.total_pay_price, () => {
      checkUnpaid(paid)
      settle(paid)
    })
  }
  settle(paid)
  return { amount: paid.total_pay_price, order_no: paid.order_no }
}
answer(payment.doPay, (ask, visit) => payRecharge(ask, visit) ?? pay(ask, visit))
answer(shop.doPay, pay)
answer(e_coupon.doPay, pay)
answer(shop.order_success, () => ({ renew: 0 }))
answer(joinpay_pay_config, () => ({ joinpay_miniprogram_original_id: '', joinpay_wechat_app_payment_open: 0 }))
