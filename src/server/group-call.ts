// 一件代发: a supplier's goods in a chain (chains).
import { type Amount, endpoint } from './endpoint'

/** One kind of a supplier's goods, packed in boxes. */
export interface SuppliedKind {
  id: number
  title: string
  /** Pieces in a box. */
  unit_number: number
  /** What a piece is called: a code, or a word. */
  unit: Amount
  /** Boxes. */
  stock: number
  /** Of a piece. */
  price: Amount
  /** Of a box: what the supplier gets. */
  cost_price: Amount
  attr_type_id: number
  attr_type_title: string
}

export interface SuppliedGoods {
  id: number
  good_name: string
  describe: string
  /** Addresses, with commas between them. */
  imgs: string
  video: string
  sort: number
  attr_types: { id: number; title: string; attrs?: SuppliedKind[] }[]
}

/** A supplier's offer to those who write chains. */
export interface GroupCallActivity {
  id: number
  name: string
  /** What a chain begins with, as JSON text. */
  introduce: string
  start_time: number | string
  user: { id: number; nickname: string; avatar_url: string }
  /** Where the supplier's boxes arrive: a pickup point may be there, too. */
  pickup_location?: { pickup_location_name: string; province: string; city: string; district: string; detail: string }
  distribution: {
    /** 1 the writer hands out, 2 somebody does it for them, 3 the supplier sends each order. */
    type: number
    freight: Amount
    package_mail: Amount
    supply_start_time: number | string
    supply_end_time: number | string
  }
  goods?: SuppliedGoods[]
}

export const groupCallApi = {
  activity: endpoint<{ group_call_role_id: number; activity_id: number }, GroupCallActivity>(
    'plugin/group_call/api/group-call-goods/activity',
  ),
}
