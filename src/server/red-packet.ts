import { endpoint } from './endpoint'

/** What a successful grab brings. */
export interface GrabReceipt {
  wallet_log_id: number
  granb_money: string
}

/** The mall's sub-group "plugin.red_packet". */
export const red_packet = {
  postOperate: endpoint<{ operate_type: 'grab' }, GrabReceipt>('plugin/red_packet/api/red-packet-user/operate'),
}
