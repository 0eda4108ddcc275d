import { deskApi, type DeskOrder } from '@/server/merchant'
import { OrderStatus } from '@/server/order'
import { post } from '@/session/request'
import type { OrderAction } from '@/shared/orders/order-view'
import { useAction } from '@/shared/requests/use-action'
import { confirm, toast } from '@/shell/feedback'
import { usePage } from '@/shell/use-page'
import { isClaimed } from './read-sold'

/**
 * The buttons of an order at the merchant's desk. `changed` is called after a deletion, `renew` after one that failed.
 */
export function useSold(changed: () => unknown, renew = changed) {
  const { push } = usePage()

  const remove = useAction(async ({ id }: DeskOrder) => {
    if (!(await confirm({ text: '确定要删除该订单吗?' }))) return
    try {
      await post(deskApi.recycle, { order_id: id, is_recycle: 1 }, { loading: true })
    } catch (error) {
      await renew()
      throw error
    }
    await changed()
    toast('删除成功')
  })

  return (one: DeskOrder, removal: string): OrderAction[] => {
    if (one.status === OrderStatus.unsent && !isClaimed(one))
      return [{ name: '发货', look: 'main', run: () => push('mch/merchant/business/sendGood', { id: one.id }) }]
    return one.status === OrderStatus.done ? [{ name: removal, look: 'quiet', run: () => remove(one) }] : []
  }
}
