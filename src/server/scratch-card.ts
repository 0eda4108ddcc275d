// 刮刮卡: the lottery with scratch cards (games).
import { type Amount, change, deal, endpoint, type PageOf } from './endpoint'
import type { OrderSubmitResult } from './order'
import type { PrizeGoods, PrizeOrderAsk, PrizeOrderPreview } from './prize-order'

/** 1 red packet, 2 balance, 3 coupon, 4 points, 5 goods, 6 nothing. */
type PrizeType = 1 | 2 | 3 | 4 | 5 | 6

export interface ScratchDraw {
  type: PrizeType
  name: string
  pic: string
}

export interface ScratchWin {
  id: number
  type: PrizeType
  title: string
  name: string
  price: Amount
  num: number
  /** 2026-12-23 07:35:00 */
  raffled_at: string
  nickname?: string
  goods?: Pick<PrizeGoods, 'attr_id'>
  goods_id?: number
  /** Of goods; 0: has to be received first, 2: ordered. */
  status: number
}

export interface ScratchHome extends PageOf<ScratchWin> {
  background_imgs?: { image: string; color: string }
  /** Chances left. */
  oppty: Amount
}

/** A card whose coating hides a prize. */
export const scratchCardApi = {
  /** Look, chances, and one page of what everybody has won. */
  home: endpoint<{ page: number }, ScratchHome>('plugin/scratch/api/scratch/index'),
  draw: deal<void, { list: ScratchDraw }>('plugin/scratch/api/scratch/lottery'),
  /** `rule`: HTML. */
  settings: endpoint<void, { setting: { rule: string } }>('plugin/scratch/api/scratch/setting'),
  wins: endpoint<{ page: number }, PageOf<ScratchWin>>('plugin/scratch/api/scratch/prize'),
  /** May be asked for twice. */
  receive: change<{ id: number }>('plugin/scratch/api/scratch/receive'),
  preview: endpoint<PrizeOrderAsk, PrizeOrderPreview>('plugin/scratch/api/scratch/order-preview'),
  submit: deal<PrizeOrderAsk, OrderSubmitResult>('plugin/scratch/api/scratch/order-submit'),
}
