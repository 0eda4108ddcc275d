import type { CartItem } from './cart'
import type { ClerkName, ClerkRecord } from './clerk'
import type { OfferedCoupon } from './coupon'
import { change, deal, endpoint, type PageOf, posted, type TextCode } from './endpoint'
import type { AttrGroup, Goods, GoodsBlockItem, GoodsComment, Sku } from './goods'
import type {
  Order,
  OrderAsk,
  OrderListAsk,
  OrderPreview,
  OrderStorePart,
  OrderSubmitAsk,
  OrderSubmitResult,
  PreviewPart,
} from './order'
import type { OrderTickerBlock, Slide } from './page-block'
import type { BankCard, PaymentPayload, PaymentRequest, PayType } from './payment'

/** The user's position. Each page has its own fixed value for an unknown one. */
export interface Whereabouts {
  lat: number | string
  lng: number | string
}

export type StoreSku = Pick<Sku, 'id' | 'sign_id' | 'price' | 'stock' | 'pic_url'>

/** A product in lists of local stores. */
export interface StoreGoods {
  id: number
  price: string
  /** The number sold. */
  virtual_sales: number
  goodsWarehouse: { name: string; cover_pic: string; original_price?: string }
  /** 1: there are attributes to choose from. */
  use_attr?: number
  attr_groups?: AttrGroup[]
  /** Both names occur for the SKUs. */
  attr?: StoreSku[]
  attr_list?: StoreSku[]
  /** Kilometres from the sent position. */
  distance?: number | string
}

/** A store in lists. */
export interface NearbyStore {
  id: number
  name: string
  logo_img: string
  /** Kilometres from the sent position. */
  distance?: number | string
  virtual_sales: number
  /** 0: closed now. */
  open_status?: number
  service_list: string[]
  goods_list: StoreGoods[]
}

export interface FavouriteStore extends Omit<NearbyStore, 'open_status' | 'goods_list'> {
  /** 1: open. */
  operate_status: number
}

/** A store's own page. */
export interface StoreRecord {
  store_bg: string
  banner_list: (Slide & { goodsId?: number })[]
  banner_style?: number
  /** Default: 320. */
  banner_height?: number
  group_goods_list: { name: string; list: StoreGoods[] }[]
  coupon_list: OfferedCoupon[]
  store_data: {
    name: string
    logo_img: string
    announcement: string
    virtual_sales: number
    /** 0: closed now. */
    open_status: number
    service_list: string[]
    is_collect: number
    share_title?: string
    share_images?: string
    latitude: number | string
    longitude: number | string
    province: string
    city: string
    district: string
    address: string
    /** Kilometres from the sent position. */
    distance?: number | string
    mobile: string
    store_images: string[]
    content: string
    category_name: string
    open_time: string
    close_time: string
  }
}

/** A category of a store's products. */
export interface StoreGoodsCategory {
  id: number
  name: string
}

export interface StoreCartLine extends CartItem {
  store_id: number
  goods: CartItem['goods'] & { virtual_sales?: number }
}

/** The cart of one store. */
export interface StoreCartGroup {
  id: number
  name: string
  list: StoreCartLine[]
}

export interface StoreGoodsDetail {
  /** `is_able_to_buy` 0: not on sale now. */
  goods: Goods & { is_able_to_buy?: number }
  store?: { id: number; name: string; mobile: string; virtual_sales?: number }
  /** Related products. */
  recommend_list?: StoreGoods[]
}

/** `value` is "express" for delivery or "offline" for pickup at the store. */
export interface DeliveryMode {
  name: string
  value: string
}

type WithMode<Part> = Part & { delivery: { send_type: string }[] }

export interface StoreOrderAsk extends OrderAsk, Whereabouts {
  list: WithMode<OrderStorePart>[]
}

export interface StoreOrderPreview extends OrderPreview {
  list: (PreviewPart & { delivery: { send_type_list?: DeliveryMode[] } })[]
  store: {
    id: number
    name: string
    logo_img: string
    province: string
    city: string
    district: string
    address: string
    latitude: number | string
    longitude: number | string
  }
}

/** `store` is missing if the store no longer exists. */
export interface StoreOrder extends Order {
  store?: { name: string; logo_img: string }
}

/** `send_type` of a store's orders. */
export const StoreSendType = { delivery: 0, pickup: 1 } as const

export interface StoreOrderDetail {
  /** `send_type` is a `StoreSendType`. `offline_qrcode` is the code for pickup. */
  detail: Order & { offline_qrcode?: string }
  store?: { id: number; name: string; logo_img: string; mobile: string; offline_address: string }
}

/** A payment at a store's counter: one product, and the price that the buyer has typed. */
export interface CounterAsk extends OrderAsk {
  money: string
  user_address_id: 0
}

