import { type Amount, atDesk, change, deal, endpoint, type PageOf, posted } from './endpoint'
import type { Order } from './order'
import type { Payout, PayoutType } from './wallet'
import type { CashSetting } from './withdrawal'

/** The category of a shop. */
export interface MerchantKind {
  id: number
  name: string
}

/** A merchant's application or settings. */
export interface MerchantForm {
  realname: string
  mobile: string
  wechat: string
  username: string
  password: string
  /** The name of the shop. */
  name: string
  /** The id of a `MerchantKind`. */
  mch_common_cat_id: number | string
  province_id: number | string
  city_id: number | string
  district_id: number | string
  address: string
  service_mobile: string
  license_img: string
}

export interface MerchantSettings extends MerchantForm {
  id: number
  /** 1: open. */
  status: 0 | 1
  logo: string
  bg_pic_url: { id: 0; pic_url: string }[]
}

/** An application or a shop's settings, as the mall returns them. */
export interface MerchantRecord {
  id: number
  realname: string
  mobile: string
  wechat: string
  /** Some malls leave it out. */
  service_mobile?: string
  mchUser: { username: string; password?: string }
  mch_common_cat_id: number
  /** 1: open. */
  status?: number
  store: {
    id?: number
    name: string
    province_id: number
    city_id: number
    district_id: number
    /** The names of province, city and district. */
    address_str: string
    address: string
    license_img: string
    cover_url?: string
    pic_url?: { pic_url: string }[]
  }
}

/** A member's application for a shop. */
export interface MerchantStatus {
  /** Absent until the member has applied. */
  id?: number
  /** A `ReviewStatus`. */
  review_status?: number
  review_remark?: string
  mchUser?: { admin_login_url: string; username: string; password: string }
}

/** A merchant's figures for today. */
export interface DeskFigures {
  /** The money paid. */
  day_order_pay_price_count?: Amount
  visit_count?: number
  /** The number of paid orders. */
  order_goods_count?: number
  /** The number of pieces paid for. */
  order_pay_count?: number
}

/** The mall's review of a merchant's product. */
export const GoodsReview = { none: 0, pending: 1, refused: 3 } as const

export interface DeskGoods {
  id: number
  cover_pic: string
  name: string
  price: string
  goods_num: number
  /** `status` is a `GoodsReview`. */
  mch_goods?: { status: number; remark?: string }
}

export interface MerchantAssets {
  /** Can be withdrawn. */
  account_money?: string
  /** Not settled yet: the buyers haven't confirmed their goods. */
  not_close_money?: string
  /** Settled. */
  close_money?: string
  /** The terms for fees. */
  desc?: string
}

export interface AccountEntry {
  id?: number
  desc: string
  money: string
  /** A `MoneyDirection`. */
  type: number
  created_at: number | string
}

export interface MerchantPayout {
  id?: number
  type: PayoutType
  price: number | string
  /** A `WithdrawalStatus`. */
  status: number
  created_at: number | string
}

/** The buyer of an order. */
export interface Buyer {
  id: number
  nickname: string
  avatar_url: string
  mobile: string
}

export interface DeskLine {
  id: number
  unit_price: string
  /** The total for all pieces. */
  total_price?: string
  goods_info: { name: string; pic_url: string; num: number; attr_list: { attr_name: string }[] }
  /** A `RefundStatus`. */
  refund_status?: number
}

export interface DeskOrder extends Pick<
  Order,
  | 'id'
  | 'order_no'
  | 'status'
  | 'created_at'
  | 'pay_at'
  | 'remark'
  | 'address'
  | 'express'
  | 'express_no'
  | 'score_deduction_price'
  | 'total_pay_price'
> {
  /** The recipient, who may differ from the buyer. */
  name?: string
  mobile?: string
  coupon_discount_price?: string
  detail?: DeskLine[]
  user_data?: Buyer
}

/** `awaitingReturn` lasts until the merchant has confirmed the goods; in `awaitingMerchant` the refund is due. */
export const DeskRefundStatus = { requested: 1, awaitingReturn: 2, awaitingMerchant: 3, closed: 4 } as const

