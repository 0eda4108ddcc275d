import type { OfferedCoupon } from './coupon'
import type { Course } from './course'
import { endpoint, type TextCode } from './endpoint'
import type { GoodsBlockItem } from './goods'

export interface SearchBlock {
  /** 2: searches courses instead of products. */
  searchType?: number
  placeholder?: string
  textPosition?: 'left' | 'center' | 'right'
  /** Colour behind the search box. */
  background?: string
  /** Colour of the search box. */
  color?: string
  textColor?: string
  radius?: number | string
}

export interface TabEntry {
  name: string
  /** "home": the tab shows a composed page; "course": the courses of a category. */
  type: TextCode
  /** Without an id the tab shows the home page. */
  url?: { id?: number | string }
}

/** The tabs of a composed page. */
export interface TagBlock {
  search?: SearchBlock & { searchShow: number }
  tabs: { list: TabEntry[]; style?: { color?: string; selColor?: string; background?: string } }
}

export interface Slide {
  picUrl: string
  url: string
  openType?: TextCode
}

/** Slides as wide as the screen, or as cards with their neighbours visible at the sides. */
export const BannerStyle = { wide: 1, cards: 2 } as const

export interface BannerBlock {
  /** `BannerStyle` */
  style: number
  /** In rpx. */
  height: number
  /** 1: a band of colour lies behind pictures as wide as the screen; cards have no space above and below. */
  fill?: number | string
  banners: Slide[]
}

export interface NavLink {
  name: string
  icon: string
  url: string
  openType: TextCode
}

export interface NavBlock {
  navs: NavLink[]
  background?: string
  /** Colour of the captions. */
  color?: string
  rows: number | string
  columns: number | string
}

export interface NoticeBlock {
  icon?: string
  name?: string
  content: string
  background?: string
  textColor?: string
  /** Picture and button of the dialog that shows the whole text; lengths in px. */
  headerUrl?: string
  btnText?: string
  btnWidth?: number | string
  btnHeight?: number
  btnRadius?: number | string
  btnTextColor?: string
  btnColor?: string
}

export interface EmptyBlock {
  /** In rpx. */
  height?: number
  background?: string
}

export interface VideoBlock {
  /** The cover picture. */
  pic_url: string
  url: string
}

export interface ImageTextBlock {
  /** HTML, written by the mall or by a merchant. */
  content?: string
}

export interface ModalBlock {
  /** 1: shown once; otherwise on each visit. */
  times: number
  list: { picUrl: string; link: { url: string; openType: TextCode } }[]
}

/** A coupon of a shop, with some of its products. */
export interface ShopCoupon {
  shopName: string
  productList: { pic_url: string; pro_price: string }[]
  coupon_price: string
  coupon_condition: string
  /** Whether the member has taken it. */
  receive: boolean
}

/** `couponStyle` 1: a strip to look at; 2: a strip to take coupons from; 3: a card for each coupon. */
export type CouponBlock =
  | {
      couponStyle?: 1 | 2
      /** If absent, the page loads the mall's own list. */
      list?: OfferedCoupon[]
    }
  | { couponStyle: 3; list: ShopCoupon[] }

export interface Topic {
  id: number
  title: string
  read_count: number
  cover_pic: string
  /** 0: a small card; 1 and 2: a large one. */
  layout: number | string
}

export interface Headline {
  title: string
  url: string
}

export type TopicBlock =
  | {
      style: 'normal'
      /** 1: shows `logo_1`. */
      count: number
      logo_1: string
      logo_2: string
      icon: string
      topic_list: Headline[]
    }
  | { style: 'list'; topic_list: Topic[] }

export interface GroupGoods {
  id: number
  cover_pic: string
  productName: string
  /** The price in a group, and the price without one. */
  price: string
  original_price: string
  /** Number of members in a group. */
  g_peopleNums: number | string
}

export interface GroupBlock {
  /** If absent, the page loads the mall's own list. */
  list?: GroupGoods[]
}

export interface RubikLink {
  new_link_url: string
  open_type: TextCode
}

/** A link area on the picture, in percent of its width and height. */
export interface RubikArea {
  left: number | string
  top: number | string
  width: number
  height: number
}

export interface RubikPicture extends Partial<RubikArea> {
  /** The mall uses either name. */
  picUrl?: string
  pic_url?: string
  name?: string
  link?: RubikLink
}