export interface CounterPreview extends Pick<OrderPreview, 'list' | 'currency_list' | 'score_enable' | 'total_price'> {
  to_pay: {
    supportPayTypes: PayType[]
    union_id: number
    /** 1: the member has set a payment password. */
    is_pay_password: number
    /** 1: the password is asked for. */
    pay_password_status: number
    fast_card: (Pick<BankCard, 'bank' | 'bank_card_no' | 'icon'> & { card_id: number })[]
    balance_proctect_name: string
    consumption_protect_name: string
  }
}

/** `children` comes with the whole tree only. */
export interface StoreCategory {
  id: number
  name: string
  pic_url: string
  children?: StoreCategory[]
}

/** The home page of local stores, with one page of nearby stores. */
export interface LocalHome {
  banner_list?: { picUrl: string; goodsId?: number; shopId?: number }[]
  /** Heights are in units of 2 rpx. */
  swiperHeight?: number
  /** The banner for opening a store. Shown if `bgImgIsShow` is 1. */
  bgImg?: string
  bg_height?: number
  bgImgIsShow?: number
  recommend_goods_list?: StoreGoods[]
  recommend_store_list?: NearbyStore[]
  store_list?: NearbyStore[]
  /** The page's title. */
  store_diy_name?: string
  ad_open_list?: { is_open: number; list: { picUrl: string; link?: { url: string; openType?: TextCode } }[] }
  order_broadcast?: OrderTickerBlock
}

/** The conditions for opening a store. */
export interface StoreJoinInfo {
  /** 1: members have to buy a product of `list` first. `status` is 0 until then. */
  is_buy: number
  status: number
  list: StoreGoods[]
  /** HTML: the agreement on the first page, and the one of the application. */
  register_agree: string
  enter_agree: string
  /** 1: the application needs these pictures. */
  upload_license: number | ''
  upload_idcard: number | ''
}

/** The owner's login to the store's back office. */
export interface StoreAccount {
  url?: string
  username?: string
  password?: string
}

/** The member's store application. `expired` exists in `StoreJoinState` only. */
export const StoreStatus = { neverApplied: -99, expired: -2, refused: -1, inReview: 0, approved: 1 } as const

/** Any other value has an end date. */
export const ValidityType = { endless: 3 } as const

export interface StoreJoinState extends StoreAccount {
  /** A `StoreStatus`. */
  status: number
  /** 1: the package has been paid. */
  join_status?: number
  /** A `ValidityType`. */
  validity_type?: number
  validity_end?: string
}

export interface StoreReviewState extends StoreAccount {
  /** A `StoreStatus`. Any other value means approved. */
  status: number
  /** The reason for a refusal. */
  callback?: string
}

export interface StoreApplication {
  /** The manager's name. */
  manage: string
  mobile: string
  /** The store's name. */
  name: string
  /** The id of a `StoreCategory`. */
  c_id: number | ''
  province_id: number | ''
  city_id: number | ''
  district_id: number | ''
  /** These texts come from the place on the map. They may differ from the ids. */
  province: string
  city: string
  district: string
  address: string
  license_img: string
  id_card_front_img: string
  id_card_back_img: string
  lat: number | string
  lng: number | string
}

/** What follows the payment of an order: some products open or extend a store. */
export const StorePaidStep = { orders: 0, application: 1, storeRights: 2 } as const

/** What a search finds. */
export const StoreSearch = { stores: 1, goods: 2 } as const

