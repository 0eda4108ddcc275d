import { bookingApi } from '@/server/booking'
import type { PageOf } from '@/server/endpoint'
import type { GoodsBlockItem } from '@/server/goods'
import { askMall } from '@/session/request'

/** The parameters of the mall's list of services. */
type Ask = Parameters<NonNullable<(typeof bookingApi.services)['types']>>[0]

/** A page of services as product cards. */
export async function listServices(ask: Ask): Promise<PageOf<GoodsBlockItem>> {
  const reply = await askMall(bookingApi.services, ask)
  return { ...reply, list: (reply.list ?? []).map(({ goods_id: id, ...card }) => ({ id, ...card })) }
}
