import { bookingApi } from '@/server/booking'
import { get, Refused } from '@/session/request'
import { toast } from '@/shell/feedback'
import { isReturned, type ReadOrder } from './read-order'

/** The code with which a booking is written off; the member hears when there is none. */
export async function clerkCode(id: number) {
  try {
    return await get(bookingApi.code, { id }, { loading: true })
  } catch (error) {
    if (!(error instanceof Refused)) throw error
    toast('暂无二维码')
    return undefined
  }
}

/** Whoever has been there, or wants the money back, has nothing to show at the store. */
export const hasClerkCode = (order: ReadOrder) => [1, 2, 4].includes(order.status) && !isReturned(order)
