/*
 * Turns winning raffle entries into prize orders and takes them through claiming, shipping,
 * receipt and review. The orders live in one list, which is built on first use from the prizes won
 * before today and grows by claims and missed deadlines. A task on every request carries out the
 * steps that depend on time, while the handlers accept an action only in the state that comes
 * before it. Raffle entries are matched to orders by reference, so both sides must hold the same
 * objects.
 */
import type { Comment } from '../../src/server/goods.ts'
import { OrderStatus } from '../../src/server/order.ts'
import { ANY_STATUS, type PrizeOrder, PrizeOrderStatus, raffleApi } from '../../src/server/raffle.ts'
import { addresses, wholeAddress } from '../addresses.ts'
import { answer, onEveryRequest, pageOf, refuse } from '../answer.ts'
import { DAY, MINUTE, dayText, now, timeOf, timeText } from '../clock.ts'
import type { StockedGoods } from '../goods.ts'
import { move } from '../ledger.ts'
import { type Member, memberById } from '../members.ts'
import { merchantOf } from '../merchants.ts'
import { yuan } from '../money.ts'
import { shopOrders, type KeptOrder, newOrder, onePieceOf, confirmAutomatically, setStatus, ship } from '../orders.ts'
import { picture } from '../pictures.ts'
import { reviewPage } from '../reviews.ts'
import type { PastState } from './first-raffles.ts'
import { type Entry, entriesOf, entriesSoFar, pastPrizes, findPeriod } from './periods.ts'

/** A prize order. It has its own ids, appears in no other list of orders, and pays no commissions. */
interface WonPrize {
  /**
   * The position in the list plus one. createOrder leaves 0, and whoever adds the prize sets it;
   * ids stay unique because nothing is removed from the list.
   */
  id: number
  entry: Entry
  order: KeptOrder
  review?: { score: number; content: string; pictures: string[]; at: number }
}

/** Winners have this long to claim a prize. */
const TIME_TO_CLAIM = DAY
const POINTS_FOR_REVIEW = 20

let created: WonPrize[] | undefined
/**
 * `created` is still unset while pastOrders runs, so nothing called from there may use `all` or
 * orderOf, or it would start over without end.
 */
const all = () => (created ??= pastOrders())

export const orderOf = (entry: Entry) => all().find(prize => prize.entry === entry)

/** In seconds. */
export const timeToClaim = (entry: Entry) =>
  entry.won && !orderOf(entry) ? Math.max(0, entry.period.endsAt + TIME_TO_CLAIM - now()) : 0

function createOrder(
  entry: Entry,
  to: { name: string; mobile: string; address: string; remark: string },
  at = now(),
): WonPrize {
  // Creates the past orders first, so that their numbers are lower.
  shopOrders()
  const { goods } = entry.period.prize
  const order = newOrder(memberById(entry.member), {
    ...to,
    seller: merchantOf(goods),
    lines: onePieceOf([goods]),
    full: goods.price,
    total: 0,
  })
  // Replaces the time given by newOrder, since past and expired prizes are dated back.
  order.created_at = timeText(at)
  setStatus(order, OrderStatus.unsent, timeText(at))
  return { id: 0, entry, order }
}

const noReceiver = { name: '', mobile: '', address: '', remark: '' }

/**
 * Dates the order at the deadline itself, however late the request that notices it: a period that
 * ended at T gives an order cancelled at T plus one day.
 */
function expire(entry: Entry): WonPrize {
  const at = entry.period.endsAt + TIME_TO_CLAIM
  const prize = createOrder(entry, noReceiver, at)
  setStatus(prize.order, OrderStatus.cancelled, timeText(at))
  return prize
}

function receiverOf(member: Member) {
  const [own] = addresses(member)
  const address = own ? wholeAddress(own) : '浙江省 杭州市 西湖区 学院路 8 号'
  return { name: own?.name ?? member.nickname, mobile: own?.mobile ?? member.mobile, address, remark: '' }
}

const praise = [
  '没想到真的中奖了，收到和图片一样，很惊喜！',
  '包装完好，发货很快，运气不错。',
  '用了几天，质量很好，下期接着来。',
  '花了几个积分换来的，太值了。',
  '和商城里卖的一模一样，客服也很耐心。',
]

