import type { CartItem } from './cart'
import type { ClerkName, ClerkRecord } from './clerk'
import type { OfferedCoupon } from './coupon'
import { change, deal, endpoint, type PageOf, type Word } from './endpoint'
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
import type { OrderBroBlock, Slide } from './page-block'
import type { BankCard, PaymentPayload, PaymentRequest, PayType } from './payment'

/** Where the user is; each page has its own value for an unknown place. */
export interface Whereabouts {
  lat: number | string
  lng: number | string
}

export type StoreSku = Pick<Sku, 'id' | 'sign_id' | 'price' | 'stock' | 'pic_url'>

/** Goods as the lists of local stores carry them. */
export interface StoreGoods {
  id: number
  price: string
  virtual_sales: number
  goodsWarehouse: { name: string; cover_pic: string; original_price?: string }
  /** 1: there are attributes to choose. */
  use_attr?: number
  attr_groups?: AttrGroup[]
  /** The goods' entries, under either name. */
  attr?: StoreSku[]
  attr_list?: StoreSku[]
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

/** A favourite of the member. */
export interface FavouriteStore extends Omit<NearbyStore, 'open_status' | 'goods_list'> {
  /** 1: open. */
  operate_status: number
}

/** A store as its own page shows it. */
export interface StoreRecord {
  store_bg: string
  banner_list: (Slide & { goodsId?: number })[]
  banner_style?: number
  /** 320 when there is none. */
  banner_height?: number
  group_goods_list: { name: string; list: StoreGoods[] }[]
  coupon_list: OfferedCoupon[]
  store_data: {
    name: string
    logo_img: string
    announcement: string
    virtual_sales: number
    /** 0: resting. */
    open_status: number
    service_list: string[]
    /** 1: a favourite of the member. */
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

/** A store's own kind of goods. */
export interface StoreShelf {
  id: number
  name: string
}

/** One line of a store cart. */
export interface StoreCartLine extends CartItem {
  store_id: number
  goods: CartItem['goods'] & { virtual_sales?: number }
}

/** Everything that a member has put into the carts of one store. */
export interface StoreCartGroup {
  id: number
  name: string
  list: StoreCartLine[]
}

export interface StoreGoodsDetail {
  /** `is_able_to_buy` 0: not for sale. */
  goods: Goods & { is_able_to_buy?: number }
  store?: { id: number; name: string; mobile: string; virtual_sales?: number }
  /** Goods sold alongside. */
  recommend_list?: StoreGoods[]
}

/** How the buyer gets the goods: "express" to the address, "offline" at the store. */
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

/** In lists the seller stands under `store`, as long as the store is there. */
export interface StoreOrder extends Order {
  store?: { name: string; logo_img: string }
}

export interface StoreOrderDetail {
  /** `send_type` 1: picked up at the store, against the code of `offline_qrcode`. */
  detail: Order & { offline_qrcode?: string }
  store?: { id: number; name: string; logo_img: string; mobile: string; offline_address: string }
}

/** What is paid at a store's counter: its cashier goods, for an amount that the buyer types. */
export interface CashierAsk extends OrderAsk {
  money: string
  user_address_id: 0
}

export interface CashierPreview extends Pick<OrderPreview, 'list' | 'currency_list' | 'score_enable' | 'total_price'> {
  to_pay: {
    supportPayTypes: PayType[]
    union_id: number
    is_pay_password: number
    pay_password_status: number
    fast_card: (Pick<BankCard, 'bank' | 'bank_card_no' | 'icon'> & { card_id: number })[]
    balance_proctect_name: string
    consumption_protect_name: string
  }
}

/** In the whole tree it carries those below it. */
export interface StoreCategory {
  id: number
  name: string
  pic_url: string
  children?: StoreCategory[]
}

/** The home of local life, with one page of the stores nearby. */
export interface LocalHome {
  banner_list?: { picUrl: string; goodsId?: number; shopId?: number }[]
  /** Heights are halves: twice as many rpx are meant. */
  swiperHeight?: number
  /** The way to a store of one's own; shown when `bgImgIsShow` is on. */
  bgImg?: string
  bg_height?: number
  bgImgIsShow?: number
  recommend_goods_list?: StoreGoods[]
  recommend_store_list?: NearbyStore[]
  store_list?: NearbyStore[]
  /** Title of the page. */
  store_diy_name?: string
  ad_open_list?: { is_open: number; list: { picUrl: string; link?: { url: string; openType?: Word } }[] }
  order_broadcast?: OrderBroBlock
}

/** What it takes to open a store of one's own. */
export interface StoreJoinInfo {
  /** 1: one of the goods of `list` is to be bought first; `status` stays 0 until then. */
  is_buy: number
  status: number
  list: StoreGoods[]
  /** Agreements as HTML: of the landing and of the application. */
  register_agree: string
  enter_agree: string
  /** 1: the application wants these pictures. */
  upload_license: number | ''
  upload_idcard: number | ''
}

/** Where the store's owner looks after it. */
export interface StoreAccount {
  url?: string
  username?: string
  password?: string
}

export interface StoreJoinState extends StoreAccount {
  /** -99 never applied, -2 expired, -1 refused, 0 in review, 1 valid. */
  status: number
  /** 1: the package has been paid. */
  join_status?: number
  /** 3: no end. */
  validity_type?: number
  validity_end?: string
}

export interface StoreReviewState extends StoreAccount {
  /** -99 never applied, -1 refused, 0 in review, else approved. */
  status: number
  /** Why it was refused. */
  callback?: string
}

export interface StoreApplication {
  manage: string
  mobile: string
  name: string
  c_id: number | ''
  province_id: number | ''
  city_id: number | ''
  district_id: number | ''
  /** These texts are those of the place on the map, whatever region was chosen. */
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

/** Local stores: the mall's sub-group "plugin.shop". */
export const storeApi = {
  detail: endpoint<{ id: number } & Whereabouts, StoreRecord>('plugin/o2o_store/api/store/index'),
  allGoods: endpoint<
    { id: number; page: number },
    { goods_list: StoreGoods[]; category_list: StoreShelf[]; pagination: { page_count: number } }
  >('plugin/o2o_store/api/store/all-goods'),
  goodsInCategory: endpoint<{ id: number; c_id: number }, { goods_list: StoreGoods[]; child_list: StoreShelf[] }>(
    'plugin/o2o_store/api/store/goods',
  ),
  addFavourite: change<{ store_id: number }>('plugin/o2o_store/api/store/collect'),
  removeFavourite: change<{ store_id: number }>('plugin/o2o_store/api/store/cancel'),
  /** The real mall puts the page beside `data`. */
  favourites: endpoint<Whereabouts & { type: 1; page: number }, PageOf<FavouriteStore>>(
    'plugin/o2o_store/api/collect/index',
  ),
  nearbyGoods: endpoint<Whereabouts, { data: { goods_list: StoreGoods[] } }>('plugin/o2o_store/api/index/goods'),
  goods: endpoint<{ id: number }, StoreGoodsDetail>('plugin/o2o_store/api/goods/detail'),
  /** Some malls tell only here who sells the goods. */
  comments: endpoint<{ goods_id: number }, GoodsComment & Omit<StoreGoodsDetail, 'goods'>>(
    'plugin/o2o_store/api/goods/comments-list',
  ),
  /** `id` is a store's; empty text: the lines of all stores. */
  cart: endpoint<{ id: number | '' }, { list: StoreCartLine[] }>('plugin/o2o_store/api/cart/store-index'),
  carts: endpoint<Whereabouts, { list: StoreCartGroup[] }>('plugin/o2o_store/api/cart/index'),
  addToCart: change<{ goods_id: number; attr: number; num: number; mch_id: 0 }>('plugin/o2o_store/api/cart/add'),
  cartRecommended: endpoint<{ page: number }, PageOf<GoodsBlockItem>>('plugin/o2o_store/api/cart/recommend'),
  preview: endpoint<StoreOrderAsk, StoreOrderPreview>('plugin/o2o_store/api/order/to-submit-order'),
  submit: deal<OrderSubmitAsk & Whereabouts, OrderSubmitResult>('plugin/o2o_store/api/order/do-submit-order'),
  orders: endpoint<OrderListAsk, PageOf<StoreOrder>>('plugin/o2o_store/api/order/list'),
  order: endpoint<{ id: number }, StoreOrderDetail>('plugin/o2o_store/api/order/detail'),
  recommended: endpoint<{ page: number; type?: string }, PageOf<GoodsBlockItem>>(
    'plugin/o2o_store/api/order/recommend',
  ),
  counter: endpoint<
    { store_id: number },
    { data: { store_data: { logo_img: string; name: string }; goods_attr_id: number; id: number } }
  >('plugin/o2o_store/api/cashier/index'),
  counterPreview: endpoint<CashierAsk, CashierPreview>('plugin/o2o_store/api/cashier/to-submit-order'),
  /** Makes the order and pays it in one go. */
  payAtCounter: deal<CashierAsk & { pay_type: PayType; transaction_password?: string }, PaymentPayload>(
    'plugin/o2o_store/api/cashier-payment/do-pay',
  ),
  pay: deal<PaymentRequest, PaymentPayload>('plugin/o2o_store/api/store-payment/do-pay'),
  /** `renew` 0: done; 1: the buyer's own store needs its data; 2: on to the merchant's goods. */
  paidPage: endpoint<{ union_id: number }, { renew: number }>('plugin/o2o_store/api/order/success'),
  /** `parent_id` 0: the top categories. */
  categories: endpoint<{ parent_id: number | string; page: 1; limit: number }, PageOf<StoreCategory>>(
    'plugin/o2o_store/api/store-classify/list',
  ),
  allCategories: endpoint<void, StoreCategory[]>('plugin/o2o_store/api/store-classify/list-all'),
  home: endpoint<Whereabouts & { page?: number }, { data: LocalHome }>('plugin/o2o_store/api/index/index'),
  nearbyStores: endpoint<Whereabouts, { data: { store_list?: NearbyStore[] } }>('plugin/o2o_store/api/index/store'),
  storesInCategory: endpoint<
    Whereabouts & { c_id: number | string; page?: number },
    { data: { store_list?: NearbyStore[] }; page_count?: number }
  >('plugin/o2o_store/api/index/category-store'),
  /** GET: the words that the member has searched for. */
  searchedWords: endpoint<void, { data: { key_word_list: { key_word: string }[] } }>(
    'plugin/o2o_store/api/index/search',
  ),
  /** POST at the same address: goods that are found. */
  findGoods: endpoint<Whereabouts & { type: 2; key_word: string }, { list: StoreGoods[] }>(
    'plugin/o2o_store/api/index/search',
  ),
  /** The same for stores. */
  findStores: endpoint<Whereabouts & { type: 1; key_word: string }, { list: NearbyStore[] }>(
    'plugin/o2o_store/api/index/search',
  ),
  forgetSearches: change<void>('plugin/o2o_store/api/index/empty-search'),
  /** GET: what joining takes. */
  joinTerms: endpoint<void, { data: StoreJoinInfo }>('plugin/o2o_store/api/store/join'),
  /** POST at the same address: the application. */
  apply: change<StoreApplication>('plugin/o2o_store/api/store/join'),
  joinState: endpoint<void, StoreJoinState>('plugin/o2o_store/api/join/index'),
  reviewState: endpoint<void, StoreReviewState>('plugin/o2o_store/api/store/status'),
  /** POST: somebody says that they are a store's clerk. */
  registerClerk: change<ClerkName, { check_id: number }>('plugin/o2o_store/api/check/login'),
  /** GET at the same address: whether they have. */
  clerkState: endpoint<void, { check_id: number }>('plugin/o2o_store/api/check/login'),
  /** The store's clerk, and the orders that they have written off. */
  clerkRecord: endpoint<
    { page: number },
    ClerkRecord & { avatar_url?: string } & PageOf<{
        order: Pick<Order, 'order_no' | 'total_pay_price'>
        check_time: string
      }>
  >('plugin/o2o_store/api/check/index'),
}
