import { endpoint } from './endpoint'
import type { Guarded } from './wallet'

/** What a successful grab brings. */
export interface GrabReceipt {
  wallet_log_id: number
  granb_money: string
}

type PacketOperation =
  | { operate_type: 'grab' }
  | ({ operate_type: 'transfer'; money: string; to_user_id: string } & Guarded)
  | ({ operate_type: 'to_balance' | 'to_score'; money: string } & Guarded)

/** The mall's sub-group "plugin.red_packet". */
export const red_packet = {
  /** Only a grab brings a receipt. */
  postOperate: endpoint<PacketOperation, GrabReceipt | null>('plugin/red_packet/api/red-packet-user/operate'),
}
