// 刮刮卡: scratch cards.
import { type Amount, change, deal, endpoint, type PageOf, posted } from './endpoint'
import type { OrderSubmitResult } from './order'
import type { PrizeGoods, PrizeOrderAsk, PrizeOrderPreview } from './prize-order'

export const ScratchPrizeType = { redPacket: 1, balance: 2, coupon: 3, points: 4, goods: 5, nothing: 6 } as const

/** Only goods have to be claimed and ordered. */
export const ScratchWinStatus = { won: 0, claimed: 1, ordered: 2 } as const

export interface ScratchDraw {
  /** `ScratchPrizeType` */
  type: number
  name: string
  pic: string
}

export interface ScratchWin {
  id: number
  /** `ScratchPrizeType` */
  type: number
  title: string
  name: string
  price: Amount
  num: number
  /** 2026-12-23 07:35:00 */
  raffled_at: string
  nickname?: string
  goods?: Pick<PrizeGoods, 'attr_id'>
  goods_id?: number
  /** `ScratchWinStatus` */
  status: number
}

export interface ScratchHome extends PageOf<ScratchWin> {
  background_imgs?: { image: string; color: string }
  /** Chances left. */
  oppty: Amount
}

export const scratchCardApi = {
  /** Look, chances, and one page of all members' wins. */
  home: posted<{ page: number }, ScratchHome>('plugin/scratch/api/scratch/index'),
  draw: deal<void, { list: ScratchDraw }>('plugin/scratch/api/scratch/lottery'),
  /** `rule` is HTML. */
  settings: endpoint<void, { setting: { rule: string } }>('plugin/scratch/api/scratch/setting'),
  wins: endpoint<{ page: number }, PageOf<ScratchWin>>('plugin/scratch/api/scratch/prize'),
  /** A second request for the same win changes nothing. */
  receive: change<{ id: number }>('plugin/scratch/api/scratch/receive', 'GET'),
  preview: posted<PrizeOrderAsk, PrizeOrderPreview>('plugin/scratch/api/scratch/order-preview'),
  submit: deal<PrizeOrderAsk, OrderSubmitResult>('plugin/scratch/api/scratch/order-submit'),
}
