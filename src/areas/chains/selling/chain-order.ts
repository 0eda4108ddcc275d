import { type Order, orderApi } from '@/server/order'
import type { ChainOrderRecord, ChainPart } from '@/server/chain'
import { mallSetting } from '@/session/mall-config'
import { get } from '@/session/request'
import { orderIn, type ReadOrder, readOrder } from '@/shared/orders/read-order'
import { must } from '@/shared/requests/use-action'
import { unlessEmpty } from '@/shared/requests/unless-empty'
import { secondsUntil } from '@/shared/texts/time'
import type { Query } from '@/shell/address'

/** An order of a chain, as lists and its own page see it. */
export interface ChainOrder {
  order: ReadOrder
  /** The buyer comes for it. */
  isFetched: boolean
  /** 1 the writer's own goods, 2 the mall's, which the writer only recommends, 3 a supplier's. */
  relayType: number
  /** With this it is paid. */
  token?: string
  mch_id: number
  /** An after-sale case is open: nothing else can be done. */
  isClaimed: boolean
  buyer?: { nickname: string; avatar_url: string; mobile?: string }
}

export function listedOrder(order: ChainOrderRecord): ChainOrder {
  // The mall's goods come with nothing, or with an empty list.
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

/** Seconds in which an order can still be paid; undefined where there is nothing to pay, or the mall doesn't say. */
export function timeToPay({ status, created_at_time }: Pick<ChainOrderRecord, 'status' | 'created_at_time'>) {
  const minutes = mallSetting.value?.over_time
  return status === 0 && created_at_time && minutes ? secondsUntil(Number(created_at_time) + 60 * minutes) : undefined
}

/** Paid, and not fetched yet. Some malls say that it waits to be sent, others that it is on its way. */
export const awaitsPickup = ({ isFetched, order: { status } }: ChainOrder) => isFetched && [1, 2].includes(status)

/** An order whose time to pay is over; the mall's clock may be a moment behind. */
export const closed = <Entry extends Order>(order: Entry): Entry => ({
  ...order,
  status: 5,
  status_text: '已取消/已关闭',
})

/** The order that a page was opened for. */
export async function askOrder(query: Query) {
  const { detail } = await get(orderApi.detail, { id: orderIn(query) })
  must(detail, '没有找到订单')
  return detail as FullChainOrder
}

/** What the page of an order has to be told: the record that it asks for lacks it. */
export const knownOf = ({ order, isFetched, relayType }: ChainOrder) => ({
  orderId: order.id,
  deliveryType: isFetched ? 2 : 1,
  relayType,
})

export const partOf = (order: FullChainOrder) => order.plugin_data?.[0]?.relay

/** The list says it in the link, some malls in the record; else only orders to be fetched have a point. */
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
