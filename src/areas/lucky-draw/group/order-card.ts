import { type DrawOrder, DrawOrderStatus } from '@/server/group-draw'
import type { OrderAction, OrderSummary } from '@/shared/orders/order-view'
import { usePage } from '@/shell/use-page'

/** Read from the text: in some malls, status 0 isn't an unpaid order but one whose group is still filling. */
export const saysUnpaid = (state = '') => /[待未](付款|支付)/.test(state)

/** The buttons of an order. Without 去支付, whoever has left the cashier couldn't pay any more. */
export function useOrderActions() {
  const { push } = usePage()
  return (id: number, state?: string): OrderAction[] =>
    saysUnpaid(state)
      ? [{ name: '去支付', look: 'main', run: () => push('plugins/luckyGroup/order/pay', { orderId: id }) }]
      : []
}

/** An order as a card of a list. `own` has the parts that are different in each list. */
export const cardOf = (
  { status, status_desc, buy_nums, price, pay_money, attend_type_desc, goods_warehouse: goods }: DrawOrder,
  own: Pick<OrderSummary, 'head' | 'open'> & Partial<OrderSummary>,
): OrderSummary => ({
  state: status_desc,
  over: status > DrawOrderStatus.waiting,
  goods: [
    {
      picture: goods?.cover_pic ?? '',
      name: goods?.name ?? '',
      note: goods?.goods_sku_desc ?? '',
      // Some lists have no price of a piece, only the sum.
      price: price ?? (buy_nums > 1 ? undefined : pay_money),
      num: buy_nums,
    },
  ],
  footnote: attend_type_desc,
  sum: { name: saysUnpaid(status_desc) ? '需付款：' : '商品实付：', price: pay_money },
  actions: [],
  ...own,
})
