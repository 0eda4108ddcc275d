// 九宫格: the lottery with nine fields (games).
import { type Amount, deal, endpoint, type PageOf } from './endpoint'
import type { OrderSubmitResult } from './order'
import type { PrizeGoods, PrizeOrderAsk, PrizeOrderPreview } from './prize-order'

/** 1 red packet, 2 coupon, 3 points, 4 goods, 5 nothing. */
type PrizeType = 1 | 2 | 3 | 4 | 5

/** One cell of the board. */
export interface GridPrize {
  id: number
  type: PrizeType
  name: string
  image_url: string
}

export interface GridWin {
  id: number
  type: PrizeType
  name: string
  created_at: Amount
  user?: { nickname: string }
  /** In a red packet. */
  price?: Amount
  /** Points. */
  num?: number
  /** `type` 2: so much less from a certain sum on; else so many tenths of the price. */
  coupon?: { type: number; coupon_min_price: Amount; sub_price: Amount; discount: Amount }
  goods?: Pick<PrizeGoods, 'price'>
  goods_id?: number
  attr_id?: number
  /** Of goods; 0: not ordered yet. */
  status: number
}

/** Eight prizes around a button. */
export const gridLotteryApi = {
  list: endpoint<void, { list: GridPrize[]; oppty: Amount }>('/plugin/pond/api/pond/index'),
  /** How the page looks, and its rules as plain text. */
  settings: endpoint<{ type: 'all' }, { setting: { rule: string; config: { image: string; color: string } } }>(
    '/plugin/pond/api/pond/setting',
  ),
  wins: endpoint<{ type: 'all' | 'my'; page: number }, PageOf<GridWin>>('/plugin/pond/api/pond/prize'),
  /** The prize that was drawn, and how many chances are left. */
  draw: deal<void, { id?: number; oppty: Amount }>('/plugin/pond/api/pond/lottery', 'GET'),
  preview: endpoint<PrizeOrderAsk, PrizeOrderPreview>('/plugin/pond/api/pond/order-preview'),
  submit: deal<PrizeOrderAsk, OrderSubmitResult>('/plugin/pond/api/pond/order-submit'),
}
