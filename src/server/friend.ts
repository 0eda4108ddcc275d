import { endpoint } from './endpoint'

/** Fundraising for a good cause. */
export const friend = {
  friend_poster: endpoint<{ goods_id: number; fundraising_id: number }, { pic_url: string }>(
    'plugin/fundraising/api/index/poster',
  ),
}
