import { endpoint } from './endpoint'
import type { AttrGroup, Sku } from './goods'
import type { PaymentPayload, PaymentRequest } from './payment'

/** Where the user is; each page has its own value for an unknown place. */
export interface Whereabouts {
  lat: number | string
  lng: number | string
}

/** Goods as the lists of local stores carry them. */
export interface StoreGoods {
  id: number
  price: string
  virtual_sales: number
  goodsWarehouse: { name: string; cover_pic: string; original_price?: string }
  /** 1: there are attributes to choose. */
  use_attr?: number
  attr_groups?: AttrGroup[]
  attr?: Sku[]
  /** Kilometres from the sent position. */
  distance?: number | string
}

/** A store as the lists of stores carry it. */
export interface NearbyStore {
  id: number
  name: string
  logo_img: string
  /** Kilometres from the sent position. */
  distance?: number | string
  virtual_sales: number
  /** 0: resting. */
  open_status?: number
  service_list: string[]
  goods_list: StoreGoods[]
}

/** Local stores: the mall's sub-group "plugin.shop". */
export const shop = {
  doPay: endpoint<PaymentRequest, PaymentPayload>('plugin/o2o_store/api/store-payment/do-pay'),
  /** `renew` 0: done; 1: the buyer's own store needs its data; 2: on to the merchant's goods. */
  order_success: endpoint<{ union_id: number }, { renew: number | string }>('plugin/o2o_store/api/order/success'),
}
