// 社群接龙 (chains): a member offers products to the neighbours, who order one after the other.
import { type Amount, change, deal, endpoint, type PageOf, posted } from './endpoint'
import type { Order, OrderSubmitResult } from './order'
import type { NavLink, Slide } from './page-block'
import type { PayData } from './payment'

export const ChainStatus = { notStarted: 0, running: 1, ended: 2 } as const

/** Who provides the products of a chain. */
export const ChainGoodsType = { organiser: 1, mall: 2, supplier: 3 } as const
export type ChainGoodsType = (typeof ChainGoodsType)[keyof typeof ChainGoodsType]

export const DeliveryType = { courier: 1, pickup: 2 } as const
export type DeliveryType = (typeof DeliveryType)[keyof typeof DeliveryType]

export const BlockType = { largePictures: 1, video: 2, smallPictures: 3, text: 4 } as const
export type BlockType = (typeof BlockType)[keyof typeof BlockType]
export type PictureBlockType = typeof BlockType.largePictures | typeof BlockType.smallPictures

/** A block of a chain's introduction. */
export interface ChainBlock {
  id?: number
  type: BlockType
  /** Pictures: a list as JSON text, or a single address. */
  content: string
}

/** A SKU. The SKUs stand in the order of the attribute combinations, the first group varying slowest. */
export interface ChainSku {
  id: number
  price: Amount
  stock: number
  pic_url: string
}

export interface ChainGoodsRecord {
  goods_id: number
  type: ChainGoodsType
  /** 0: no minimum. */
  minimum_num: number
  /** 1: `restriction_num` limits what a member can buy. */
  restriction_status: number
  /** 0: no limit. */
  restriction_num: number
  attr: ChainSku[]
  goods?: {
    id: number
    goods_warehouse_id: number
    price: Amount
    goods_stock: number
    /** A list of groups as JSON text. */
    attr_groups: string
    /** 1: there are several SKUs. */
    use_attr: number
    /** 1: on sale. */
    status: number
    sort: number
    goodsWarehouse: {
      name: string
      cover_pic: string
      original_price: Amount
      cost_price: Amount
      /** Pictures as JSON text. */
      pic_url: string
      video_url: string
      detail: string
      unit: string
    }
  }
}

/** An order as the chain's page lists it. */
export interface ChainParticipation {
  avatar_url: string
  nickname: string
  /** In seconds. */
  created_at: number | string
  detail?: { goods_name: string; num: number; goods_info: { attr_list: { attr_name: string }[] } }[]
}

export interface ChainDelivery {
  /** 1: delivered by courier. */
  open_postage: number
  postage: Amount
  /** Delivery is free from this sum on. */
  postage_free_money: Amount
  /** 1: picked up by the buyers. */
  open_pick_up: number
  pick_up_id: number
  /** `DeliveryType`, or 0 for none */
  default_delivery: number
}

export interface ChainRecord extends ChainDelivery {
  id: number
  title: string
  /** `ChainStatus` */
  status: number
  start_at: string
  end_at: string
  visit_num: number
  order_num: number
  order_user_num: number
  /** The organiser. */
  user?: { id: number; nickname: string; avatar_url: string; username: string }
  /** Absent once the chain is deleted. */
  content?: ChainBlock[]
  goodsUnion: ChainGoodsRecord[]
  relayOrders?: ChainParticipation[]
}

/** The organiser of the listed chains. */
export interface ChainOrganiser {
  nickname: string
  avatar_url: string
  visit_num: number
  order_num: number
}

export interface ChainNews {
  avatar_url: string
  content: string
}

/** A line of the cart; every chain has a cart of its own. */
export interface ChainCartLine {
  id: number
  goods_id: number
  attr_id: number
  num: number
  minimum_num: number
  restriction_num: number
  restriction_status: number
  attrs: ChainSku & { goods_id: number; attr?: { attr_name: string }[] }
  goods: { name: string; cover_pic: string; original_price: Amount; goods_stock: number }
}

/** A comment, in the fields with `p_`, and the organiser's reply in the others. */
export interface ChainComment {
  p_id: number
  p_avatar_url: string
  p_name: string
  p_time: string
  p_content: string
  /** Pictures as JSON text. */
  p_img: string
  /** 1: there is a reply. */
  has_reply: number
  avatar_url: string
  name: string
  time: string
  content: string
  img: string
}

export interface ChainOrderLine {
  id: number
  goods_attr_id: number
  num: number
  cart_id: number
  minimum_num: number
  restriction_num: number
}

/** The preview returns `original_price` as it was sent. */
export interface ChainPreviewLine extends ChainOrderLine {
  original_price: Amount
  restriction_status: number
  unit: string
}

export interface ChainPreview {
  list: {
    goods_list: {
      id: number
      num: number
      name: string
      cover_pic: string
      attr_list?: { attr_name: string }[]
      goods_attr: { id: number; price: Amount; cover_pic: string }
      form_attr_data: { minimum_num: number; restriction_num: number; original_price: Amount }
    }[]
  }[]
}

export interface ChainOrderAsk {
  list: {
    mch_id: 0
    goods_list: ChainOrderLine[]
    remark: ''
    send_type: 'express' | 'offline'
    delivery: { send_type: 'express' | 'offline' }[]
  }[]
  relay_id: number
  /** The pickup point; 0 if delivered. */
  store_id: number
  /** A `ChainGoodsType`. */
  relay_type: number
  user_address_id: number
}

interface Person {
  avatar_url: string
  nickname: string
}

