import { chainApi, CANCELLED_BY_SELLER, ChainGoodsType } from '@/server/chain'
import { OrderStatus, RefundStatus } from '@/server/order'
import { askMall, Unanswered } from '@/session/request'
import type { OrderAction } from '@/shared/orders/order-view'
import { useOrderActions } from '@/shared/orders/use-order-actions'
import { must } from '@/shared/requests/use-action'
import { useDeal } from '@/shared/requests/use-deal'
import { useRowAction } from '@/shared/requests/use-row-action'
import { confirm } from '@/shell/feedback'
import { call } from '@/shell/phone-call'
import { usePage } from '@/shell/use-page'
import { awaitsPickup, type ChainOrder, orderQuery, isUnderWay } from './chain-order'

/** The button that shows where a parcel is. */
function useTracking() {
  const { push } = usePage()
  return ({ order: { id, status }, isPickup }: ChainOrder): OrderAction[] =>
    !isPickup && (status === OrderStatus.sent || status === OrderStatus.done)
      ? [{ name: '查看物流', look: 'quiet', run: () => push('pages/order/logistics/index', { orderId: id }) }]
      : []
}

/** The buyer's buttons of a chain order. Only lists have 提醒发货, and 查看物流 while a refund is open. */
export function useBuyerActions(reload: () => unknown, showCode: (order: ChainOrder) => unknown, isList = false) {
  const { push, replace } = usePage()
  const commonActions = useOrderActions(reload)
  const track = useTracking()
  const settle = useDeal({ name: '订单', page: 'plugins3/Solitaire/order/order' })
  const receive = useRowAction(async ({ order: { id } }: ChainOrder) => {
    if (await confirm({ title: '确定收货', text: '您确认已收到商品？', confirm: '确认' }))
      await settle(chainApi.confirm, { order_id: id })
  }, reload)

  return (chainOrder: ChainOrder): OrderAction[] => {
    const { order, isPickup, goodsType, hasOpenRefund, token } = chainOrder
    if (hasOpenRefund) return isList ? track(chainOrder) : []
    const actions = [
      ...track(chainOrder),
      ...commonActions(order, {
        pay: false,
        cancel: false,
        remove: false,
        remindToShip: isList,
        track: false,
        confirm: !isPickup && (() => receive(chainOrder)),
        review: goodsType === ChainGoodsType.mall,
      }),
    ]
    // Self-sold products have no after-sale: if they never arrive, only the mall's service can help.
    if (goodsType === ChainGoodsType.organiser && isUnderWay(order.status))
      actions.unshift({ name: '联系客服', look: 'quiet', run: () => push('pages/customerService/customerService') })
    // After the payment the order's page opens again.
    const pay = () =>
      (isList ? push : replace)('plugins3/Solitaire/payment/payment', { ...orderQuery(chainOrder), token })
    if (order.status === OrderStatus.unpaid) return [...actions, { name: '去付款', look: 'main', run: pay }]
    return awaitsPickup(chainOrder)
      ? [...actions, { name: '提货码', look: 'main', run: () => showCode(chainOrder) }]
      : actions
  }
}

/** The seller's buttons of a chain order. */
export function useSellerActions(reload: () => unknown) {
  const { push } = usePage()
  const track = useTracking()
  const settle = useDeal({ name: '自卖订单', page: 'plugins3/Solitaire/seller_order/seller_order' })
  const cancel = useRowAction(async ({ order: { lines, status, total_pay_price } }: ChainOrder) => {
    // `total_pay_price` includes earlier refunds. The mall expects it in the request all the same.
    const isPartlyRefunded = lines.some(({ refund_status }) => refund_status === RefundStatus.refunded)
    const text = `取消后${isPartlyRefunded ? '未退的款项' : `¥${total_pay_price}`}将全部退回给买家，确定取消吗？`
    // Without the question, a slip would end the sale and return the money.
    if (!(await confirm({ title: '取消订单', text, cancel: '再想想' }))) return
    const is_receipt = status === OrderStatus.sent ? 1 : 0
    await settle(
      chainApi.cancel,
      {
        reason: CANCELLED_BY_SELLER,
        remark: CANCELLED_BY_SELLER,
        refund_price: total_pay_price,
        order_detail_id: lines[0]!.id,
        is_receipt,
        // The same for every cancellation.
        type: 1,
        refund_type: 0,
        pic_list: [],
      },
      { showsMessage: true },
    )
  }, reload)

  return (chainOrder: ChainOrder): OrderAction[] => {
    const { order, isPickup, hasOpenRefund, buyer, mch_id } = chainOrder
    const isOpen = !hasOpenRefund && (order.status === OrderStatus.unsent || awaitsPickup(chainOrder))
    const actions: (OrderAction | false | undefined)[] = [
      Boolean(buyer?.mobile) && { name: '联系买家', look: 'quiet', run: () => call(buyer!.mobile) },
      isOpen && { name: '取消订单', look: 'quiet', run: () => cancel(chainOrder) },
      ...track(chainOrder),
      isOpen && {
        name: order.status === OrderStatus.unsent ? '添加物流' : '确定提货',
        look: 'main',
        run: () => push('plugins3/Solitaire/delivery/index', { relayBoo: Number(isPickup), orderId: order.id, mch_id }),
      },
    ]
    return actions.filter(action => action !== false && action !== undefined)
  }
}

/** In milliseconds: after this time the digits are shown without the QR code. */
const LONGEST_WAIT = 5000

/**
 * The pickup code as a QR code and in digits. Pickup points may have no network: then the digits, which the seller can
 * type, have to do.
 */
export async function codeOf({ order: { id } }: ChainOrder, digits = '') {
  const options = digits ? { until: AbortSignal.timeout(LONGEST_WAIT), quiet: true } : {}
  const picture = await askMall(chainApi.pickupCode, { id }, { loading: true, ...options }).catch((error: unknown) => {
    if (digits && error instanceof Unanswered) return ''
    throw error
  })
  must(picture || digits, '暂无提货码')
  return { picture, digits }
}
