import { deal, endpoint, type PageOf, posted } from './endpoint'
import type { Goods } from './goods'
import type {
  Order,
  OrderAsk,
  OrderLine,
  OrderPreview,
  OrderSubmitAsk,
  OrderSubmitPart,
  OrderSubmitResult,
  PreviewPart,
} from './order'

/** The code with which a booking is redeemed at the store. */
export interface ClerkCode {
  /** The picture's address. */
  pick_code_ercode: string
  pick_code: string
  store?: { name: string; mobile: string; address: string }
  /** The booking's contact. */
  person?: { name: string; mobile: string }
}

/** A service in a list. */
export interface ServiceCard {
  goods_id: number
  name: string
  cover_pic: string
  price: string
}

/** A service that can be booked at a store. */
export interface Service extends Omit<Goods, 'store'> {
  unit?: string
  store?: { id: number; cover_url: string; name: string; goods_num: number; address: string }
}

export const ServiceType = { atStore: 1, atHome: 2 } as const

/** A way in which a service is given. */
export interface ServiceWay {
  text: string
  /** A `ServiceType`; the mall may have others. */
  type: number
}

export interface BookingStore {
  id: number
  name: string
  province: string
  city: string
  district: string
  address: string
  distance: string
}

/** A question that a store asks about a booking. */
export interface BookingField {
  /** "text", "date" or "radio". Stores may send others. */
  key: string
  name: string
  hint?: string
  /** The first and last possible date. */
  min?: string
  max?: string
  /** The options of a "radio". */
  list?: { label: string }[]
  default?: string
  is_required?: number
  /** The answer. */
  value?: string
}

/** Decimal degrees. */
interface Position {
  latitude: string
  longitude: string
}

export interface BookingAsk extends OrderAsk, Position {
  /** A `ServiceType`. */
  type?: number
}

export interface BookingPreview extends OrderPreview {
  list: (PreviewPart & { goods_list?: { form?: BookingField[] }[] })[]
}

export interface BookingSubmitAsk extends OrderSubmitAsk {
  list: (OrderSubmitPart & { goods_list: (OrderLine & { form?: BookingField[] })[]; store_id: number })[]
  /** A `ServiceType`. */
  type?: number
  /** The post that led to the service. */
  content_id?: string
}

/** The `send_type` of a booking. Every value but `atHome` means the store. */
export const BookingPlace = { atHome: 0, atStore: 1 } as const

export interface BookingOrder extends Order {
  store?: { id: number; name: string; mobile: string; address: string; logo_img: string }
  /** Empty without questions. */
  order_form?: { goods_list?: { form?: BookingField[] }[] }
}

export const bookingApi = {
  service: endpoint<{ goods_id: number }, { list: Service }>('plugin/booking/api/goods/detail'),
  services: endpoint<{ cat_id?: ''; keyword?: string; page: number; limit?: number }, PageOf<ServiceCard>>(
    'plugin/booking/api/goods/list',
  ),
  ways: endpoint<{ goods_id: string }, ServiceWay[]>('plugin/booking/api/goods/goods-type'),
  /** The nearest store comes first. */
  stores: endpoint<{ goods_id: string } & Position, { list: BookingStore[] }>('plugin/booking/api/booking/store-list'),
  preview: posted<BookingAsk, BookingPreview>('plugin/booking/api/order/order-preview'),
  submit: deal<BookingSubmitAsk, OrderSubmitResult>('plugin/booking/api/order/order-submit'),
  order: endpoint<{ id: number }, { detail: BookingOrder }>('plugin/booking/api/order-list/detail'),
  code: endpoint<{ id: number }, ClerkCode>('plugin/booking/api/order-list/clerk-code'),
  /** Redeems a booking's code, as a clerk. */
  redeem: deal<{ code: string; remark: '' }, null>('plugin/booking/api/order-list/clerk'),
}
