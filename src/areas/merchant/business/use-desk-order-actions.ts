import { deskApi, type DeskOrder } from '@/server/merchant'
import { OrderStatus } from '@/server/order'
import { askMall } from '@/session/request'
import type { OrderAction } from '@/shared/orders/order-view'
import { useAction } from '@/shared/requests/use-action'
import { confirm, toast } from '@/shell/feedback'
import { usePage } from '@/shell/use-page'
import { hasOpenRefund } from './read-desk-order'

interface DeskOrderPlan {
  /** Caption of the button that deletes an order. */
  deletionName: string
  /** Runs when an order couldn't be deleted. */
  reload: () => unknown
  /** Runs when an order was deleted; `reload` by default. */
  afterDeletion?: () => unknown
}

/** The buttons of an order at the merchant's desk. */
export function useDeskOrderActions({ deletionName, reload, afterDeletion = reload }: DeskOrderPlan) {
  const { push } = usePage()

  const remove = useAction(async ({ id }: DeskOrder) => {
    if (!(await confirm({ text: '确定要删除该订单吗?' }))) return
    try {
      await askMall(deskApi.removeOrder, { order_id: id, is_recycle: 1 }, { loading: true })
    } catch (error) {
      await reload()
      throw error
    }
    await afterDeletion()
    toast('删除成功')
  })

  return (order: DeskOrder): OrderAction[] => {
    if (order.status === OrderStatus.unsent && !hasOpenRefund(order))
      return [{ name: '发货', look: 'main', run: () => push('mch/merchant/business/sendGood', { id: order.id }) }]
    return order.status === OrderStatus.done ? [{ name: deletionName, look: 'quiet', run: () => remove(order) }] : []
  }
}
