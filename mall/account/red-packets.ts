import { randomUUID } from 'node:crypto'
import type { Entry } from '../../src/server/endpoint.ts'
import {
  ActivationStatus,
  type GrabReceipt,
  type PacketMove,
  redPacketApi,
  type RedPacketGoodsOrder,
} from '../../src/server/red-packet.ts'
import { userApi } from '../../src/server/user.ts'
import { answer, onEveryRequest, pageOf, perMember, refuse } from '../answer.ts'
import { DAY, dayText, startOfDay, now, timeText } from '../clock.ts'
import { findGoods } from '../goods.ts'
import { transferAmount, type Holder, holding, type Movement, movements } from '../ledger.ts'
import { type Member, members } from '../members.ts'
import { merchantOf } from '../merchants.ts'
import { cents, sum, total, yuan } from '../money.ts'
import { paidForGoods } from '../order-book.ts'
import { everyOrder, type KeptOrder, orders } from '../orders.ts'
import { picture } from '../pictures.ts'
import { convert, give } from './wallet.ts'

const DAILY_PACKETS = 3
/** In cents. A grab brings a random amount up to this one. */
const GREATEST_GRAB = 880

/** Writes an amount of cents in yuan. */
const fromCents = (amount: number) => yuan(amount / 100)

/** Former orders of the demo member, with the cents they gave in red packets and the cents already activated. */
const FORMER_ORDERS: [daysAgo: number, goodsId: number, gave: number, activated: number][] = [
  [36, 38, 6660, 6660],
  [15, 29, 4990, 886],
]
const formerOrderNo = (daysAgo: number) =>
  `D${timeText(now() - daysAgo * DAY)
    .slice(0, 10)
    .replaceAll('-', '')}00100000`

/** Activated cents, by order number. */
const activatedCents = perMember(
  ({ id }) =>
    new Map(id === 1 ? FORMER_ORDERS.map(([daysAgo, , , activated]) => [formerOrderNo(daysAgo), activated]) : []),
)

/** An order that gave red packets. */
interface PacketOrder extends Pick<RedPacketGoodsOrder, 'order' | 'goods'> {
  /** In cents. */
  gave: number
  /** The seller, who pays for them. */
  giver: Holder
}

/** A tenth of the price of the goods that weren't returned. */
const packetsOf = (order: KeptOrder) => Math.round(cents(paidForGoods(order)) / 10)

function packetOrders(member: Member): PacketOrder[] {
  const currentOrders = orders(member)
    .filter(paidForGoods)
    .map(order => {
      const { order_no, total_pay_price: total_price, seller } = order
      const { num, goods_info } = order.detail![0]!
      return {
        order: { order_no, num, total_price, attr_list: goods_info.attr_list },
        goods: { name: goods_info.name, cover_pic: goods_info.pic_url },
        gave: packetsOf(order),
        giver: seller(),
      }
    })
  const formerOrders = FORMER_ORDERS.map(([daysAgo, goodsId, gave]) => {
    const product = findGoods(goodsId)
    const { name, skus } = product
    const { attr_list, pic_url: cover_pic } = skus[0]!
    const order = { order_no: formerOrderNo(daysAgo), num: 1, total_price: fromCents(gave * 10), attr_list }
    return { order, goods: { name, cover_pic }, gave, giver: merchantOf(product) }
  })
  return member.id === 1 ? [...currentOrders, ...formerOrders] : currentOrders
}

const activatedOf = (member: Member, { order }: PacketOrder) => activatedCents(member).get(order.order_no) ?? 0

// After a refund, red packets that were already activated for the order are taken back.
onEveryRequest(
  () =>
    members.flatMap(member =>
      [...activatedCents(member)].map(([order_no, activated]) => ({ member, order_no, activated })),
    ),
  ({ member, order_no, activated }) => {
    const order = everyOrder().find(order => order.order_no === order_no)
    const excess = order ? activated - packetsOf(order) : 0
    if (!order || excess <= 0) return
    transferAmount('balance', excess / 100, [member, '红包收回'], [order.seller(), '红包收回'], 'reward', order_no)
    activatedCents(member).set(order_no, activated - excess)
  },
)

/** The cents that haven't been activated yet. */
const frozen = (member: Member) =>
  packetOrders(member).reduce((all, packetOrder) => all + packetOrder.gave - activatedOf(member, packetOrder), 0)

const grabsOf = (member: Member) => movements(member).filter(({ kind }) => kind === 'red_packet_grab')
const since = (entries: Movement[], from: number, to = Infinity) => entries.filter(({ at }) => at >= from && at < to)
const amountOf = ({ amount }: Movement) => amount

/** Grabbing, giving and converting red packets have the same address. */
const { method, path } = redPacketApi.grab
const operate: Entry<PacketMove | { operate_type: 'grab' }, GrabReceipt | null> = { method, path }

