/*
 * Links the start of a payment to its confirmation. startPayment stores the callback under a
 * random id and writes that id into both order strings, from which the confirm handler reads it
 * back.
 */
import { randomUUID } from 'node:crypto'
import { paymentAppApi } from '../src/server/payment-app.ts'
import type { PaymentPayload } from '../src/server/payment.ts'
import { answer, refuse } from './answer.ts'
import { now } from './clock.ts'
import { yuan } from './money.ts'

const waiting = new Map<string, () => void>()

/** The data that a payment app needs. `paid` runs once, after the member has confirmed in the app. */
export function startPayment(amount: number | string, paid: () => void): PaymentPayload {
  const id = randomUUID()
  waiting.set(id, paid)
  const price = yuan(amount)
  return {
    appId: 'demo',
    timestamp: now(),
    nonceStr: randomUUID().slice(0, 8),
    package: `prepay_id=${id}`,
    signType: 'MD5',
    paySign: randomUUID(),
    alipay_content: `app_id=demo&out_trade_no=${id}&total_amount=${price}`,
    amount: price,
  }
}

answer(paymentAppApi.confirm, ({ order }) => {
  const id = /(?:prepay_id|out_trade_no)=([\w-]+)/.exec(String(order))?.[1] ?? ''
  const paid = waiting.get(id) ?? refuse('订单不存在或已支付')
  // Removed before the callback runs, so a repeated confirmation of this order is refused above.
  waiting.delete(id)
  paid()
  return null
})
