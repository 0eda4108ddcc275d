// 推三返一: the price comes back to whoever brings three friends (games).
import { type Amount, endpoint, type PageOf } from './endpoint'

interface RebateGoods {
  id: number
  cover_pic: string
  name: string
  price: string
}

/** The goods of an entry may have gone. */
export interface RebateOffer {
  goods?: RebateGoods
}

export interface RebateHome extends RebateList<RebateOffer> {
  /** `link`: the text of a record with the route as its `url`. */
  ad?: { cover: string; link: string }[]
  addons_name: string
}

interface RebateList<Row> {
  list: PageOf<Row>
}

/** One member's part in it: bought, shared, and so many friends have bought since. */
export interface RebateActivity {
  r_id: number
  share_num: number
  pay_num: number
  /** `end_at`: Unix seconds; `status`: -1 closed, 0 paused, 1 running, 2 ended. */
  activity: { end_at: number | string; status: number }
  goods: Omit<RebateGoods, 'id'>
}

interface RebateFriend {
  avatar_url: string
  nickname: string
}

export interface RebateInvite {
  user: RebateFriend
  created_at: Amount
}

export interface RebateOrder {
  order_no: string
  pay_at: Amount
  goods_info: Omit<RebateGoods, 'id'>
  user?: RebateFriend
  pay_money: string
}

export interface RebateReward {
  reward_title: string
  created_at: Amount
  content: string
}

type OfOne = { r_id: number; page: number }

/** Money back for whoever brings three friends. */
export const rebateApi = {
  home: endpoint<{ page: number }, RebateHome>('plugin/rebate/api/index/index'),
  /** HTML. */
  rules: endpoint<void, string>('plugin/rebate/api/index/explan'),
  own: endpoint<{ page: number }, RebateList<RebateActivity>>('plugin/rebate/api/index/my-activity'),
  invited: endpoint<OfOne, PageOf<RebateInvite>>('plugin/rebate/api/index/invite-num'),
  orders: endpoint<OfOne, PageOf<RebateOrder>>('plugin/rebate/api/index/pay-num'),
  rewards: endpoint<OfOne, PageOf<RebateReward>>('plugin/rebate/api/index/reward-log'),
  share: endpoint<{ item_id: number }, null>('plugin/rebate/api/index/share'),
}
