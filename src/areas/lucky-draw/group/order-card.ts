import type { LuckyOrder } from '@/server/group-draw'
import type { OrderAction, OrderSummary } from '@/shared/orders/order-view'
import { usePage } from '@/shell/use-page'
import { luckyWord } from './lucky-words'

/** Malls number the states of a list in ways of their own: only the words tell. */
export const isUnpaid = (state = '') => /[待未](付款|支付)/.test(state)

/** A place that isn't paid yet waits for that; every other one tells who was drawn. */
export function useNextStep() {
  const { push } = usePage()
  return (id: number, isToPay: boolean): OrderAction =>
    isToPay
      ? { name: '去支付', look: 'main', run: () => push('plugins/luckyGroup/order/pay', { orderId: id }) }
      : {
          name: `${luckyWord('join_team_text')}详情`,
          look: 'quiet',
          run: () => push('plugins4/tbk/group-details', { id }),
        }
}

/** An order of the draws, as the lists of orders show it. */
export const cardOf = (
  { status, status_desc, buy_nums, price, pay_money, attend_type_desc, goods_warehouse: goods }: LuckyOrder,
  own: Pick<OrderSummary, 'head' | 'open'> & Partial<OrderSummary>,
): OrderSummary => ({
  state: status_desc,
  over: status > 1,
  goods: [
    {
      picture: goods?.cover_pic ?? '',
      name: goods?.name ?? '',
      note: goods?.goods_sku_desc ?? '',
      price: price ?? pay_money,
      num: buy_nums,
    },
  ],
  delivery: attend_type_desc,
  sum: { name: '商品实付：', price: pay_money },
  actions: [],
  ...own,
})
