// 推三返一: buyers get the price back when three friends buy the same goods.
import { endpoint, type PageOf, posted } from './endpoint'

interface RebateGoods {
  id: number
  cover_pic: string
  name: string
  price: string
}

/** Without `goods` when they are no longer sold. */
export interface RebateOffer {
  goods?: RebateGoods
}

export interface RebateHome extends RebateList<RebateOffer> {
  /** `link` is JSON text with the address as `url`. */
  ad?: { cover: string; link: string }[]
  addons_name: string
}

interface RebateList<Row> {
  list: PageOf<Row>
}

export const RebateStatus = { closed: -1, paused: 0, running: 1, ended: 2 } as const

/** Goods that the member has bought and can earn the price of. */
export interface RebateParticipation {
  r_id: number
  /** Friends who came by the member's link. */
  share_num: number
  /** Friends who bought. */
  pay_num: number
  /** `end_at` is in Unix seconds, `status` a `RebateStatus`. */
  activity: { end_at: number | string; status: number }
  goods: Omit<RebateGoods, 'id'>
}

interface RebateFriend {
  avatar_url: string
  nickname: string
}

export interface RebateInvite {
  user: RebateFriend
  created_at: number | string
}

export interface RebateOrder {
  order_no: string
  pay_at: number | string
  goods_info: Omit<RebateGoods, 'id'>
  user?: RebateFriend
  pay_money: string
}

export interface RebateReward {
  reward_title: string
  created_at: number | string
  content: string
}

/** Asks for records of one participation. */
type ParticipationAsk = { r_id: number; page: number }

export const rebateApi = {
  home: posted<{ page: number }, RebateHome>('plugin/rebate/api/index/index'),
  /** Returns HTML. */
  rules: endpoint<void, string>('plugin/rebate/api/index/explan'),
  own: posted<{ page: number }, RebateList<RebateParticipation>>('plugin/rebate/api/index/my-activity'),
  invited: posted<ParticipationAsk, PageOf<RebateInvite>>('plugin/rebate/api/index/invite-num'),
  orders: posted<ParticipationAsk, PageOf<RebateOrder>>('plugin/rebate/api/index/pay-num'),
  rewards: posted<ParticipationAsk, PageOf<RebateReward>>('plugin/rebate/api/index/reward-log'),
  share: posted<{ item_id: number }, null>('plugin/rebate/api/index/share'),
}
