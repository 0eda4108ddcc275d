// 一件代发: suppliers offer products that members sell in their chains.
import { type Amount, posted } from './endpoint'

/** A SKU of a supplier's product, packed in boxes. */
export interface SupplierSku {
  id: number
  title: string
  /** Pieces in a box. */
  unit_number: number
  /** What a piece is called, such as "瓶", or the code of that. */
  unit: number | string
  /** In boxes. */
  stock: number
  /** For a piece. */
  price: Amount
  /** The supplier's share, for a box. */
  cost_price: Amount
  attr_type_id: number
  attr_type_title: string
}

export interface SupplierGoods {
  id: number
  good_name: string
  describe: string
  /** Addresses joined by commas. */
  imgs: string
  video: string
  sort: number
  attr_types: { id: number; title: string; attrs?: SupplierSku[] }[]
}

/** Who delivers a supplier's products. An agent does it for the organiser. */
export const SupplyDelivery = { organiser: 1, agent: 2, supplier: 3 } as const

/** A supplier's offer to organisers of chains. */
export interface SupplierOffer {
  id: number
  name: string
  /** The chain's introduction, as JSON text. */
  introduce: string
  start_time: number | string
  user: { id: number; nickname: string; avatar_url: string }
  /** The supplier's pickup point. It can also serve as the chain's. */
  pickup_location?: { pickup_location_name: string; province: string; city: string; district: string; detail: string }
  distribution: {
    /** `SupplyDelivery` */
    type: number
    freight: Amount
    /** Delivery is free from this sum on. */
    package_mail: Amount
    supply_start_time: number | string
    supply_end_time: number | string
  }
  goods?: SupplierGoods[]
}

export const supplierOfferApi = {
  detail: posted<{ group_call_role_id: number; activity_id: number }, SupplierOffer>(
    'plugin/group_call/api/group-call-goods/activity',
  ),
}
