import type { Order, OrderItem, OrderStatus } from '@/server/order'

const readLine = (line: OrderItem): OrderItem => ({
  ...line,
  refund_status: Number(line.refund_status),
  diy_refund_status: Number(line.diy_refund_status ?? line.refund_status),
})

/** The mall writes some codes as text; here they are numbers again, so that they compare. */
export const readOrder = <Entry extends Order>(order: Entry): Entry => ({
  ...order,
  status: Number(order.status) as OrderStatus,
  is_offline: Number(order.is_offline),
  detail: order.detail?.map(readLine),
  order_goods_list: order.order_goods_list?.map(readLine),
})

/** The first line tells: booked services come alone. */
export const isBooking = ({ detail }: Order) => detail?.[0]?.sign === 'booking'