/** A chain order as lists have it, for its buyer or its seller. */
export interface ChainOrderRecord extends Order {
  /** `DeliveryType` */
  send_type: number
  /** 1: an after-sale case is open. */
  sale_status: number
  /** Asks for the payment data, in `toPay`. */
  token?: string
  mch_id: number
  total_goods_price: string
  /** In seconds. */
  created_at_time?: number | string
  user: Person & { mobile?: string }
  /** `relay_type` is a `ChainGoodsType`, `delivery_type` a `DeliveryType`. Empty or absent for products of the mall. */
  relayOrder?: { relay_type: number; delivery_type: number; pick_code?: string } | []
}

/** What a chain order adds to the order's record. */
export interface ChainOrderExtra {
  relay: {
    /** Only sent to the buyer. */
    pick_code?: string
    pickUp?: { name: string; province: string; city: string; county: string; address: string }
    userinfo: Person & { mobile: string }
    relayUser: Person
  }
}

/** The value of `get_type` that lists the chains which the member can copy. */
export const COPYABLE_CHAINS = 2

export const chainApi = {
  settings: endpoint<void, { is_enable: number }>('plugin/relay/api/relay-config/setting'),
  news: endpoint<void, ChainNews[]>('plugin/relay/api/relay/scroll-bar'),
  /** The banners, icons and advertisements of the home page. */
  front: endpoint<
    void,
    {
      banner?: { height: number | string; banners: Slide[] }
      icon?: { navs: NavLink[] }
      ad?: { opened: number | boolean }
    }
  >('plugin/relay/api/relay-setting/diy'),
  /** With `times` 1 they are shown only once. */
  advertisements: endpoint<void, { times: number; list: { picUrl: string; link?: { url: string } }[] }>(
    'plugin/relay/api/relay-setting/ad',
  ),
  list: endpoint<
    {
      search?: string
      user_id?: number
      get_type?: typeof COPYABLE_CHAINS
      page: number
      limit: number
    },
    PageOf<ChainRecord> & { info?: ChainOrganiser }
  >('plugin/relay/api/relay/index'),
  joined: endpoint<{ page: number; limit: number }, PageOf<ChainRecord>>('plugin/relay/api/relay/join'),
  participations: posted<{ relay_id: number; page: number }, PageOf<ChainParticipation>>(
    'plugin/relay/api/relay/order-list',
  ),
  detail: endpoint<{ relay_id: number }, ChainRecord>('plugin/relay/api/relay/detail'),
  /** Counts a visit. */
  browse: endpoint<{ relay_id: number }, null>('plugin/relay/api/view/browse'),
  end: change<{ id: number }>('plugin/relay/api/relay/relay-end', 'GET'),
  remove: change<{ id: number }>('plugin/relay/api/relay/del', 'GET'),

  cart: endpoint<{ relay_id: number }, { list?: ChainCartLine[] }>('plugin/relay/api/cart/index'),
  addToCart: change<{ goods_id: number; attr: number; num: number; relay_id: number }>('plugin/relay/api/cart/add'),
  /** `num` 0 removes a line. */
  modifyCart:
    change<{ goods_id: number; attr: number; num: number; relay_id: number }[]>('plugin/relay/api/cart/modify'),

  comments: endpoint<{ relay_id: number }, { list?: ChainComment[] }>('plugin/relay/api/relay-comment/list'),
  /** After a lost answer, `comments` shows whether it arrived. */
  comment: change<{ relay_id: number; content: string; img: string; reply_id?: number }>(
    'plugin/relay/api/relay-comment/add',
  ),
  removeComment: change<{ id: number }>('plugin/relay/api/relay-comment/comment-del', 'GET'),

  preview: posted<
    { list: { mch_id: 0; relay_id: number; goods_list: ChainPreviewLine[] }[]; user_address_id: number },
    ChainPreview
  >('plugin/relay/api/order/to-submit-order'),
  submit: deal<ChainOrderAsk, OrderSubmitResult>('plugin/relay/api/order/do-submit-order'),
  /** Other orders use the same address with other fields. `queue_id` is 0 for an order opened from a list. */
  toPay: posted<{ token: string; queue_id: number; order_id: number }, PayData>('api/order/to-pay'),

  /** The member's purchases, or with `is_relay_user` their sales. */
  orders: endpoint<
    { status?: number; delivery_type?: DeliveryType; is_relay_user?: 1; page: number; limit: number },
    PageOf<ChainOrderRecord>
  >('plugin/relay/api/order/list'),
  confirm: deal<{ order_id: number }, null>('plugin/relay/api/order/confirm'),
  /** A QR code with the text {"pickCode": …}. */
  pickupCode: endpoint<{ id: number }, string>('plugin/relay/api/order/relay-pick-qr-code'),

  /** `commentData` is JSON text. Only products of the mall can be reviewed. */
  review: change<{ order_id: number; commentData: string }>('plugin/relay/api/order/comment'),

  couriers: endpoint<void, { list: { name: string; code: string }[] }>('plugin/relay/api/order/express-list'),
  send: deal<
    {
      is_express: 1
      order_id: number
      express_no: string
      mch_id: number
      express: string
      express_code: string
      customer_name: string
      order_detail_id: number[]
    },
    null
  >('plugin/relay/api/order/send'),
  /** Completes a pickup with the buyer's code. */
  handOver: deal<{ id: number; pick_code: string }, null>('plugin/relay/api/order/relay-clerk'),
  /**
   * The seller cancels the whole order, although the request names a single line. `type` and `refund_type` always have
   * these values.
   */
  cancel: deal<
    {
      order_detail_id: number
      type: 1
      is_receipt: 0 | 1
      reason: string
      remark: string
      refund_price: string
      refund_type: 0
      pic_list: []
    },
    null
  >('api/order/do-refund-submit'),
}

/** The reason that marks a refund request as a cancellation by the seller. */
export const CANCELLED_BY_SELLER = '群接龙自卖商品卖家取消订单'
