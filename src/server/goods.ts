import type { OfferedCoupon } from './coupon'
import { bothWays, endpoint, type PageOf, posted, type TextCode } from './endpoint'

/** One attribute value of a combination. */
export interface Attribute {
  attr_group_id: number
  attr_group_name: string
  attr_id: number
  attr_name: string
}

export interface AttrGroup {
  attr_group_id: number
  attr_group_name: string
  attr_list: { attr_id: number; attr_name: string }[]
}

/** One purchasable combination of attributes. */
export interface Sku {
  id: number
  /** The attribute ids joined by ":" in the order of the groups. */
  sign_id: string
  price: string
  original_price: string
  stock: number
  pic_url: string
  attr_list: Attribute[]
}

export interface Picture {
  pic_url: string
}

export interface Goods {
  id: number
  name: string
  min_price: string
  max_price?: string
  original_price: string
  /** Text of a tag beside the price. */
  price_type?: TextCode
  /** 1: belongs to 智能拼团, group buys that the mall forms itself. */
  is_ai_goods?: number
  /** 1: the page also shows a price of `integral_price` yuan and `score_number` points. */
  is_show_integral_price?: number
  integral_price?: string
  score_number?: number | string
  /** The most that a member earns by recommending the product. */
  max_income?: string | number
  /** Points that the buyer gets. */
  give_score?: number | string
  is_show_sales?: number
  sales: number
  goods_stock: number
  coupon_list: OfferedCoupon[]
  /** 1: there are attributes to choose from. */
  use_attr: number
  attr_groups?: AttrGroup[]
  attr_list: Sku[]
  service_list: string[]
  /** `customer_num` is the number of its products. */
  store?: { logo: string; name: string; customer_num: number; address: string }
  /** The picture of an advertisement, and where it leads. */
  publicity_pic?: string
  publicity_link?: string
  detail: string
  pic_list: Picture[]
  video_url?: string
  cover_pic: string
  /** Whether the product is a favourite of the member. */
  collect: { is_collect: number; collect_id: number }
  goods_source?: string
  app_share_title?: string
  app_share_pic?: string
}

export interface GoodsDetail {
  goods: Goods
  /** The merchant that sells the product; absent for the mall's own products. */
  mchDetail?: { mch_id: number; store_name: string; store_cover_url: string }
  /** 0: the merchant's shop is closed. */
  isOpenPurchase?: number
}

/** The data of a product card. */
export interface GoodsBlockItem {
  id: number
  cat_id?: number
  name: string
  cover_pic: string
  price: string
  original_price?: string
  sales?: number
  give_score?: number | string
  highest_commission?: string | number
}

/** A row of the product list. */
export interface ListedGoods extends GoodsBlockItem {
  goods_stock: number
  unit: string
  video_url?: string
  attr_groups?: AttrGroup[]
}

export interface Brand {
  id: number
  name: string
  cat_id: number
}

export interface Comment {
  avatar: string
  nickname: string
  /** Stars, up to 5. */
  score: number | string
  content: string
  time?: string
  pic_url?: string[]
  reply_content?: string
}

export interface GoodsComment {
  comments: Comment[]
  /** The kinds of reviews; `index` is the `status` to request them with, 0 for all. */
  comment_count: { index: number; name: string; count: number }[]
  good_rate: number | string
}

/** Where a link or poster was shared. Requests of members who open it carry this code as `x-source`. */
export const LinkSource = { home: 1, goodsPoster: 2, goods: 3, topic: 7, card: 7, storeGoods: 8 } as const

export const goodsApi = {
  detail: endpoint<{ id: number; goods_attr_id?: number; activity_id?: number }, GoodsDetail>('api/goods/detail'),
  comments: bothWays(
    endpoint<{ goods_id: number; status?: number; page?: number; limit?: number }, GoodsComment>(
      'api/goods/comments-list',
    ),
  ),
  list: endpoint<
    {
      keyword?: string
      cat_id?: number | ''
      /** A label of a composed page's label bar. */
      label?: string
      brand_id?: number | string
      order_key?: string
      order_by?: string
      page: number
      limit?: number
    },
    PageOf<ListedGoods>
  >('api/goods/list'),
  brands: endpoint<void, Brand[]>('api/brands/list'),
  /** For bookings the mall reads `tyep`. */
  recommend: endpoint<{ page: number; type?: string; tyep?: string }, PageOf<GoodsBlockItem>>('api/goods/recommend'),
  /** `source` is a `LinkSource`. */
  poster: posted<{ goods_id: number; source: number }, { pic_url: string }>('api/goods/poster'),
}
