// 九宫格: a lottery with eight prizes around a button.
import { type Amount, deal, endpoint, type PageOf, posted } from './endpoint'
import type { OrderSubmitResult } from './order'
import type { PrizeGoods, PrizeOrderAsk, PrizeOrderPreview } from './prize-order'

export const GridPrizeType = { redPacket: 1, coupon: 2, points: 3, goods: 4, nothing: 5 } as const

export interface GridPrize {
  id: number
  /** `GridPrizeType` */
  type: number
  name: string
  image_url: string
}

export interface GridWin {
  id: number
  /** `GridPrizeType` */
  type: number
  name: string
  created_at: number | string
  user?: { nickname: string }
  /** The sum in a red packet. */
  price?: Amount
  /** Points. */
  num?: number
  /** `type` is a `CouponType`. For amounts, `sub_price` is taken off; `discount` is in tenths of the price. */
  coupon?: { type: number; coupon_min_price: Amount; sub_price: Amount; discount: Amount }
  goods?: Pick<PrizeGoods, 'price'>
  goods_id?: number
  attr_id?: number
  /** Of goods: 0 until they are ordered. */
  status: number
}

export const gridLotteryApi = {
  /** The prizes, and the member's chances. */
  list: endpoint<void, { list: GridPrize[]; oppty: Amount }>('/plugin/pond/api/pond/index'),
  /** `rule` is plain text. */
  settings: endpoint<{ type: 'all' }, { setting: { rule: string; config: { image: string; color: string } } }>(
    '/plugin/pond/api/pond/setting',
  ),
  wins: endpoint<{ type: 'all' | 'my'; page: number }, PageOf<GridWin>>('/plugin/pond/api/pond/prize'),
  /** Returns the drawn prize and the chances left. */
  draw: deal<void, { id?: number; oppty: Amount }>('/plugin/pond/api/pond/lottery', 'GET'),
  preview: posted<PrizeOrderAsk, PrizeOrderPreview>('/plugin/pond/api/pond/order-preview'),
  submit: deal<PrizeOrderAsk, OrderSubmitResult>('/plugin/pond/api/pond/order-submit'),
}
