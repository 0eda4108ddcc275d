import { change, deal, endpoint, type PageOf } from './endpoint'
import type { TransferRecord } from './voucher'

export interface Friend {
  id: number
  nickname: string
  avatar_url: string
  mobile: string
}

const account = 'plugin/balance_protect/api/account'

export const friendApi = {
  list: endpoint<{ page: number }, PageOf<Friend>>(`${account}/friend`),
  search: endpoint<{ keyword: string; page: number }, PageOf<Friend>>(`${account}/friend-search`),
  add: change<{ user_id: number }>(`${account}/add-friend`),
  transferRecords: endpoint<{ page: number; user_id: string }, PageOf<TransferRecord>>(`${account}/record`),
  /** `type` is a `TransferAccount`. */
  transfer: deal<{ user_id: number; price: string; type: string }, null>(`${account}/transfer`),
}
