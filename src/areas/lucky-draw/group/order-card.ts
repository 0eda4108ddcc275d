import { type DrawOrder, DrawOrderStatus } from '@/server/group-draw'
import type { OrderAction, OrderSummary } from '@/shared/orders/order-view'
import { usePage } from '@/shell/use-page'
import { drawWord } from './draw-words'

/** Read from the text: in some malls, status 0 isn't an unpaid order but one whose group is still filling. */
export const saysUnpaid = (state = '') => /[待未](付款|支付)/.test(state)

/** The button of an order: to the cashier, or to the page with its group and the winners. */
export function usePayOrWinnersButton() {
  const { push } = usePage()
  return (id: number, isToPay: boolean): OrderAction =>
    isToPay
      ? { name: '去支付', look: 'main', run: () => push('plugins/luckyGroup/order/pay', { orderId: id }) }
      : {
          name: `${drawWord('join_team_text')}详情`,
          look: 'quiet',
          run: () => push('plugins4/tbk/group-details', { id }),
        }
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