/** A buyer's refund request. Not every mall sends `is_send`, `is_confirm` and `is_refund`. */
export interface DeskRefund {
  id: number
  order_no: string
  /** A `DeskRefundStatus`. */
  status: number
  /** A `RefundType`. */
  type: number
  /** 1: the buyer already had the goods when asking. */
  is_receipt?: number
  /** 1: the buyer has sent the goods back. */
  is_send?: number
  /** 1: the merchant has received them. */
  is_confirm?: number
  /** 1: the money was paid back. */
  is_refund?: number
  /** The tracking number of the returned goods. */
  express_no?: string
  refund_price: string
  reality_refund_price: string
  /** The `ReturnAddress` that the goods go to. */
  address_id: number
  detail?: DeskLine[]
}

export interface FullDeskRefund extends DeskRefund {
  created_at: number | string
  confirm_at?: number | string
  reason?: string
  remark?: string
  pic_list?: string[]
  express?: string
  user_data?: Buyer
  order?: { score_deduction_price?: string; coupon_discount_price?: string; total_pay_price?: string }
}

interface DeskListAsk {
  page: number
  limit: number
  keyword: string
  /** An `OrderStatus`; -1: all. */
  status: number
  /** A `DeskRefundStatus`; -1: all. */
  refund_status: number
}

/** How an order is shipped: by courier or otherwise. */
export interface OrderShipment {
  order_id: number
  /** 1: by courier. */
  is_express: 0 | 1
  express?: string
  express_no: string
  /** The postcode. */
  express_code: string
  /** The merchant's remark. */
  remarksValue: string
}

/** `yes` confirms the next step of a refund request, such as the return or the payment. */
export const Agreement = { yes: 1, no: 2 } as const

export interface RefundDecision {
  order_refund_id: number
  /** An `Agreement`. */
  is_agree: 1 | 2
  /** A `RefundType`. */
  type: number | string
  refund_price: string
  address_id: number | string
}

/** An address for returned goods. */
export interface ReturnAddress {
  id: number
  name: string
  mobile: string
  address: string
  address_detail: string
}

export interface FullReturnAddress extends Omit<ReturnAddress, 'address'> {
  address: { province: string; city: string; district: string }
  store_id: number
}

/** A merchant in the mall's list. */
export interface ListedMerchant {
  id: number
  /** 1: open. */
  status: number
  store: { name: string; cover_url?: string; description?: string }
  goodsList?: { id: number; goodsWarehouse?: { cover_pic?: string } }[]
}

/** A merchant's shop for shoppers. */
export interface MerchantShop {
  goods_count?: number
  /** The number sold. */
  order_goods_count?: number
  store: {
    name: string
    cover_url?: string
    pic_url?: { pic_url: string }[]
    latitude?: number | string
    longitude?: number | string
    mobile?: string
    description?: string
  }
}

export interface ShopGoods {
  id: number
  name: string
  cover_pic: string
  price: string
  /** The number sold, as text from the mall. */
  sales?: Amount
}

/** New goods of one day. */
export interface NewGoods {
  /** The day. */
  value: string
  goods_list: ShopGoods[]
}

export const ShopGoodsSort = { recommended: 1, price: 3, sales: 4, newest: 5 } as const

export interface ShopGoodsAsk {
  mch_id: string
  page: number
  /** A `ShopGoodsSort`. */
  sort?: number
  /** 1: ascending. */
  price_sort_type?: 0 | 1
  cat_id?: number | ''
  keyword?: string
}

/** A merchant's category. Only those of the second level can be chosen. */
export interface MerchantCategory {
  label: string
  value: number | string
  children?: { label: string; value: number | string; pic_url: string }[]
}

