import { type Amount, change, deal, endpoint, type PageOf, posted } from './endpoint'
import type { WithPassword } from './wallet'

/** The result of a successful grab. */
export interface GrabReceipt {
  /** Identifies the grab. */
  wallet_log_id: number
  /** The sum. */
  granb_money: string
}

interface Grabber {
  avatar_url: string
  nickname: string
}

/** Today's grabs: the time window, the member's chances, and all members' records. */
export interface GrabResult {
  /** Local times. */
  start_time: string
  end_time: string
  /** The grab that the page shows. */
  grab_info?: { money: string; user: Grabber }
  /** The sum that the member has grabbed today. */
  today_already_grab_num: Amount
  /** The member's remaining chances today. */
  user_can_grab_times: number
  /** Members without red packets can't grab. */
  user_red_packet_money: number | string
  grab_list: PageOf<{ id: number; money: string; created_at: string; user: Grabber }>
}

export interface RedPacketShare {
  share: { title: string; image: string; desc: string }
  /** Both go into the shared link. */
  share_key: string
  share_user_id: number
}

/** Red packets are frozen at first. Only activated ones can be given away or converted. */
export interface RedPacketCenter {
  /** Missing for members who have never had any. */
  red_packet_user?: {
    /** Frozen. */
    money: string
    /** Activated, and still there. */
    can_trans_money: string
    /** Already converted or given away. */
    had_trans_money: string
  }
  yesterday_income: number | string
  /** Names of the log's types. */
  type_name_list: Record<string, string>
  /** `exchange_rate` into balance is in percent. `enable_balance` 1 allows it, `enable_transmit` 1 allows gifts. */
  currency?: { exchange_rate: number | string; enable_balance: number; enable_transmit: number }
  /** Fees in percent for converting into balance, and for giving to a member. */
  balance_fee_ratio: number | string
  transfer_fee_ratio: number | string
  red_packet_log: PageOf<{ id: number; type: number; money: string; desc: string; created_at: string }>
}

/** How many of an order's red packets have been activated. Any value but the first two means all. */
export const ActivationStatus = { none: 0, some: 1, all: 2 } as const

/** An order that gave red packets. */
export interface RedPacketGoodsOrder {
  order: { order_no: string; attr_list?: { attr_name: string }[]; num: number; total_price: string }
  /** Missing if the mall has deleted the product. */
  goods?: { cover_pic: string; name: string }
  /** An `ActivationStatus`. */
  activation_status: number
  /** The red packets that the order gave. */
  give_num: Amount
  /** Those that are still frozen, and those that have been activated. */
  can_trans: number | string
  had_trans: number | string
}

export type PacketMove =
  | ({ operate_type: 'transfer'; money: string; to_user_id: string } & WithPassword)
  | ({ operate_type: 'to_balance' | 'to_score'; money: string } & WithPassword)

export const redPacketApi = {
  centre: posted<{ page?: number }, RedPacketCenter>('plugin/red_packet/api/red-packet-user/center'),
  /** The same address as `move`. */
  grab: change<{ operate_type: 'grab' }, GrabReceipt | null>('plugin/red_packet/api/red-packet-user/operate'),
  move: deal<PacketMove, null>('plugin/red_packet/api/red-packet-user/operate'),
  /** `share_key` and `recvie_user_id`, the viewer, are for shared red packets. */
  grabResult: posted<{ page: number; wallet_log_id?: number; share_key?: string; recvie_user_id?: number }, GrabResult>(
    'plugin/red_packet/api/red-packet-user/grab-result',
  ),
  shareInfo: endpoint<{ wallet_log_id: number }, RedPacketShare>('plugin/red_packet/api/red-packet-user/share-info'),
  agreement: endpoint<void, { agreement: string; rules: string }>('plugin/red_packet/api/red-packet-user/agreement'),
}