/** Local stores. */
export const storeApi = {
  detail: endpoint<{ id: number } & Whereabouts, StoreRecord>('plugin/o2o_store/api/store/index'),
  allGoods: endpoint<
    { id: number; page: number },
    { goods_list: StoreGoods[]; category_list: StoreGoodsCategory[]; pagination: { page_count: number } }
  >('plugin/o2o_store/api/store/all-goods'),
  goodsInCategory: endpoint<
    { id: number; c_id: number },
    { goods_list: StoreGoods[]; child_list: StoreGoodsCategory[] }
  >('plugin/o2o_store/api/store/goods'),
  addFavourite: change<{ store_id: number }>('plugin/o2o_store/api/store/collect'),
  removeFavourite: change<{ store_id: number }>('plugin/o2o_store/api/store/cancel'),
  /** The list, a `PageOf<FavouriteStore>`, stands beside `data`. */
  favourites: endpoint<Whereabouts & { type: 1; page: number }, null>('plugin/o2o_store/api/collect/index'),
  nearbyGoods: endpoint<Whereabouts, { data: { goods_list: StoreGoods[] } }>('plugin/o2o_store/api/index/goods'),
  goods: endpoint<{ id: number }, StoreGoodsDetail>('plugin/o2o_store/api/goods/detail'),
  /** Some malls send `store` only here. */
  comments: endpoint<{ goods_id: number }, GoodsComment & Omit<StoreGoodsDetail, 'goods'>>(
    'plugin/o2o_store/api/goods/comments-list',
  ),
  /** `id` is a store's id, or '' for the lines of all stores. */
  cart: endpoint<{ id: number | '' }, { list: StoreCartLine[] }>('plugin/o2o_store/api/cart/store-index'),
  carts: endpoint<Whereabouts, { list: StoreCartGroup[] }>('plugin/o2o_store/api/cart/index'),
  addToCart: change<{ goods_id: number; attr: number; num: number; mch_id: 0 }>('plugin/o2o_store/api/cart/add'),
  cartRecommended: endpoint<{ page: number }, PageOf<GoodsBlockItem>>('plugin/o2o_store/api/cart/recommend'),
  preview: posted<StoreOrderAsk, StoreOrderPreview>('plugin/o2o_store/api/order/to-submit-order'),
  submit: deal<OrderSubmitAsk & Whereabouts, OrderSubmitResult>('plugin/o2o_store/api/order/do-submit-order'),
  orders: posted<OrderListAsk, PageOf<StoreOrder>>('plugin/o2o_store/api/order/list'),
  order: posted<{ id: number }, StoreOrderDetail>('plugin/o2o_store/api/order/detail'),
  recommended: endpoint<{ page: number; type?: string }, PageOf<GoodsBlockItem>>(
    'plugin/o2o_store/api/order/recommend',
  ),
  counter: endpoint<
    { store_id: number },
    { data: { store_data: { logo_img: string; name: string }; goods_attr_id: number; id: number } }
  >('plugin/o2o_store/api/cashier/index'),
  counterPreview: posted<CounterAsk, CounterPreview>('plugin/o2o_store/api/cashier/to-submit-order'),
  /** Places the order and pays it. */
  payAtCounter: deal<CounterAsk & { pay_type: PayType; transaction_password?: string }, PaymentPayload>(
    'plugin/o2o_store/api/cashier-payment/do-pay',
  ),
  pay: deal<PaymentRequest, PaymentPayload>('plugin/o2o_store/api/store-payment/do-pay'),
  /** The page to open after a payment. `renew` is a `StorePaidStep`. */
  paidPage: posted<{ union_id: number }, { renew: number }>('plugin/o2o_store/api/order/success'),
  /** `parent_id` is 0 for the top categories. */
  categories: posted<{ parent_id: number | string; page: 1; limit: number }, PageOf<StoreCategory>>(
    'plugin/o2o_store/api/store-classify/list',
  ),
  allCategories: endpoint<void, StoreCategory[]>('plugin/o2o_store/api/store-classify/list-all'),
  home: endpoint<Whereabouts & { page?: number }, { data: LocalHome }>('plugin/o2o_store/api/index/index'),
  nearbyStores: endpoint<Whereabouts, { data: { store_list?: NearbyStore[] } }>('plugin/o2o_store/api/index/store'),
  storesInCategory: endpoint<
    Whereabouts & { c_id: number | string; page?: number },
    { data: { store_list?: NearbyStore[] }; page_count?: number }
  >('plugin/o2o_store/api/index/category-store'),
  /** The member's search words. */
  searchedWords: endpoint<void, { data: { key_word_list: { key_word: string }[] } }>(
    'plugin/o2o_store/api/index/search',
  ),
  /** Finds products. */
  findGoods: posted<Whereabouts & { type: typeof StoreSearch.goods; key_word: string }, { list: StoreGoods[] }>(
    'plugin/o2o_store/api/index/search',
  ),
  /** Finds stores. */
  findStores: posted<Whereabouts & { type: typeof StoreSearch.stores; key_word: string }, { list: NearbyStore[] }>(
    'plugin/o2o_store/api/index/search',
  ),
  forgetSearches: change<void>('plugin/o2o_store/api/index/empty-search', 'GET'),
  joinTerms: endpoint<void, { data: StoreJoinInfo }>('plugin/o2o_store/api/store/join'),
  apply: change<StoreApplication>('plugin/o2o_store/api/store/join'),
  joinState: endpoint<void, StoreJoinState>('plugin/o2o_store/api/join/index'),
  reviewState: endpoint<void, StoreReviewState>('plugin/o2o_store/api/store/status'),
  /** Registers the member as a store's clerk. */
  registerClerk: change<ClerkName, { check_id: number }>('plugin/o2o_store/api/check/login'),
  /** Whether the member is registered. */
  clerkState: endpoint<void, { check_id: number }>('plugin/o2o_store/api/check/login'),
  /** The clerk, and the orders they have redeemed. */
  clerkRecord: endpoint<
    { page: number },
    ClerkRecord & { avatar_url?: string } & PageOf<{
        order: Pick<Order, 'order_no' | 'total_pay_price'>
        check_time: string
      }>
  >('plugin/o2o_store/api/check/index'),
}
