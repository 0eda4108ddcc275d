import { type ChainOrderRecord, type ChainOrderExtra, ChainGoodsType, DeliveryType } from '@/server/chain'
import { otherWay } from '@/server/endpoint'
import { type Order, orderApi, OrderStatus, RefundStatus } from '@/server/order'
import { mallSetting } from '@/session/mall-config'
import { askMall } from '@/session/request'
import { orderIdIn, type ReadOrder, readOrder } from '@/shared/orders/read-order'
import { unlessEmpty } from '@/shared/requests/unless-empty'
import { must } from '@/shared/requests/use-action'
import { secondsUntil } from '@/shared/texts/time'
import type { Query } from '@/shell/address'

/** `orderDetailType` in the address of an order's page: the side that opens it. */
export const OrderSide = { buyer: 1, seller: 2 } as const

/** A chain order, the same for lists and the order's page. */
export interface ChainOrder {
  order: ReadOrder
  /** Picked up by the buyer, not delivered. */
  isPickup: boolean
  /** `ChainGoodsType` */
  goodsType: number
  /** Needed for paying. */
  token?: string
  mch_id: number
  /** A refund request isn't finished yet: it blocks all other actions. */
  hasOpenRefund: boolean
  buyer?: { nickname: string; avatar_url: string; mobile?: string }
}

export function listedOrder(order: ChainOrderRecord): ChainOrder {
  // Orders of the mall's products have no `relayOrder`, or an empty list.
  const extra = unlessEmpty(order.relayOrder)
  // `readOrder` needs the sum of the products, which some malls send in lists as `total_goods_price` only.
  const { total_goods_original_price = order.total_goods_price } = order
  return {
    order: readOrder({ ...order, total_goods_original_price }),
    isPickup: (extra?.delivery_type ?? order.send_type) === DeliveryType.pickup,
    goodsType: extra?.relay_type ?? ChainGoodsType.mall,
    token: order.token,
    mch_id: order.mch_id ?? 0,
    hasOpenRefund: order.sale_status === 1,
    buyer: order.user,
  }
}

export type FullChainOrder = Order &
  Pick<ChainOrderRecord, 'created_at_time'> & { sale_status?: number; plugin_data?: ChainOrderExtra[] }

/** Seconds left for paying; undefined if the order isn't unpaid or the mall sends no limit. */
export function timeToPay({ status, created_at_time }: Pick<ChainOrderRecord, 'status' | 'created_at_time'>) {
  const minutes = mallSetting.value?.over_time
  return status === OrderStatus.unpaid && created_at_time && minutes
    ? secondsUntil(Number(created_at_time) + 60 * minutes)
    : undefined
}

/** Paid, but not received yet. */
export const isUnderWay = (status: number) => status === OrderStatus.unsent || status === OrderStatus.sent

/** Paid and not picked up yet. Some malls call such an order unsent, others sent. */
export const awaitsPickup = ({ isPickup, order: { status } }: ChainOrder) => isPickup && isUnderWay(status)

/** Shows an order as cancelled when its time is up: the mall's clock may be a moment behind. */
export const asCancelled = <Entry extends Order>(order: Entry): Entry => ({
  ...order,
  status: OrderStatus.cancelled,
  status_text: '已取消/已关闭',
})

export async function askOrder(query: Query) {
  const { detail } = await askMall(otherWay(orderApi.detail), { id: orderIdIn(query) })
  must(detail, '没有找到订单')
  return detail as FullChainOrder
}

/** Link values for the order's page, since the record loaded there lacks them. */
export const orderQuery = ({ order, isPickup, goodsType }: ChainOrder) => ({
  orderId: order.id,
  deliveryType: isPickup ? DeliveryType.pickup : DeliveryType.courier,
  relayType: goodsType,
})

export const extraOf = (order: FullChainOrder) => order.plugin_data?.[0]?.relay

/** Whether the buyer picks the order up: the link says it, in some malls the record, otherwise the pickup point. */
export const isPickupOrder = (order: FullChainOrder, { deliveryType }: Query) =>
  (Number(deliveryType) || order.send_type || (extraOf(order)?.pickUp && DeliveryType.pickup)) === DeliveryType.pickup

/** States of a refund request that isn't finished yet. */
const openRefunds: number[] = [RefundStatus.requested, RefundStatus.approved, RefundStatus.awaitingReturn]

export function readChainOrder(order: FullChainOrder, query: Query): ChainOrder & { extra?: ChainOrderExtra['relay'] } {
  const extra = extraOf(order)
  const isPickup = isPickupOrder(order, query)
  const orderWithKind = { ...readOrder(order), ...(isPickup && { kind: 'pickup' as const }) }
  return {
    order: orderWithKind,
    extra,
    isPickup,
    goodsType: Number(query.relayType) || ChainGoodsType.mall,
    token: query.payToken,
    mch_id: Number(query.mch_id) || 0,
    hasOpenRefund:
      order.sale_status === 1 ||
      orderWithKind.lines.some(({ refund_status = RefundStatus.none }) => openRefunds.includes(refund_status)),
    buyer: extra?.userinfo,
  }
}