/** Merchants and their shops, for shoppers. */
export const merchantApi = {
  list: posted<
    { sort_type: number; page: number; keyword: string; common_cat_id: number; status: number },
    PageOf<ListedMerchant> & { count: number }
  >('plugin/merchant/api/mch/list'),
  detail: posted<{ id: string }, { detail: MerchantShop }>('plugin/merchant/api/mch/detail'),
  addVisit: posted<{ mch_id: string }, null>('plugin/merchant/api/mch/add-visit'),
  goods: posted<ShopGoodsAsk, PageOf<ShopGoods>>('plugin/merchant/api/goods/index'),
  /** New goods by day, from the address of `goods`. */
  newGoods: posted<ShopGoodsAsk & { sort: typeof ShopGoodsSort.newest }, PageOf<NewGoods>>(
    'plugin/merchant/api/goods/index',
  ),
  goodsCategories: posted<{ mch_id: string }, { list: MerchantCategory[] }>('plugin/merchant/api/goods/mch-cats'),
  categories: posted<void, MerchantKind[]>('plugin/merchant/api/basis/cat-list'),
  /** With `is_goods_audit` 1 the mall reviews goods, with `is_service` 1 shops have a customer service. */
  settings: endpoint<void, { setting?: { desc?: string; is_goods_audit?: number; is_service?: number } }>(
    'plugin/merchant/api/mch/setting',
  ),
  status: posted<void, { mch?: MerchantStatus }>('plugin/merchant/api/mch/merchant-status'),
  application: posted<void, MerchantRecord>('plugin/merchant/api/mch/apply-detail'),
  apply: change<MerchantForm & { is_update_apply: 0 | 1; id: number | '' }>('plugin/merchant/api/mch/apply'),
  login: posted<{ username: string; password: string }, { token: string; mch: { id: number } }>(
    'plugin/merchant/api/mch/login',
  ),
}

/** A merchant's back office. Requests carry the merchant's own login. */
export const deskApi = atDesk({
  figures: posted<void, { detail: DeskFigures }>('plugin/merchant/api/mch/manage-index'),
  shop: posted<void, MerchantRecord>('plugin/merchant/api/mch/store-detail'),
  saveShop: change<MerchantSettings>('plugin/merchant/api/mch/edit'),
  updatePassword: change<{ password: string; confirm_password: string }>('plugin/merchant/api/mch/update-password'),

  goods: posted<{ page: number; status: 0 | 1; is_sold_out: 0 | 1; keyword: string }, PageOf<DeskGoods>>(
    'plugin/merchant/api/goods/index',
  ),
  /** Toggles whether goods are on sale. */
  toggleSale: change<{ id: number }>('plugin/merchant/api/goods/switch-status'),
  /** Asks the mall to review goods before they go on sale. */
  applyForSale: change<{ id: number }>('plugin/merchant/api/goods/apply-status'),
  /** `attr_data`: the changed variants as JSON. */
  saveVariants: change<{ goods_id: number; attr_data: string }>('plugin/merchant/api/goods/goods-attr-save'),

  assets: posted<void, MerchantAssets>('plugin/merchant/api/property/index'),
  accountLog: posted<{ page: number; limit: number }, PageOf<AccountEntry>>('plugin/merchant/api/property/account-log'),
  withdrawals: posted<{ page: number; limit: number }, PageOf<MerchantPayout>>('plugin/merchant/api/property/cash-log'),
  withdrawalSettings: posted<void, CashSetting>('plugin/merchant/api/property/cash-setting'),
  withdraw: deal<Payout & { from?: string }, null>('plugin/merchant/api/property/cash-submit'),

  orders: posted<DeskListAsk & { order_type: 'order' }, PageOf<DeskOrder>>('plugin/merchant/api/order/index'),
  /** Refund requests, from the address of `orders`. */
  refunds: posted<DeskListAsk & { order_type: 'refund_order' }, PageOf<DeskRefund>>('plugin/merchant/api/order/index'),
  order: posted<{ id: number }, { detail: DeskOrder }>('plugin/merchant/api/order/detail'),
  ship: deal<OrderShipment, null>('plugin/merchant/api/order/order-send'),
  /** Removes a completed order from the desk's list. */
  removeOrder: change<{ order_id: number; is_recycle: 1 }>('plugin/merchant/api/order/recycle'),
  refund: posted<{ id: number }, { detail: FullDeskRefund }>('plugin/merchant/api/order/refund-detail'),
  decide: deal<RefundDecision, null>('plugin/merchant/api/order/refund-handle'),
  receiveReturn: deal<{ refund_order_id: number }, null>('plugin/merchant/api/order/shou-huo'),

  returnAddresses: posted<void, ReturnAddress[]>('plugin/merchant/api/mch/refund-address'),
  returnAddress: posted<{ id: number }, FullReturnAddress>('plugin/merchant/api/mch/refund-address-detail'),
  saveReturnAddress: change<ReturnAddress & { store_id: number | '' }>('plugin/merchant/api/mch/save-refund-address'),
  removeReturnAddress: change<{ id: number }>('plugin/merchant/api/mch/refund-address-del', 'GET'),
})
