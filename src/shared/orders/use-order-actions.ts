import { orderApi, type OrderItem, OrderStatus, SUPPLY_CHAIN } from '@/server/order'
import { askMall } from '@/session/request'
import { confirmUnpaid } from '@/shared/payment/late-payments'
import { useRowAction } from '@/shared/requests/use-row-action'
import { timeOf } from '@/shared/texts/time'
import type { PagePath } from '@/shell/page-path'
import { usePage } from '@/shell/use-page'
import type { OrderAction } from './order-view'
import { isReturned, type ReadOrder, refundTexts } from './read-order'

const { unpaid, unsent, sent, received, cancelling, cancelled, inRefund, refunded } = OrderStatus

type Button = 'remove' | 'cancel' | 'pay' | 'remindToShip' | 'track' | 'confirm' | 'review'

/** The usual buttons in order, with the states in which they are shown. */
const buttons: Record<Button, Omit<OrderAction, 'run'> & { states: OrderStatus[] }> = {
  remove: { name: '删除订单', states: [cancelled] },
  cancel: { name: '取消订单', states: [unpaid], look: 'quiet' },
  pay: { name: '去支付', states: [unpaid] },
  remindToShip: { name: '提醒发货', states: [unsent] },
  track: { name: '查看物流', states: [sent, received, cancelling, inRefund, refunded], look: 'quiet' },
  confirm: { name: '确认收货', states: [sent] },
  review: { name: '去评价', states: [received] },
}

/**
 * The buttons of an order. In `own`, false removes a button. A function replaces what its tap does, and receives the usual
 * action.
 */
export type UsualActions = (
  order: ReadOrder,
  own?: Partial<Record<Button, boolean | ((usual: () => unknown) => unknown)>>,
) => OrderAction[]

const changes = {
  cancel: orderApi.cancel,
  remove: orderApi.remove,
  confirm: orderApi.confirm,
  remindToShip: orderApi.remindSend,
}

/**
 * `reload` runs after a change. `afterDeletion`: for the page of a single order, the list that replaces it once the order
 * is deleted.
 */
export function useOrderActions(
  reload: () => unknown,
  { afterDeletion }: { afterDeletion?: PagePath } = {},
): UsualActions {
  const { after, onShow, push, replace } = usePage()

  let isDeleted = false
  const leave = () => void replace(afterDeletion!)
  // A deleted order's page stays for a second. It closes sooner if the member opens another page and returns.
  onShow(() => isDeleted && leave())

  const send = useRowAction(
    async ({ id }: ReadOrder, change: keyof typeof changes) => {
      await askMall(changes[change], { order_id: id }, { loading: true, showsMessage: true })
      isDeleted = change === 'remove' && afterDeletion !== undefined
      if (isDeleted) await after(1000, leave)
    },
    // A deleted order can't be loaded.
    () => isDeleted || reload(),
  )

  return (order, own = {}) => {
    const { id, order_no, status, created_at } = order
    const createdAt = Math.floor(timeOf(created_at) / 1000) || undefined
    async function cancel() {
      const text = '上次支付的结果可能还在确认中，请稍后刷新查看。仍要取消订单吗？'
      if (await confirmUnpaid(order_no, createdAt, { text, confirm: '取消订单', cancel: '再等等' }))
        await send(order, 'cancel')
    }
    const taps: Record<Button, () => unknown> = {
      remove: () => send(order, 'remove'),
      cancel,
      pay: () => push('pages/order/pay', { orderId: id, createdAt }),
      remindToShip: () => send(order, 'remindToShip'),
      track: () => push('pages/order/logistics/index', { orderId: id }),
      confirm: () => send(order, 'confirm'),
      review: () => push('pages/order/comment/edit', { id }),
    }
    return (Object.keys(buttons) as Button[]).flatMap(button => {
      const { name, states, look } = buttons[button]
      const tap = own[button] ?? true
      if (!tap || !states.includes(status)) return []
      // Everything is refunded or in refund: the seller must not be paid.
      if (button === 'confirm' && isReturned(order)) return []
      return [{ name, look, run: tap === true ? taps[button] : () => tap(taps[button]) }]
    })
  }
}

/** The refund form for an order from this source. */
export const refundForm = (source: string | undefined): PagePath =>
  source === SUPPLY_CHAIN ? 'pages/order/refund/huijuRefund' : 'pages/order/refund/type'

/** The button for the refund of a line, or for its progress. There is no refund in the states `except`. */
export function useReturns({ except }: { except: OrderStatus[] }) {
  const { push } = usePage()
  return ({ status, order_source }: ReadOrder, line: OrderItem): OrderAction | undefined => {
    // Without this button, buyers hardly find the form for the return parcel, and get no money back.
    if (refundTexts[line.refund_status])
      return { name: '查看进度', run: () => push('pages/order/refund/detail', { id: line.id }) }
    if (except.includes(status) || line.refund_status) return undefined
    // `is_refund` only changes the caption: the refund may still be asked for.
    return {
      name: status > unsent ? '退换' : line.goods_info.is_refund ? '退款中' : '退款',
      run: () => push(refundForm(order_source), { id: line.id, num: line.num }),
    }
  }
}
