import { type Order, orderApi } from '@/server/order'
import type { ChainOrderRecord, ChainPart } from '@/server/chain'
import { mallSetting } from '@/session/mall-config'
import { get } from '@/session/request'
import { orderIn, type ReadOrder, readOrder } from '@/shared/orders/read-order'
import { must } from '@/shared/requests/use-action'
import { unlessEmpty } from '@/shared/requests/unless-empty'
import { secondsUntil } from '@/shared/texts/time'
import type { Query } from '@/shell/address'

/** A chain order, the same for lists and the order's page. */
export interface ChainOrder {
  order: ReadOrder
  /** Picked up by the buyer, not delivered. */
  isFetched: boolean
  relayType: number
  /** Needed for paying. */
  token?: string
  mch_id: number
  /** An after-sale case is open: it blocks all other actions. */
  isClaimed: boolean
  buyer?: { nickname: string; avatar_url: string; mobile?: string }
}

export function listedOrder(order: ChainOrderRecord): ChainOrder {
  // Orders of the mall's products have no `relayOrder`, or an empty list.
  const part = unlessEmpty(order.relayOrder)
  return {
    order: readOrder(order),
    isFetched: (part?.delivery_type ?? order.send_type) === 2,
    relayType: part?.relay_type ?? 2,
    token: order.token,
    mch_id: order.mch_id ?? 0,
    isClaimed: order.sale_status === 1,
    buyer: order.user,
  }
}

export type FullChainOrder = Order &
  Pick<ChainOrderRecord, 'created_at_time'> & { sale_status?: number; plugin_data?: ChainPart[] }

/** Seconds left for paying; undefined if the order isn't unpaid or the mall sends no limit. */
export function timeToPay({ status, created_at_time }: Pick<ChainOrderRecord, 'status' | 'created_at_time'>) {
  const minutes = mallSetting.value?.over_time
  return status === 0 && created_at_time && minutes ? secondsUntil(Number(created_at_time) + 60 * minutes) : undefined
}

/** Paid and not picked up yet. Malls differ in which of the two states such an order has. */
export const awaitsPickup = ({ isFetched, order: { status } }: ChainOrder) => isFetched && [1, 2].includes(status)

/** Shows an order as cancelled when its time is up: the mall's clock may be a moment behind. */
export const closed = <Entry extends Order>(order: Entry): Entry => ({
  ...order,
  status: 5,
  status_text: '已取消/已关闭',
})

export async function askOrder(query: Query) {
  const { detail } = await get(orderApi.detail, { id: orderIn(query) })
  must(detail, '没有找到订单')
  return detail as FullChainOrder
}

/** Handed on to the order's page, since the record loaded there lacks it. */
export const knownOf = ({ order, isFetched, relayType }: ChainOrder) => ({
  orderId: order.id,
  deliveryType: isFetched ? 2 : 1,
  relayType,
})

export const partOf = (order: FullChainOrder) => order.plugin_data?.[0]?.relay

/** The link says it, or the record in some malls; otherwise a pickup point shows it. */
export const isFetchedOrder = (order: FullChainOrder, { deliveryType }: Query) =>
  (Number(deliveryType) || order.send_type || (partOf(order)?.pickUp ? 2 : 1)) === 2

export function openedOrder(order: FullChainOrder, query: Query): ChainOrder & { part?: ChainPart['relay'] } {
  const part = partOf(order)
  const isFetched = isFetchedOrder(order, query)
  const read = { ...readOrder(order), ...(isFetched && { kind: 'pickup' as const }) }
  return {
    order: read,
    part,
    isFetched,
    relayType: Number(query.relayType) || 2,
    token: query.payToken,
    mch_id: Number(query.mch_id) || 0,
    isClaimed:
      order.sale_status === 1 || read.lines.some(({ refund_status = 0 }) => [10, 11, 12].includes(refund_status)),
    buyer: part?.userinfo,
  }
}
