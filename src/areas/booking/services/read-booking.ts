import { bookingApi } from '@/server/booking'
import { askMall, type Options } from '@/session/request'
import { orderIdIn, readOrder } from '@/shared/orders/read-order'
import type { Query } from '@/shell/address'

/** Loads the booking that the page's address names: an order of the kind "service". */
export const askBooking = async (query: Query, options?: Options) =>
  readOrder((await askMall(bookingApi.order, { id: orderIdIn(query) }, options)).detail, 'service')
