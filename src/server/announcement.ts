import { change, endpoint, posted } from './endpoint'

/** The announcement of a received payment, as a sound file. */
export interface Announcement {
  id: number
  url: string
}

/** The refusal code when there is no announcement. */
export const NOTHING_NEW = 33

/** Payments received, as announcements that the phone reads out. */
export const announcementApi = {
  /** Refused with `NOTHING_NEW`. `v`, the present time, prevents cached answers. */
  latest: posted<{ v: number }, Announcement>('api/payment/broadcast/get-latest-broadcast'),
  markPlayed: posted<{ broadcast_id: number }, null>('api/payment/broadcast/broadcast-callback'),
  settings: change<{ is_turn_on: 0 | 1 }>('api/payment/broadcast/broadcast-setting'),
}

/** A member's recent purchase, as the mall's text. */
export interface RecentOrder {
  avatar_url: string
  remark: string
}

export const recentOrderApi = {
  list: endpoint<void, RecentOrder[]>('api/index/order-broadcast'),
}
