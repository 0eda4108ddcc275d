import { order as entries, type Order } from '@/server/order'
import { request } from '@/session/request'
import { told } from '@/shared/requests/told'
import { useAction } from '@/shared/requests/use-action'
import { usePage } from '@/shell/use-page'

/** One button of an order. */
export interface OrderAction {
  name: string
  run: () => unknown
  /** Not what the member most likely wants next. */
  quiet?: boolean
}

export type Does = 'cancel' | 'pay' | 'remind' | 'track' | 'confirm' | 'review' | 'remove'
export type OrderActions = Record<Does, (order: Order) => OrderAction>

const changes = {
  cancel: entries.cancel,
  remove: entries.deleteOrder,
  confirm: entries.confirm,
  remind: entries.remindSend,
}

/** What a member can do with an order, in lists and on its own page. `changed` loads anew or leaves. */
export function useOrderActions(changed: (by: Does) => unknown): OrderActions {
  const { push } = usePage()
  const send = useAction(async (by: keyof typeof changes, { id }: Order) => {
    told(await request('POST', changes[by], { order_id: id }, { loading: true }))
    if (by !== 'remind') await changed(by)
  })
  return {
    remove: order => ({ name: '删除订单', run: () => send('remove', order), quiet: true }),
    cancel: order => ({ name: '取消订单', run: () => send('cancel', order), quiet: true }),
    pay: ({ id }) => ({ name: '去支付', run: () => push('pages/order/pay', { orderId: id }) }),
    remind: order => ({ name: '提醒发货', run: () => send('remind', order) }),
    track: ({ id }) => ({
      name: '查看物流',
      run: () => push('pages/order/logistics/index', { orderId: id }),
      quiet: true,
    }),
    confirm: order => ({ name: '确认收货', run: () => send('confirm', order) }),
    review: ({ id }) => ({ name: '去评价', run: () => push('pages/order/comment/edit', { id }) }),
  }
}

/** The buttons whose condition holds, in their order. */
export const offered = (...rows: [when: boolean, action: OrderAction][]) =>
  rows.flatMap(([when, action]) => (when ? [action] : []))
