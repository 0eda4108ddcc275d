// What 社群接龙 (chains) brings its organisers.
import type { ChainGoodsType } from './chain'
import { type Amount, endpoint, type PageOf, posted } from './endpoint'

export interface ChainIncome {
  total_income: Amount
  yesterday_income: Amount
  /** From orders that aren't completed. */
  income_frozen: Amount
  /** Available for withdrawal, together with the member's other income. */
  income: Amount
  /** Withdrawn so far. */
  total_cash: Amount
}

export const ChainIncomeType = { received: 1, takenBack: 2 } as const

export interface ChainIncomeRecord {
  id: number
  /** `ChainIncomeType` */
  type: number
  desc: string
  /** Without a sign. */
  money: Amount
  /** A text in lists, seconds in `detail`. */
  created_at: string | number
  orderDetail?: { order?: { order_no: string } }
}

/**
 * An organiser's statistics: `all_` for today, `user_` for the buyers and `order_` for the orders of the asked months.
 * `relay` means self-sold products, `mall` those of the mall.
 */
export interface ChainFigures {
  /** When the figures were counted. */
  cache_time: string
  all_income: Amount
  all_total_price: Amount
  all_order_num: number
  all_pay_order_num: number
  user_visitor: number
  user_browse: number
  user_order_num: number
  user_order_pay_num: number
  user_order_pay_price: Amount
  user_order_conversion_rate: Amount
  order_num: number
  order_relay_num: number
  order_mall_num: number
  order_relay_amount: Amount
  order_mall_amount: Amount
  order_income: Amount
  /** The bestsellers. */
  sort_list: { goods_id: number; cover_pic: string; name: string; order_num: number; total_price: Amount }[]
}

export const chainIncomeApi = {
  info: posted<void, ChainIncome>('plugin/relay/api/income/info'),
  list: endpoint<
    { page: number; type: Exclude<ChainGoodsType, typeof ChainGoodsType.supplier>; date: string },
    PageOf<ChainIncomeRecord> & { in_amount: Amount; out_amount: Amount }
  >('plugin/relay/api/income/list'),
  detail: endpoint<{ id: number }, ChainIncomeRecord>('plugin/relay/api/income/detail'),
  figures: endpoint<
    { user_start_at: string; user_end_at: string; order_start_at: string; order_end_at: string },
    ChainFigures
  >('plugin/relay/api/view/info'),
}
