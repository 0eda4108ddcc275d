import { raffleApi, type PrizeOrder } from '@/server/raffle'
import { get } from '@/session/request'
import type { OrderAction } from '@/shared/orders/order-view'
import { orLook } from '@/shared/requests/or-look'
import { useAction } from '@/shared/requests/use-action'
import { usePage } from '@/shell/use-page'

/** What a member can do with a prize on its way to them. */
export function usePrizeActions({
  reload,
  received,
}: {
  reload: () => unknown
  /** Goes on once the member has said that the prize is there. */
  received: () => unknown
}) {
  const { push } = usePage()

  const confirm = useAction(async ({ id }: PrizeOrder) => {
    await orLook(get(raffleApi.confirm, { order_id: id }, { loading: true, say: true }), reload)
    await received()
  })

  return (order: PrizeOrder): OrderAction[] => {
    const { id, status } = order
    const showOff: OrderAction = { name: '我要晒单', look: 'quiet', run: () => push('mch/grass/index') }
    if (status === 1)
      return [
        { name: '查看物流', look: 'quiet', run: () => push('loot/logistics/index', { id }) },
        { name: '确认收货', look: 'main', run: () => confirm(order) },
      ]
    if (status === 2)
      return [showOff, { name: '去评价', run: () => push('loot/publishComments/publishComments', { id }) }]
    if (status === 3)
      return [showOff, { name: '查看评价', run: () => push('loot/viewComments/viewComments', { order_id: id }) }]
    return []
  }
}
