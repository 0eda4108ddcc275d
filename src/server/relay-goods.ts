import { deal, endpoint } from './endpoint'
import type { AttrGroup } from './goods'

/** A picture of goods; 0 for one that the mall doesn't know as theirs yet. */
export interface GoodsPicture {
  id: number
  pic_url: string
}

/** One goods of a chain as its writer fills it in: numbers are what was typed, "" for none. */
export interface RelayGoodsFields {
  /** Goods of the mall, or those of a chain that is being changed. */
  id?: number
  goods_warehouse_id?: number
  name: string
  detail: string
  pic_url: GoodsPicture[]
  video_url: string
  use_attr: number
  attr_default_name: string
  price: string
  stock: string
  status: number
  unit: string
  cost_price: string
  minimum_num: string
  restriction_status: number | string
  restriction_num: string
  original_price: string
  sort: number
}

/** 1 large pictures, 2 a video, 3 small pictures, 4 a text. */
export type WrittenBlock = { sort: number; id?: number } & (
  | { type: 1 | 3; content: string[] }
  | { type: 2 | 4; content: string }
)

type Switch = '0' | '1'

export interface RelayPublishRequest {
  /** The chain that is changed; absent for a new one. */
  id?: number
  title: string
  start_at: string
  end_at: string
  open_postage: Switch
  postage: string
  postage_free_money: string
  open_pick_up: Switch
  pick_up_id?: number
  /** 1 by courier, 2 fetched, 0 neither comes first. */
  default_delivery: 0 | 1 | 2
  content: WrittenBlock[]
  /** The member's own goods, or goods of the mall. */
  relay_type: 'relay' | 'goods'
  goodsList: { attrGroups: AttrGroup[]; goods: RelayGoodsFields }[]
  goods_id?: { id: number; minimum_num: string }[]
}

export const relayGoods = {
  /** Gives the chain's id. */
  publish: deal<RelayPublishRequest, number>('plugin/relay/api/relay-goods/add'),
  describe: endpoint<{ relay_id: number; goods_id: number; detail: string; img: GoodsPicture[]; video: string }, null>(
    'plugin/relay/api/relay-goods/edit',
  ),
}
