import { type Amount, change, deal, endpoint, type PageOf } from './endpoint'
import type { Guarded } from './wallet'

/** What a successful grab brings. */
export interface GrabReceipt {
  wallet_log_id: number
  granb_money: string
}

interface Grabber {
  avatar_url: string
  nickname: string
}

/** How the day's grabbing stands, with the records of it. */
export interface GrabResult {
  /** Today's window, as local times. */
  start_time: string
  end_time: string
  /** The grab that is being shown. */
  grab_info?: { money: string; user: Grabber }
  today_already_grab_num: Amount
  user_can_grab_times: number
  /** Only who has red packets left can grab. */
  user_red_packet_money: number | string
  grab_list: PageOf<{ id: number; money: string; created_at: string; user: Grabber }>
}

export interface RedPacketShare {
  share: { title: string; image: string; desc: string }
  /** Links carry both: the packet's key and who shares it. */
  share_key: string
  share_user_id: number
}

/** Red packets come frozen; some are activated with time, and only those can be moved. */
export interface RedPacketCenter {
  /** Absent until the member gets the first. */
  red_packet_user?: { money: string; can_trans_money: string; had_trans_money: string }
  yesterday_income: number | string
  type_name_list: Record<string, string>
  /** The rate into the balance in percent, and what is allowed. */
  currency?: { exchange_rate: number | string; enable_balance: number; enable_transmit: number }
  /** In percent of what arrives in the balance, and of what is given to a member. */
  balance_fee_ratio: number | string
  transfer_fee_ratio: number | string
  red_packet_log: PageOf<{ id: number; type: number; money: string; desc: string; created_at: string }>
}

/** An order that gave red packets, and how many of them are activated. */
export interface RedPacketGoodsOrder {
  order: { order_no: string; attr_list: { attr_name: string }[]; num: number; total_price: string }
  goods: { cover_pic: string; name: string }
  /** 0: none yet; 1: some; else all. */
  activation_status: number
  give_num: Amount
  can_trans: number | string
  had_trans: number | string
}

export type PacketMove =
  | ({ operate_type: 'transfer'; money: string; to_user_id: string } & Guarded)
  | ({ operate_type: 'to_balance' | 'to_score'; money: string } & Guarded)

/** The mall's sub-group "plugin.red_packet". */
export const redPacketApi = {
  centre: endpoint<{ page?: number }, RedPacketCenter>('plugin/red_packet/api/red-packet-user/center'),
  /** Grabbing and giving have one address. */
  grab: change<{ operate_type: 'grab' }, GrabReceipt | null>('plugin/red_packet/api/red-packet-user/operate'),
  move: deal<PacketMove, null>('plugin/red_packet/api/red-packet-user/operate'),
  /** `share_key` and the viewing member's id where a shared packet is opened. */
  grabResult: endpoint<
    { page: number; wallet_log_id?: number; share_key?: string; recvie_user_id?: number },
    GrabResult
  >('plugin/red_packet/api/red-packet-user/grab-result'),
  shareInfo: endpoint<{ wallet_log_id: number }, RedPacketShare>('plugin/red_packet/api/red-packet-user/share-info'),
  agreement: endpoint<void, { agreement: string; rules: string }>('plugin/red_packet/api/red-packet-user/agreement'),
}
