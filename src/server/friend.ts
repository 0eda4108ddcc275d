import type { RecentOrder } from './broadcast'
import type { TransferRecord } from './consumer'
import { change, deal, endpoint, type PageOf } from './endpoint'

export interface Friend {
  id: number
  nickname: string
  avatar_url: string
  mobile: string
}

const account = 'plugin/balance_protect/api/account'

export const friend = {
  /** Fundraising for a good cause. */
  friend_poster: endpoint<{ goods_id: number; fundraising_id: number }, { pic_url: string }>(
    'plugin/fundraising/api/index/poster',
  ),
  /** What was bought for it lately. */
  friend_broadcast: endpoint<void, RecentOrder[]>('plugin/fundraising/api/index/order-broadcast'),
  friendlist: endpoint<{ page: number }, PageOf<Friend>>(`${account}/friend`),
  friendsearch: endpoint<{ keyword: string; page: number }, PageOf<Friend>>(`${account}/friend-search`),
  friendadd: change<{ user_id: number }>(`${account}/add-friend`),
  friend_record: endpoint<{ page: number; user_id: string }, PageOf<TransferRecord>>(`${account}/record`),
  /** `type` 1: points; 2: the protected balance. */
  friend_transfer: deal<{ user_id: number; price: string; type: string }, null>(`${account}/transfer`),
}
