// The goods of 社群接龙 (chains).
import { type Amount, change, deal } from './endpoint'

/** A picture of goods; 0 for one that the mall doesn't know as theirs yet. */
export interface GoodsPicture {
  id: number
  pic_url: string
}

/** One goods of a chain as its writer fills it in: numbers are what was typed, "" for none. */
export interface ChainGoodsFields {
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
  /** Of a supplier's goods: what is sold of them, 1 by the box or 2 by the piece. */
  unit_info?: 1 | 2
  goods_num?: string
  group_call_goods_id?: number
  attr?: SoldKind[]
}

/** One kind of a supplier's goods, as a chain sells it. */
export interface SoldKind {
  attr_data: {
    attr_group_id: number
    attr_group_name: string
    attr_id: number
    attr_name: string
    full_container_num: number
    unit_code: 1 | 2
  }
  stock: number
  price: string
  no: ''
  weight: ''
  pic_url: ''
  distributionLevelList: []
  member_price: Record<string, never>
}

/** The kinds of a supplier's goods under one heading, and how they are packed. */
export interface SoldGroup {
  attr_group_id: number
  attr_group_name: string
  attr_list: { attr_id: number; attr_name: string; pic_url: ''; stock: number; unit_number: number; unit: Amount }[]
}

/** What a supplier asks for boxes of some goods, from the cheapest kind to the dearest. */
export interface SupplyTerms {
  attrGroupsLength: number
  minCostPrice: string
  maxCostPrice: string
  minPrice: string
  maxPrice: string
}

/** 1 large pictures, 2 a video, 3 small pictures, 4 a text. */
export type WrittenBlock = { sort: number; id?: number } & (
  | { type: 1 | 3; content: string[] }
  | { type: 2 | 4; content: string }
)

type Switch = '0' | '1'

export interface ChainPublishRequest {
  /** The chain that is changed; absent for a new one. */
  id?: number
  title: string
  start_at: string
  end_at: string
  open_postage: Switch | 0
  postage: string
  postage_free_money: string
  open_pick_up: Switch | 0 | 1
  pick_up_id?: number
  /** 1 by courier, 2 fetched, 0 neither comes first. */
  default_delivery: 0 | 1 | 2
  content: WrittenBlock[]
  /** The member's own goods, goods of the mall, or a supplier's. */
  relay_type: 'relay' | 'goods' | 'group_call'
  goodsList: ({ attrGroups: SoldGroup[]; goods: ChainGoodsFields } & Partial<SupplyTerms>)[]
  goods_id?: { id: number; minimum_num: string }[]
  /** Of a supplier's offer. */
  group_call_id?: number
  group_call_attr_type?: 1
  role_id?: number
  /** The offer and the times, as JSON text. */
  form_data?: string
}

export const chainGoodsApi = {
  /** Gives the chain's id. */
  publish: deal<ChainPublishRequest, number>('plugin/relay/api/relay-goods/add'),
  describe: change<{ relay_id: number; goods_id: number; detail: string; img: GoodsPicture[]; video: string }>(
    'plugin/relay/api/relay-goods/edit',
  ),
}