function pastOrders(): WonPrize[] {
  const make = ([entry, state]: [Entry, PastState], at: number): WonPrize => {
    if (state === 'late') return expire(entry)
    // A 'claimed' prize is dated now, as the task below ships an unsent order a minute after its
    // pay_at. The others are claimed 30 minutes after the draw and reviewed 1.7 days later, so a
    // reviewed one needs a draw about 1.73 days ago or earlier to keep its dates in the past; the
    // fryer's 2 days suffice.
    const claimedAt = state === 'claimed' ? now() : entry.period.endsAt + 30 * MINUTE
    const prize = createOrder(entry, receiverOf(memberById(entry.member)), claimedAt)
    // The returns leave the order in the state it has reached; 'reviewed' runs through to the end.
    if (state === 'claimed') return prize
    ship(prize.order, timeText(claimedAt + MINUTE))
    if (state === 'sent') return prize
    setStatus(prize.order, OrderStatus.received, timeText(claimedAt + 1.5 * DAY))
    if (state === 'received') return prize
    // Even positions get a picture and a score of 5, odd ones no picture and a 4.
    const pictures = at % 2 ? [] : [picture(entry.period.prize.goods.pictures[0]!)]
    addReview(prize, { score: 5 - (at % 2), content: praise[at % praise.length]!, pictures, at: claimedAt + 1.7 * DAY })
    return prize
  }
  // 'won' prizes are still to be claimed; without the filter, `make` would take them through to a
  // review. The sort fixes the index, which sets both the id and the kind of review.
  return pastPrizes()
    .filter(([, state]) => state !== 'won')
    .toSorted(([entry], [other]) => entry.member - other.member)
    .map((past, index) => ({ ...make(past, index), id: index + 1 }))
}

function addReview(prize: WonPrize, review: NonNullable<WonPrize['review']>) {
  prize.review = review
  setStatus(prize.order, OrderStatus.done)
}

onEveryRequest(entriesSoFar, entry => {
  const prize = orderOf(entry)
  // timeToClaim is 0 both after the deadline and for a prize that has an order, so `!prize` must
  // be tested too. A prize that expires here gets no further step until the next request.
  if (!prize && entry.won && !timeToClaim(entry)) all().push({ ...expire(entry), id: all().length + 1 })
  if (!prize) return
  const { order } = prize
  if (order.status === OrderStatus.unsent && timeOf(order.pay_at) + MINUTE <= now()) ship(order)
  else confirmAutomatically(order)
})

/**
 * rowOf reads this without a check, so a prize order must stay within the statuses listed.
 */
const statuses: Partial<Record<number, PrizeOrderStatus>> = {
  [OrderStatus.unsent]: PrizeOrderStatus.unsent,
  [OrderStatus.sent]: PrizeOrderStatus.sent,
  [OrderStatus.received]: PrizeOrderStatus.received,
  [OrderStatus.cancelled]: PrizeOrderStatus.cancelled,
  [OrderStatus.done]: PrizeOrderStatus.reviewed,
}
const attributesOf = (goods: StockedGoods) => goods.skus[0]!.attr_list.map(({ attr_name }) => attr_name).join(' ')
export const prizeOf = (goods: StockedGoods) => ({
  name: goods.name,
  price: yuan(goods.price),
  pic: picture(goods.pictures[0]!),
  goods_attr: { attr_name_str: attributesOf(goods), price: yuan(goods.price) },
})

const rowOf = ({ id, entry, order }: WonPrize): PrizeOrder => ({
  id,
  order_no: order.order_no,
  status: statuses[order.status]!,
  goods: prizeOf(entry.period.prize.goods),
  total_pay_price: order.total_pay_price,
})

const ordersOf = (member: Member) => all().filter(({ entry }) => entry.member === member.id)
/**
 * Searches the member's own orders, so the id of someone else's order is answered as not found.
 */
const find = (member: Member, id: number) =>
  ordersOf(member).find(prize => prize.id === Number(id)) ?? refuse('奖品订单不存在')

