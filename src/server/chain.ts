// 社群接龙: neighbours who buy together (chains).
import { type Amount, change, deal, endpoint, type PageOf } from './endpoint'
import type { Order, OrderSubmitResult } from './order'
import type { PayData } from './payment'
import type { NavLink, Slide } from './page-block'

/** One block of what a chain's writer tells: 1 large pictures, 2 a video, 3 small pictures, 4 text. */
export interface ChainBlock {
  id?: number
  type: 1 | 2 | 3 | 4
  /** Pictures: a list as JSON text, or a single address. */
  content: string
}

/** One kind of a chain's goods; entries stand in the order of the combinations, the first group varying slowest. */
export interface ChainEntry {
  id: number
  price: Amount
  stock: number
  pic_url: string
}

export interface ChainGoodsRecord {
  goods_id: number
  /** 1 the writer's own, 2 the mall's, 3 a supplier's that a group calls for. */
  type: 1 | 2 | 3
  /** 0: none. */
  minimum_num: number
  restriction_status: number
  /** 0: none. */
  restriction_num: number
  attr: ChainEntry[]
  goods?: {
    id: number
    goods_warehouse_id: number
    price: Amount
    goods_stock: number
    /** A list of groups as JSON text. */
    attr_groups: string
    use_attr: number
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

/** What somebody bought in a chain. */
export interface Joining {
  avatar_url: string
  nickname: string
  /** In seconds. */
  created_at: Amount
  detail?: { goods_name: string; num: number; goods_info: { attr_list: { attr_name: string }[] } }[]
}

export interface ChainDelivery {
  /** 1: by courier. */
  open_postage: number
  postage: Amount
  /** From this sum on it costs nothing. */
  postage_free_money: Amount
  /** 1: the buyers fetch their goods. */
  open_pick_up: number
  pick_up_id: number
  /** 1 by courier, 2 fetched, 0 neither. */
  default_delivery: number
}

/** Neighbours who buy together, one after the other. */
export interface ChainRecord extends ChainDelivery {
  id: number
  title: string
  /** 0 not begun, 1 running, 2 ended. */
  status: number
  start_at: string
  end_at: string
  visit_num: number
  order_num: number
  order_user_num: number
  /** Who has written it. */
  user?: { id: number; nickname: string; avatar_url: string; username: string }
  /** Absent once it is deleted. */
  content?: ChainBlock[]
  goodsUnion: ChainGoodsRecord[]
  relayOrders?: Joining[]
}

/** Whose chains are listed. */
export interface ChainWriter {
  nickname: string
  avatar_url: string
  visit_num: number
  order_num: number
}

export interface ChainNews {
  avatar_url: string
  content: string
}

/** A line of the bag that each chain has of its own. */
export interface ChainLine {
  id: number
  goods_id: number
  attr_id: number
  num: number
  minimum_num: number
  restriction_num: number
  restriction_status: number
  attrs: ChainEntry & { goods_id: number; attr?: { attr_name: string }[] }
  goods: { name: string; cover_pic: string; original_price: Amount; goods_stock: number }
}

export interface ChainComment {
  p_id: number
  p_avatar_url: string
  p_name: string
  p_time: string
  p_content: string
  /** Pictures as JSON text. */
  p_img: string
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

/** The mall gives its former price back with the preview. */
export interface ChainBagLine extends ChainOrderLine {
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
  /** Where it is fetched; 0 by courier. */
  store_id: number
  relay_type: number
  user_address_id: number
}

interface Person {
  avatar_url: string
  nickname: string
}

/** An order that was placed in a chain, for either side. */
export interface ChainOrderRecord extends Order {
  /** 1 by courier, 2 fetched. */
  send_type: number
  /** 1: an after-sale case is open. */
  sale_status: number
  token?: string
  mch_id: number
  total_goods_price: string
  /** In seconds. */
  created_at_time?: Amount
  user: Person & { mobile?: string }
  /** A list, or nothing, for goods of the mall. */
  relayOrder?: { relay_type: number; delivery_type: number; pick_code?: string } | []
}

/** What the mall adds to the record of an order that was placed in a chain. */
export interface ChainPart {
  relay: {
    /** The buyer's alone. */
    pick_code?: string
    pickUp?: { name: string; province: string; city: string; county: string; address: string }
    userinfo: Person & { mobile: string }
    relayUser: Person
  }
}

export const chainApi = {
  settings: endpoint<void, { is_enable: number }>('plugin/relay/api/relay-config/setting'),
  news: endpoint<void, ChainNews[]>('plugin/relay/api/relay/scroll-bar'),
  /** What the mall puts over the list. */
  front: endpoint<
    void,
    { banner?: { height: Amount; banners: Slide[] }; icon?: { navs: NavLink[] }; ad?: { opened: number | boolean } }
  >('plugin/relay/api/relay-setting/diy'),
  advertisements: endpoint<void, { times: number; list: { picUrl: string; link?: { url: string } }[] }>(
    'plugin/relay/api/relay-setting/ad',
  ),
  list: endpoint<
    {
      search?: string
      user_id?: number
      /** 2: to copy one of them. */ get_type?: 2
      page: number
      limit: number
    },
    PageOf<ChainRecord> & { info?: ChainWriter }
  >('plugin/relay/api/relay/index'),
  joined: endpoint<{ page: number; limit: number }, PageOf<ChainRecord>>('plugin/relay/api/relay/join'),
  joinings: endpoint<{ relay_id: number; page: number }, PageOf<Joining>>('plugin/relay/api/relay/order-list'),
  detail: endpoint<{ relay_id: number }, ChainRecord>('plugin/relay/api/relay/detail'),
  browse: endpoint<{ relay_id: number }, null>('plugin/relay/api/view/browse'),
  end: change<{ id: number }>('plugin/relay/api/relay/relay-end'),
  remove: change<{ id: number }>('plugin/relay/api/relay/del'),

  bag: endpoint<{ relay_id: number }, { list?: ChainLine[] }>('plugin/relay/api/cart/index'),
  addToBag: change<{ goods_id: number; attr: number; num: number; relay_id: number }>('plugin/relay/api/cart/add'),
  /** 0 takes a line out. */
  modifyBag:
    change<{ goods_id: number; attr: number; num: number; relay_id: number }[]>('plugin/relay/api/cart/modify'),

  comments: endpoint<{ relay_id: number }, { list?: ChainComment[] }>('plugin/relay/api/relay-comment/list'),
  /** Whoever heard no answer looks among the comments. */
  comment: change<{ relay_id: number; content: string; img: string; reply_id?: number }>(
    'plugin/relay/api/relay-comment/add',
  ),
  removeComment: change<{ id: number }>('plugin/relay/api/relay-comment/comment-del'),

  preview: endpoint<
    { list: { mch_id: 0; relay_id: number; goods_list: ChainBagLine[] }[]; user_address_id: number },
    ChainPreview
  >('plugin/relay/api/order/to-submit-order'),
  submit: deal<ChainOrderAsk, OrderSubmitResult>('plugin/relay/api/order/do-submit-order'),
  /** The same address as for other orders, but posted, and with other fields. `queue_id` 0: there is no queue. */
  toPay: endpoint<{ token: string; queue_id: number; order_id: number }, PayData>('api/order/to-pay'),

  /** What the member has bought, or with `is_relay_user` what they have sold. */
  orders: endpoint<
    { status?: number; delivery_type?: 1 | 2; is_relay_user?: 1; page: number; limit: number },
    PageOf<ChainOrderRecord>
  >('plugin/relay/api/order/list'),
  confirm: deal<{ order_id: number }, null>('plugin/relay/api/order/confirm'),
  /** The picture that a buyer shows where they fetch their goods: it says {"pickCode": …}. */
  pickupCode: endpoint<{ id: number }, string>('plugin/relay/api/order/relay-pick-qr-code'),

  /** What a buyer says of one of the mall's goods, as JSON text. */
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
  /** The buyer has shown their code: they have their goods. */
  handOver: deal<{ id: number; pick_code: string }, null>('plugin/relay/api/order/relay-clerk'),
  /** The writer takes an order back. It names one line and means the whole order. */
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

export const TAKEN_BACK = '群接龙自卖商品卖家取消订单'
