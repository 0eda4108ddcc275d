// The editor's side of 社群接龙 (chains).
import type { BlockType, DeliveryType, PictureBlockType } from './chain'
import { change, deal } from './endpoint'

export const SalesUnit = { box: 1, piece: 2 } as const
export type SalesUnit = (typeof SalesUnit)[keyof typeof SalesUnit]

/** `id` is 0 for a picture that was just uploaded. */
export interface GoodsPicture {
  id: number
  pic_url: string
}

/** A chain's product as its editor sends it. Numbers are texts as typed, "" if blank. */
export interface ChainGoodsFields {
  /** Absent for new self-sold products. */
  id?: number
  goods_warehouse_id?: number
  name: string
  detail: string
  pic_url: GoodsPicture[]
  video_url: string
  /** 1: there are several SKUs. */
  use_attr: number
  /** The attribute of a product with one SKU. */
  attr_default_name: string
  price: string
  stock: string
  /** 1: on sale. */
  status: number
  unit: string
  cost_price: string
  minimum_num: string
  /** 1: `restriction_num` limits what a member can buy. */
  restriction_status: number | string
  restriction_num: string
  original_price: string
  sort: number
  /** Only of a supplier's product. */
  unit_info?: SalesUnit
  /** The stock. */
  goods_num?: string
  /** The product's id at the supplier. */
  group_call_goods_id?: number
  attr?: SoldSku[]
}

/** A SKU of a supplier's product, as a chain sells it. */
export interface SoldSku {
  attr_data: {
    attr_group_id: number
    attr_group_name: string
    attr_id: number
    attr_name: string
    /** Pieces in a box. */
    full_container_num: number
    unit_code: SalesUnit
  }
  stock: number
  price: string
  no: ''
  weight: ''
  pic_url: ''
  distributionLevelList: []
  member_price: Record<string, never>
}

/** An attribute group of a supplier's product, with the packaging. */
export interface SoldGroup {
  attr_group_id: number
  attr_group_name: string
  attr_list: {
    attr_id: number
    attr_name: string
    pic_url: ''
    stock: number
    unit_number: number
    unit: number | string
  }[]
}

/** The lowest and the highest cost and price of a box. */
export interface SupplyTerms {
  attrGroupsLength: number
  minCostPrice: string
  maxCostPrice: string
  minPrice: string
  maxPrice: string
}

export type ChainBlockFields = { sort: number; id?: number } & (
  | { type: PictureBlockType; content: string[] }
  | { type: Exclude<BlockType, PictureBlockType>; content: string }
)

/** Whose products a chain sells: the organiser's own, the mall's or a supplier's. */
export const ChainKind = { ownGoods: 'relay', mallGoods: 'goods', supplierGoods: 'group_call' } as const
export type ChainKind = (typeof ChainKind)[keyof typeof ChainKind]

type Switch = '0' | '1'

export interface ChainPublishRequest {
  /** Absent for a new chain. */
  id?: number
  title: string
  start_at: string
  end_at: string
  /** 1: delivered by courier. */
  open_postage: Switch | 0
  postage: string | 0
  /** Delivery is free from this sum on. */
  postage_free_money: string | 0
  /** 1: picked up by the buyers. */
  open_pick_up: Switch | 0 | 1
  pick_up_id?: number
  /** 0 for none */
  default_delivery: 0 | DeliveryType
  content: ChainBlockFields[]
  relay_type: ChainKind
  goodsList: ({ attrGroups: SoldGroup[]; goods: ChainGoodsFields } & Partial<SupplyTerms>)[]
  /** Products of the mall. */
  goods_id?: { id: number; minimum_num: string }[]
  /** The id of the supplier's offer. Like all fields below, only for a supplier's products. */
  group_call_id?: number
  group_call_attr_type?: 1
  /** The supplier's role at the mall, from the link to the offer. */
  role_id?: number
  /** The offer and the chain's times, as JSON text. */
  form_data?: string
}

export const chainGoodsApi = {
  /** Returns the chain's id. */
  publish: deal<ChainPublishRequest, number>('plugin/relay/api/relay-goods/add'),
  /** Changes a product's description. */
  describe: change<{ relay_id: number; goods_id: number; detail: string; img: GoodsPicture[]; video: string }>(
    'plugin/relay/api/relay-goods/edit',
  ),
}
