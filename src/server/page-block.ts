import type { OfferedCoupon } from './coupon'
import type { Course } from './course'
import { type Amount, endpoint, type Word } from './endpoint'
import type { GoodsBlockItem } from './goods'

export interface SearchBlock {
  /** 2 looks for courses. */
  searchType?: number
  placeholder?: string
  textPosition?: 'left' | 'center' | 'right'
  /** Behind the box. */
  background?: string
  /** Of the box itself. */
  color?: string
  textColor?: string
  radius?: number | string
}

export interface TabEntry {
  name: string
  /** "home" shows a builder page, "course" the courses of a category. */
  type: Word
  /** Without an id it is the home page. */
  url?: { id?: number | string }
}

/** Tabs over the page, each with a page or a list of its own. */
export interface TagBlock {
  search?: SearchBlock & { searchShow: number }
  tabs: { list: TabEntry[]; style?: { color?: string; selColor?: string; background?: string } }
}

export interface Slide {
  picUrl: string
  url: string
  openType?: Word
}

export interface BannerBlock {
  /** 1: as wide as the screen; 2: cards, with the neighbours showing at the sides. */
  style: number
  /** In rpx. */
  height: number
  fill?: Amount
  banners: Slide[]
}

export interface NavLink {
  name: string
  icon: string
  url: string
  openType: Word
}

export interface NavBlock {
  navs: NavLink[]
  background?: string
  /** Of the captions. */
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
  /** The dialog with the whole text: its picture and its button, lengths in px. */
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
  /** The cover. */
  pic_url: string
  url: string
}

export interface ImageTextBlock {
  /** HTML of the mall or of a merchant. */
  content?: string
}

export interface ModalBlock {
  /** 1: shown once; else on every visit. */
  times: number
  opened?: boolean
  list: { picUrl: string; link: { url: string; openType: Word } }[]
}

/** A coupon with some of the goods that a shop gives it for. */
export interface ShopCoupon {
  shopName: string
  productList: { pic_url: string; pro_price: string }[]
  coupon_price: string
  coupon_condition: string
  /** The member has it. */
  receive: boolean
}

/** 1: a strip to look at; 2: one to take from; 3: a card for each. */
export type CouponBlock =
  | {
      couponStyle?: 1 | 2
      /** Without it, the mall's own list is asked for. */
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
      /** 1 selects `logo_1`. */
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
  /** Bought together, and bought alone. */
  price: string
  original_price: string
  /** How many buy together. */
  g_peopleNums: number | string
}

export interface GroupBlock {
  /** Without it, the mall's own list is asked for. */
  list?: GroupGoods[]
}

export interface RubikLink {
  new_link_url: string
  open_type: Word
}

/** A place in the picture cube, in percent of its width and height. */
export interface RubikArea {
  left: number | string
  top: number | string
  width: number
  height: number
}

export interface RubikPicture extends Partial<RubikArea> {
  /** Under either name. */
  picUrl?: string
  pic_url?: string
  name?: string
  link?: RubikLink
}

export interface RubikBlock {
  /** Number of the layout. */
  style: number
  /** In rpx, for layouts without a height of their own. */
  height?: number
  list: RubikPicture[]
  hotspot?: (RubikArea & { name?: string; link: RubikLink })[]
}

export interface GoodsBlock {
  list: GoodsBlockItem[]
  /** 1: one a row; -1: picture beside the text; 2, 3: columns; 0: a strip that scrolls sideways. */
  listStyle?: number
  goodsStyle?: number
  showGoodsName?: number
  showGoodsPrice?: number
  showBuyBtn?: number
  /** "pic", else a button with words. */
  buyBtn?: string
  buyBtnPic?: string
  buyBtnStyle?: number
  buyBtnText?: string
  buttonColor?: string
  showGoodsTag?: number
  goodsTagPicUrl?: string
  show_highest_commission?: number
}

/** Goods without end; which ones, the mall knows. */
export interface MoreGoodsBlock {
  displayStyle?: number
  productNameBool?: boolean
  priceBool?: boolean
  buyBtnBool?: boolean
  /** 1 a cart, 2 a plus, 3 to 6 words. */
  buyBtnStyle?: number
  subscriptBool?: boolean
  /** 5: `subscriptIcon`; below that one of the site's own marks. */
  subscriptStyle?: number
  subscriptIcon?: string
}

export interface SeckillBlock {
  goods?: { img: string; curPrice: string; price: string }[]
  /** In seconds. */
  countdown?: number
  /** When it began, in milliseconds. */
  period?: number
}

export interface Label {
  title: string
  sub_title: string
  /** The first page of its goods. */
  goods_list: GoodsBlockItem[]
}

export interface LabelBarBlock {
  label_list: Label[]
}

export interface OrderBroBlock {
  opened: Amount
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
  /** In rpx, as the paddings. */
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

/** The settings of each kind of block that a page can be built from. */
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
  'order-bro': OrderBroBlock
  map: MapBlock
  course: CourseBlock
  moreGoods: MoreGoodsBlock
  seckillSlider: SeckillBlock
  diyHeader: { backgroundCol?: string }
}

export type BlockKind = keyof BlockData

export type PageBlock<Kind extends BlockKind = BlockKind> = { [K in Kind]: { id: K; data: BlockData[K] } }[Kind]

export interface BuilderPage {
  name: string
  /** Drawn one below the other. */
  page_data: PageBlock[]
}

/** A page built from blocks; "" is the home page. */
export const composedPage = endpoint<{ id: number | string }, BuilderPage>('api/index/index')