/** Pictures beside and above one another, each with a link. */
export interface RubikBlock {
  /** The number of the layout. */
  style: number
  /** In rpx, for layouts without a height of their own. */
  height?: number
  list: RubikPicture[]
  hotspot?: (RubikArea & { name?: string; link: RubikLink })[]
}

export interface GoodsBlock {
  list: GoodsBlockItem[]
  /** 1: large; -1: picture beside the text; 2 and 3: so many columns; 0: a strip that scrolls sideways. */
  listStyle?: number
  /** From 1 to 4. From 3 on, prices are centred. */
  goodsStyle?: number
  showGoodsName?: number
  showGoodsPrice?: number
  showBuyBtn?: number
  /** "pic": a cart icon; otherwise a button with text. */
  buyBtn?: string
  buyBtnPic?: string
  /** 1: filled; 2: outlined; 3 and 4: the same, but round. */
  buyBtnStyle?: number
  buyBtnText?: string
  buttonColor?: string
  /** 1: the picture `goodsTagPicUrl` lies over each product. */
  showGoodsTag?: number
  goodsTagPicUrl?: string
  show_highest_commission?: number
}

/** An endless list of products that the mall selects. */
export interface MoreGoodsBlock {
  /** The `goodsStyle` of a `GoodsBlock`. */
  displayStyle?: number
  productNameBool?: boolean
  priceBool?: boolean
  buyBtnBool?: boolean
  /** 1: a cart; 2: a plus; 3 to 6: buttons with text. */
  buyBtnStyle?: number
  /** A mark on each product. */
  subscriptBool?: boolean
  /** 5: the picture in `subscriptIcon`; 1 to 4: marks of the site. */
  subscriptStyle?: number
  subscriptIcon?: string
}

/** A sale at low prices, limited in time (秒杀). */
export interface SeckillBlock {
  goods?: { img: string; curPrice: string; price: string }[]
  /** In seconds. */
  countdown?: number
  /** Start of the sale, in milliseconds. */
  period?: number
}

export interface Label {
  title: string
  sub_title: string
  /** The first page of the label's products. */
  goods_list: GoodsBlockItem[]
}

export interface LabelBarBlock {
  label_list: Label[]
}

/** The latest purchases of other members, one after the other. */
export interface OrderTickerBlock {
  /** 1: shown. */
  opened: number | string
  /** In rpx. */
  width?: number
  background?: string
  color?: string
  opacity?: number | string
  /** 1: pill-shaped, with a round avatar. */
  type?: number
}

export interface MapBlock {
  /** "31.2,121.5": latitude, longitude. */
  location: string
  /** In rpx, like the paddings. */
  height: number
  paddingX?: number | string
  paddingY?: number | string
  backgroundColor?: string
  backgroundPicUrl?: string
  /** In px. */
  marginTop?: number | string
  marginTopColor?: string
}

export interface CourseBlock {
  list: Course[]
  /** 1: rows; 2: large cards; 3: two columns; 4: a strip that scrolls sideways. */
  listStyle?: number
  courseTagPicUrl?: string
}

/** The settings of each kind of block. */
export interface BlockData {
  tag: TagBlock
  search: SearchBlock
  banner: BannerBlock
  nav: NavBlock
  notice: NoticeBlock
  empty: EmptyBlock
  video: VideoBlock
  'image-text': ImageTextBlock
  modal: ModalBlock
  coupon: CouponBlock
  topic: TopicBlock
  group: GroupBlock
  rubik: RubikBlock
  goods: GoodsBlock
  'label-bar': LabelBarBlock
  'order-bro': OrderTickerBlock
  map: MapBlock
  course: CourseBlock
  moreGoods: MoreGoodsBlock
  seckillSlider: SeckillBlock
  diyHeader: { backgroundCol?: string }
}

export type BlockKind = keyof BlockData

export type PageBlock<Kind extends BlockKind = BlockKind> = { [K in Kind]: { id: K; data: BlockData[K] } }[Kind]

export interface ComposedPage {
  name: string
  /** The blocks from top to bottom. */
  page_data: PageBlock[]
}

/** A page composed from blocks. The id "" stands for the home page. */
export const composedPage = endpoint<{ id: number | string }, ComposedPage>('api/index/index')
