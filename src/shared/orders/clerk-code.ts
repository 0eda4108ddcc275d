import { bookingApi } from '@/server/booking'
import { OrderStatus } from '@/server/order'
import { askMall, Refused } from '@/session/request'
import { confirm, toast } from '@/shell/feedback'
import { isReturned, type ReadOrder } from './read-order'

/** The code that confirms a booking at the store. Shows a message if there is none. */
export async function clerkCode(id: number) {
  try {
    return await askMall(bookingApi.code, { id }, { loading: true })
  } catch (error) {
    if (!(error instanceof Refused)) throw error
    toast('暂无二维码')
    return undefined
  }
}

const STATES_WITHOUT_CODE: OrderStatus[] = [OrderStatus.unpaid, OrderStatus.received, OrderStatus.cancelled]

/** Whether a booking has a code. A clerk must not redeem one that is refunded or in refund as a whole. */
export const hasClerkCode = (order: ReadOrder) => !STATES_WITHOUT_CODE.includes(order.status) && !isReturned(order)

/** Asks before a member ends a booking. That ends its code, too, which the clerk may still have to scan. */
export const confirmVisit = () => confirm({ title: '提示', text: '是否继续确认核销\n确认后，店员不能再扫码核销' })
