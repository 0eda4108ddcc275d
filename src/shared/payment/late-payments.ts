// Payments in an app or by a bank. The mall may hear of them minutes later: until then their orders look unpaid.
import { usePolling } from '@/shared/requests/use-polling'
import type { Value } from '@/shell/address'
import { now } from '@/shell/clock'
import { confirm, type DialogWords } from '@/shell/feedback'
import { stored } from '@/shell/storage'

interface LatePayment {
  orderNo: string
  /** When a new order was placed, in seconds. */
  placedAt?: string
  time: number
}

const TEN_MINUTES = 600_000
const payments = stored<LatePayment[]>('outside_payments')
const latePayments = () => (payments.get() ?? []).filter(({ time }) => now() - time <= TEN_MINUTES)

/** Call it when an order is paid outside the mall, or may have been. Returns what to run if that payment is given up. */
export function notePayment(orderNo: string | undefined, placedAt?: string) {
  const time = now()
  if (orderNo) payments.set([...latePayments(), { orderNo, placedAt, time }])
  return () => payments.set(latePayments().filter(late => late.time !== time))
}

/** `createdAt`: when the order was placed, in seconds. */
export const mayBePaid = (orderNo: string | undefined, createdAt: Value) =>
  latePayments().some(
    // The mall makes an order for each seller of a purchase, and all are paid together.
    late => late.orderNo === orderNo || Math.abs(Number(createdAt) - Number(late.placedAt)) < 30,
  )

/** Asks before an order that may have been paid is paid again or cancelled. */
export const confirmUnpaid = async (orderNo: string | undefined, createdAt: Value, words: DialogWords) =>
  !mayBePaid(orderNo, createdAt) || confirm({ title: '这笔订单可能已付款', ...words })

/** Reloads orders after a payment, which leads to them before the mall has heard of it. */
export const useLatePayments = (orders: Parameters<typeof usePolling>[0]) =>
  usePolling(orders, 5000, () => latePayments().some(({ time }) => now() - time < 30_000))
