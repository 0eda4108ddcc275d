import { type PrizeOrder, PrizeOrderStatus, raffleApi } from '@/server/raffle'
import { askMall } from '@/session/request'
import type { OrderAction } from '@/shared/orders/order-view'
import { reloadIfUnanswered } from '@/shared/requests/reload-if-unanswered'
import { useAction } from '@/shared/requests/use-action'
import { usePage } from '@/shell/use-page'

/** The buttons of a prize order. */
export function usePrizeActions({
  reload,
  received,
}: {
  reload: () => unknown
  /** Runs after the member has confirmed receipt. */
  received: () => unknown
}) {
  const { push } = usePage()

  const confirm = useAction(async ({ id }: PrizeOrder) => {
    await reloadIfUnanswered(
      askMall(raffleApi.confirm, { order_id: id }, { loading: true, showsMessage: true }),
      reload,
    )
    await received()
  })

  return (order: PrizeOrder): OrderAction[] => {
    const { id, status } = order
    const share: OrderAction = { name: '我要晒单', look: 'quiet', run: () => push('mch/grass/index') }
    if (status === PrizeOrderStatus.sent)
      return [
        { name: '查看物流', look: 'quiet', run: () => push('loot/logistics/index', { id }) },
        { name: '确认收货', look: 'main', run: () => confirm(order) },
      ]
    if (status === PrizeOrderStatus.received)
      return [share, { name: '去评价', run: () => push('loot/publishComments/publishComments', { id }) }]
    if (status === PrizeOrderStatus.reviewed)
      return [share, { name: '查看评价', run: () => push('loot/viewComments/viewComments', { order_id: id }) }]
    return []
  }
}