answer(raffleApi.claim, ({ join_id, remark, address_id }, visit) => {
  const { member } = visit
  const entry = entriesOf(member).find(({ id }) => id === Number(join_id)) ?? refuse('夺宝记录不存在')
  if (!entry.won) refuse(entry.period.isDrawn ? '本期未中奖' : '本期还未开奖')
  const before = orderOf(entry)
  // A cancelled order stands for a missed deadline, so expiry shows up here as an existing order.
  if (before) refuse(before.order.status === OrderStatus.cancelled ? '兑奖时间已过' : '奖品已兑换，请勿重复提交')
  const address = addresses(member).find(({ id }) => id === Number(address_id)) ?? refuse('请选择收货地址')
  const { name, mobile } = address
  const claimed = createOrder(entry, { name, mobile, address: wholeAddress(address), remark: String(remark ?? '') })
  all().push({ ...claimed, id: all().length + 1 })
  visit.msg = '兑奖成功'
  return null
})

answer(raffleApi.orders, ({ status, page, limit }, { member }) => {
  const newest = ordersOf(member).toSorted((prize, other) =>
    other.order.created_at.localeCompare(prize.order.created_at),
  )
  // Compares the status that rowOf has translated, and does so before the page is cut.
  const rows = newest.map(rowOf).filter(row => Number(status) === ANY_STATUS || row.status === Number(status))
  return pageOf(rows, page, limit)
})

answer(raffleApi.order, ({ id }, { member }) => {
  const prize = find(member, id)
  const { order, entry } = prize
  // Undefined while the order has no parcel; the express fields are then empty text.
  const parcel = order.detailExpress?.[0]
  return {
    detail: {
      ...rowOf(prize),
      name: order.name,
      mobile: order.mobile,
      address: order.address,
      created_at: order.created_at,
      join_at: timeText(entry.at),
      send_type_name: order.send_type_text,
      remark: order.remark,
      express_price: order.express_price,
      pay_price: order.total_pay_price,
      express_no: parcel?.express_no ?? '',
      express_code: parcel?.express_code ?? '',
      express: parcel?.express ?? '',
      order_goods_list: order.detail!.map(({ goods_info }) => ({ goods_info })),
    },
  }
})

answer(raffleApi.confirm, ({ order_id }, visit) => {
  const prize = find(visit.member, order_id)
  if (prize.order.status !== OrderStatus.sent) refuse('订单当前不能确认收货')
  setStatus(prize.order, OrderStatus.received)
  visit.msg = '确认收货成功'
  return null
})

answer(raffleApi.review, ({ id, grade_level, content, pic_list }, visit) => {
  const { member } = visit
  const prize = find(member, id)
  // addReview sets the order to done, so a second review stops here and the points are given once.
  if (prize.order.status !== OrderStatus.received) refuse('订单当前不能评价')
  const score = Number(grade_level)
  if (![1, 2, 3, 4, 5].includes(score)) refuse('请选择评分')
  // Takes JSON for one picture or for a list: "a" and ["a"] both become one entry. Missing text
  // counts as an empty list, and pictures after the third are dropped.
  const pictures = [JSON.parse(String(pic_list || '[]'))].flat().map(String).slice(0, 3)
  addReview(prize, { score, content: String(content ?? '').slice(0, 100), pictures, at: now() })
  move(member, 'score', POINTS_FOR_REVIEW, '晒单奖励', 'reward', prize.order.order_no)
  visit.msg = `评价成功，获得${POINTS_FOR_REVIEW}积分`
  return null
})

answer(raffleApi.ownReview, ({ order_id }, { member }) => {
  const { entry, review } = find(member, order_id)
  const { score, content, at } = review ?? refuse('还没有评价')
  return { comments: { created_at: at, score, content, goods: prizeOf(entry.period.prize.goods) } }
})

/** Reviews of the same prize from all its periods. */
answer(raffleApi.reviews, ({ activity_id, page, limit }) => {
  const { prize } = findPeriod(activity_id)
  // Works by reference, since a new period takes over the prize object of the one before it.
  const reviewed = all().filter(({ entry, review }) => review && entry.period.prize === prize)
  const comments = reviewed
    .toSorted((prize, other) => other.review!.at - prize.review!.at)
    .map(({ entry, review }): Comment => {
      const { avatar, nickname } = memberById(entry.member)
      const { score, content, pictures, at } = review!
      return {
        avatar,
        nickname,
        score,
        content: content || '此用户没有填写评价。',
        time: dayText(at),
        pic_url: pictures,
        reply_content: score === 5 ? '恭喜中奖，感谢分享！' : '',
      }
    })
  return reviewPage(comments, 0, page, limit)
})