answer(operate, (ask, visit) => {
  const { member } = visit
  if (ask.operate_type !== 'grab') {
    // The older transfer pages ask for no password.
    const guard = ask.transaction_password === undefined ? undefined : ask
    if (ask.operate_type === 'transfer') return give(visit, 'red_packet', ask.money, ask.to_user_id, 0, guard)
    return convert(visit, 'red_packet', ask.operate_type === 'to_balance' ? 'balance' : 'score', ask.money, 1, guard)
  }
  if (since(grabsOf(member), startOfDay()).length >= DAILY_PACKETS) refuse('今日领取次数已用完，明天再来吧')
  // The oldest order comes first. Its seller pays.
  const packetOrder = packetOrders(member).findLast(order => activatedOf(member, order) < order.gave)
  if (!packetOrder) return refuse('红包已领完，去购物获得更多红包吧')
  const { gave, giver, order } = packetOrder
  const before = activatedOf(member, packetOrder)
  const amount = Math.min(gave - before, Math.ceil(Math.random() * GREATEST_GRAB))
  const taker: [Member, string] = [member, '抢红包']
  const grab = transferAmount('balance', amount / 100, [giver, '发放红包'], taker, 'red_packet_grab', order.order_no)
  activatedCents(member).set(order.order_no, before + amount)
  return { wallet_log_id: grab.id, granb_money: fromCents(amount) }
})

/** The grab with this id, or the last one of today. */
function grabOf(member: Member, id?: number) {
  const grabs = grabsOf(member)
  return grabs.find(grab => grab.id === id) ?? since(grabs, startOfDay())[0]
}

/** The members who shared a grab, by the shared link's key. */
const shares = new Map<string, { member: Member; grab?: Movement }>()

answer(redPacketApi.grabResult, ({ page, wallet_log_id, share_key = '' }, { member }) => {
  const grabs = grabsOf(member)
  const today = since(grabs, startOfDay())
  // Shows the friend's red packet until the member has grabbed one.
  const shown = (!wallet_log_id && shares.get(share_key)) || { member, grab: grabOf(member, wallet_log_id) }
  const day = dayText()
  const userOf = ({ avatar, nickname }: Member) => ({ avatar_url: avatar, nickname })
  const records = members
    .flatMap(owner => grabsOf(owner).map(grab => ({ grab, owner })))
    .toSorted((first, second) => second.grab.at - first.grab.at)
  return {
    start_time: `${day} 00:00:00`,
    end_time: `${day} 23:59:59`,
    grab_info: { money: yuan(shown.grab?.amount ?? 0), user: userOf(shown.member) },
    today_already_grab_num: total(today, amountOf),
    user_can_grab_times: DAILY_PACKETS - today.length,
    user_red_packet_money: fromCents(frozen(member)),
    grab_list: pageOf(
      records.map(({ grab, owner }) => ({
        // Ids of movements are unique for one member only, and stay below a million.
        id: owner.id * 1_000_000 + grab.id,
        money: yuan(grab.amount),
        created_at: timeText(grab.at),
        user: userOf(owner),
      })),
      page,
    ),
  }
})

answer(redPacketApi.shareInfo, ({ wallet_log_id }, { member }) => {
  const share_key = randomUUID()
  shares.set(share_key, { member, grab: grabOf(member, wallet_log_id) })
  return {
    share: {
      title: '好友喊你来领红包啦',
      image: picture('packet-share.webp'),
      desc: '每天三次机会，领到的红包直接存入余额',
    },
    share_key,
    share_user_id: member.id,
  }
})

/** The log's types of movements, by the ledger's kinds. */
const kinds: Record<string, [type: number, name: string]> = {
  reward: [1, '购物红包'],
  transfer: [2, '转送'],
  convert: [3, '兑换'],
}

answer(redPacketApi.centre, ({ page }, { member }) => {
  const log = movements(member).filter(({ account }) => account === 'red_packet')
  const yesterday = since([...log, ...grabsOf(member)], startOfDay() - DAY, startOfDay())
  return {
    red_packet_user: {
      money: fromCents(frozen(member)),
      can_trans_money: yuan(holding(member, 'red_packet')),
      had_trans_money: yuan(
        -sum(
          log.filter(({ amount }) => amount < 0),
          amountOf,
        ),
      ),
    },
    yesterday_income: total(
      yesterday.filter(({ amount }) => amount > 0),
      amountOf,
    ),
    type_name_list: Object.fromEntries(Object.values(kinds)),
    currency: { exchange_rate: 100, enable_balance: 1, enable_transmit: 1 },
    balance_fee_ratio: 0,
    transfer_fee_ratio: 0,
    red_packet_log: pageOf(
      log.map(({ id, kind, amount, title, at }) => ({
        id,
        type: kinds[kind]?.[0] ?? 0,
        money: yuan(amount),
        desc: title,
        created_at: timeText(at),
      })),
      page,
    ),
  }
})

answer(userApi.redPacketOrder, ({ page }, { member }) => {
  const list = packetOrders(member).map((packetOrder): RedPacketGoodsOrder => {
    const { gave, order, goods } = packetOrder
    const activated = activatedOf(member, packetOrder)
    return {
      order,
      goods,
      activation_status:
        activated === 0 ? ActivationStatus.none : activated < gave ? ActivationStatus.some : ActivationStatus.all,
      give_num: fromCents(gave),
      can_trans: fromCents(gave - activated),
      had_trans: fromCents(activated),
    }
  })
  return { is_goods_active_show: 1, list_data: pageOf(list, page) }
})

answer(redPacketApi.agreement, () => ({
  agreement:
    '红包是商城赠送给会员的优惠，仅限会员本人使用。\n红包不可购买，也不能直接提现；转入余额后，按余额的规则使用。\n发现作弊、套现等行为时，商城有权收回相应的红包。',
  rules:
    '1. 购买活动商品，付款后赠送实付金额 10% 的红包，红包先为冻结状态。\n2. 每天可以领取三次，领到的金额从冻结的红包中扣除，并直接存入余额。\n3. 已激活的红包可以转给好友，也可以转入余额。\n4. 订单退款后，该订单赠送的红包将一并收回。',
}))
