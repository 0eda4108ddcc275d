/*
 * Runs group draws: members buy a product at the draw price and join groups, winners are drawn
 * once a group is full or its time is up, and losers get a refund and a compensation. Submitting
 * creates an order and an unpaid Joining. When requests come in, advance notices the payment,
 * enters the buyer into rounds, draws and settles. Joinings of the same group share one Round
 * object, so a draw shows in all of them. Most other answers only read these two lists, whose
 * first entries come from firstJoinings.
 */
import { Referral } from '../../src/server/customer.ts'
import { DrawMode, DrawOrderStatus, type DrawResult, groupDrawApi } from '../../src/server/group-draw.ts'
import { OrderStatus } from '../../src/server/order.ts'
import { answer, onEveryRequest, pageOf, refuse, sharedList } from '../answer.ts'
import { agoText, DAY, HOUR, MINUTE, dayText, now, openedAt, timeOf } from '../clock.ts'
import { addPastMovements, move } from '../ledger.ts'
import { type Member, memberById, initialMembers } from '../members.ts'
import { isStaffed } from '../merchants.ts'
import { total, yuan } from '../money.ts'
import { cancelPieces } from '../order-book.ts'
import { cancelOrder, type KeptOrder, addPastOrders, placeOrder, setStatus, ship } from '../orders.ts'
import { pastOrder } from '../past-orders.ts'
import { picture } from '../pictures.ts'
import { posterOf } from '../posters.ts'
import { customersOf } from '../referrals.ts'
import { signedCards } from '../shopping/bank-cards.ts'
import { buyAsOther, pay, payData } from '../shopping/cashier.ts'
import { activities, activityOf, type DrawActivity, accountNames } from './activities.ts'

/** One group of an activity and its draw, with the ids of its members. */
interface Round {
  activity: DrawActivity
  members: number[]
  /**
   * Empty until the draw, which is how the code recognises an open group. Afterwards it holds
   * random_win_num ids, or fewer if the group has fewer members.
   */
  winners: number[]
  /** The draw takes place now at the latest, or when the group is full. */
  drawsAt: number
}

/** An order that takes part in draws: in one, or in one for each piece. */
export interface Joining {
  id: number
  buyer: number
  order: KeptOrder
  activity: DrawActivity
  mode: DrawMode
  status: DrawOrderStatus
  /**
   * Empty until the order is paid, then one for each draw: a drawPerPiece order of 3 pieces has 3,
   * in different groups.
   */
  rounds: Round[]
}

const STATUSES: Record<DrawOrderStatus, string> = {
  [DrawOrderStatus.unpaid]: '待付款',
  [DrawOrderStatus.waiting]: '参团中',
  [DrawOrderStatus.won]: '拼团成功',
  [DrawOrderStatus.lost]: '拼团失败',
}
const MODES = { [DrawMode.oneDraw]: '手动拼团', [DrawMode.drawPerPiece]: '智能连拼' }
const WAYS: Partial<Record<string, string>> = {
  balance: '余额支付',
  balance_protect: '储值宝支付',
  voucher: '消费保支付',
}

const rounds = sharedList<Round>()
const allJoinings = sharedList(firstJoinings)
// No timer runs: payments and due draws are noticed here, when requests come in.
onEveryRequest(allJoinings, advance)

/** The draw orders of all members, the newest first, without cancelled ones that were never paid. */
export const joinings = () =>
  allJoinings().filter(({ order, status }) => status !== DrawOrderStatus.unpaid || order.status === OrderStatus.unpaid)

const joiningsOf = (member: Member) => joinings().filter(({ buyer }) => buyer === member.id)

/** The number of members in the current group. */
export const fillingOf = (activity: DrawActivity) =>
  rounds().find(round => round.activity === activity && !round.winners.length)?.members.length ?? 0

/** Adds the buyer to the next group with a free place. */
function enter({ activity, buyer }: Joining): Round {
  // Skipping groups that already have the buyer puts the pieces of one order into different groups
  // and keeps the ids in members unique.
  const free = rounds().find(
    round =>
      round.activity === activity &&
      !round.winners.length &&
      !round.members.includes(buyer) &&
      round.members.length < activity.group_num,
  )
  const round = free ?? { activity, members: [], winners: [], drawsAt: Infinity }
  if (!free) rounds().unshift(round)
  // Joining can only bring the draw forward. A new group goes from Infinity to 3 minutes from now,
  // one with 40 minutes left drops to 3, and one with 1 minute left keeps it.
  round.drawsAt = Math.min(round.drawsAt, now() + 3 * MINUTE)
  round.members.push(buyer)
  return round
}

/** Fills the group with other members, then draws the winners. */
function draw(round: Round) {
  const { activity, members, winners } = round
  const terms = { sellsApart: true, pickup: '浙江省 杭州市 西湖区 学院路 8 号' }
  // The list grows in place, so each call of buyAsOther gets the members added before it. If it
  // yields no order, the draw goes ahead with a smaller group.
  while (members.length < activity.group_num) {
    const order = buyAsOther(activity.goods.id, members, { ...terms, price: ({ price }) => price })
    if (!order) break
    const { buyer } = order
    members.push(buyer)
    const status = DrawOrderStatus.waiting
    order.now_group_buy_status = status
    // The added buyers start as waiting, without passing through unpaid or enter, and share this
    // round. Their own advance then finds it drawn and only has to settle it.
    allJoinings().unshift({ id: nextId(), buyer, order, activity, mode: DrawMode.oneDraw, status, rounds: [round] })
  }
  const left = [...members]
  // splice takes each winner out of the copy, so nobody is drawn twice and members keeps everyone.
  // The loop also ends when the copy is empty: with 1 member and a random_win_num of 2, that
  // member wins alone.
  while (left.length && winners.length < activity.random_win_num)
    winners.push(...left.splice(Math.floor(Math.random() * left.length), 1))
}

/** The numbers of pieces won and lost. */
export function resultsOf({ rounds: ownRounds, buyer }: Joining) {
  // Winning 1 round of 3 gives { won: 1, lost: 2 }. An open round would count as lost, so the
  // numbers hold only after all draws.
  const won = ownRounds.filter(({ winners }) => winners.includes(buyer)).length
  return { won, lost: ownRounds.length - won }
}

const drawsOf = ({ mode, order }: Joining) => (mode === DrawMode.drawPerPiece ? order.detail![0]!.num : 1)

/**
 * Takes a joining as far as it can go in one call: from unpaid to waiting, and from there to won
 * or lost once all its rounds are drawn. One that is already settled, or whose order has no
 * payment, passes through unchanged.
 */
function advance(joining: Joining) {
  const { order, activity, buyer } = joining
  if (joining.status === DrawOrderStatus.unpaid && order.pay_at) {
    joining.status = DrawOrderStatus.waiting
    joining.rounds = Array.from({ length: drawsOf(joining) }, () => enter(joining))
    // The order isn't shipped before the draw.
    Object.assign(order, { now_group_buy_status: joining.status, status_text: '待开奖' })
  }
  if (joining.status !== DrawOrderStatus.waiting) return
  // Another member's joining may have drawn the shared round already, so rounds with winners are
  // left alone.
  for (const round of joining.rounds)
    if (!round.winners.length && (round.members.length === activity.group_num || now() >= round.drawsAt)) draw(round)
  // One open round holds back the whole order, since refund, shipping and compensation depend on
  // the final number of pieces won.
  if (joining.rounds.some(({ winners }) => !winners.length)) return
  // With 3 pieces and 1 won, 2 pieces are cancelled, the joining as a whole is won, and the
  // compensation is paid for 2.
  const { won, lost } = resultsOf(joining)
  // The refund fails while the seller lacks the money: the order then stays as it is until the next request.
  if (!won) cancelOrder(order, '未拼中退款')
  else if (lost) cancelPieces(order, order.detail![0]!, lost, '未拼中退款')
  // Set only after the refund, so that a failed one is tried again, and before the compensation,
  // as a settled joining never gets this far a second time.
  joining.status = won ? DrawOrderStatus.won : DrawOrderStatus.lost
  order.now_group_buy_status = joining.status
  if (won) setStatus(order, OrderStatus.unsent, order.pay_at)
  if (won && !isStaffed(order.seller())) ship(order)
  const { fail_attend_prize_type, fail_attend_prize } = activity
  if (lost) move(memberById(buyer), fail_attend_prize_type, lost * Number(fail_attend_prize), '未拼中补偿', 'reward')
}

/** The most pieces in an order, and the most open draws of a member. */
export const MOST = { pieces: 5, waiting: 10 }
/**
 * A member with 8 draws open can order 2 more pieces, but not 3. An unpaid order has no rounds
 * yet, so its draws are derived from mode and quantity. A waiting one counts with all its rounds,
 * even those already drawn.
 */
export const waitingOf = (member: Member) =>
  joiningsOf(member).reduce(
    // Unpaid orders count: they can be paid at any moment.
    (sum, joining) => {
      if (joining.status === DrawOrderStatus.unpaid) return sum + drawsOf(joining)
      return joining.status === DrawOrderStatus.waiting ? sum + joining.rounds.length : sum
    },
    0,
  )

answer(groupDrawApi.submit, (ask, { member }) => {
  const { attend_type, activity_id } = ask
  const line = ask.list[0]?.goods_list[0] ?? refuse('请选择商品')
  // The product must be the activity's own. This and the limits below are checked before
  // placeOrder, so that a refused request leaves no order behind.
  const activity = activityOf(activity_id, line.id)
  const mode = Number(attend_type) === DrawMode.drawPerPiece ? DrawMode.drawPerPiece : DrawMode.oneDraw
  if (ask.list.flatMap(part => part.goods_list).length > 1) refuse('每次只能选择一种商品')
  if (mode === DrawMode.oneDraw && Number(line.num) !== 1) refuse('手动拼团每次限购1件')
  if (Number(line.num) > MOST.pieces) refuse(`每次最多参团${MOST.pieces}件`)
  if (waitingOf(member) + Number(line.num) > MOST.waiting) refuse('参团次数已用完，请等待开奖')
  const [order] = placeOrder(member, { ...ask, user_address_id: ask.user_address_id ?? 0 }, { sellsApart: true })
  const status = DrawOrderStatus.unpaid
  // Goes to the front, because joinings promises the newest first. The rounds stay empty until
  // advance sees the payment.
  allJoinings().unshift({ id: nextId(), buyer: member.id, order: order!, activity, mode, status, rounds: [] })
  return { token: order!.token, queue_id: order!.id, order_id: order!.id }
})

// An id means a joining and is looked up among the member's own. queue_id is the id of the order,
// as submit returns it.
answer(groupDrawApi.toPay, ({ id, queue_id }, { member }) => ({
  ...payData(member, id ? find(member, id).order.id : queue_id),
  fast_card: signedCards(member),
}))
answer(groupDrawApi.pay, pay)

const avatarsOf = (members: number[]) => members.map(id => ({ avatar_url: memberById(id).avatar }))
const roundsOf = (activity: DrawActivity) => rounds().filter(round => round.activity === activity)
/** The other members who have joined, each once. */
const newsOf = (activity: DrawActivity, reader: Member) =>
  joinings()
    .filter(
      joining =>
        joining.activity === activity && joining.status !== DrawOrderStatus.unpaid && joining.buyer !== reader.id,
    )
    .filter((joining, index, all) => all.findIndex(({ buyer }) => buyer === joining.buyer) === index)
    .slice(0, 8)
    .map(({ id, buyer, order }) => {
      const { avatar, nickname } = memberById(buyer)
      return { id, avatar_url: avatar, text: `${nickname.slice(0, 1)}** ${agoText(order.pay_at)}参团` }
    })

answer(groupDrawApi.joinInfo, ({ activity_id, id }, { member }) => {
  const activity = activityOf(activity_id, id)
  const { group_num, random_win_num, fail_attend_prize, fail_attend_prize_type, goods } = activity
  const all = roundsOf(activity)
  const members = [...new Set(all.flatMap(round => round.members))]
  const list = newsOf(activity, member)
  return {
    joinNum: members.length,
    images: members.slice(0, 5).map(id => memberById(id).avatar),
    list,
    is_show_lunbo: list.length ? 1 : 0,
    default_group_type: DrawMode.oneDraw,
    // Each activity ends at its own hour of the day and starts again.
    surplus_second: DAY - ((now() + activity.id * HOUR) % DAY),
    open_times: all.filter(({ winners }) => winners.length).length,
    is_display_reward: 1,
    group_num,
    random_win_num,
    not_win_num: group_num - random_win_num,
    fail_attend_prize,
    fail_attend_prize_type,
    money_type_arr: accountNames,
    group_goods_limit_num: MOST.pieces,
    group_goods_limit_msg: `每次最多参团${MOST.pieces}件`,
    share_title: goods.name,
    share_image: picture(goods.pictures[0]!),
    share_desc: '没拼中全额退款，还有补偿',
  }
})

answer(groupDrawApi.poster, ({ goods_id, goods_ware_house_id, activity_id }, visit) => {
  const { goods } = activityOf(activity_id, goods_id)
  const query = `proId=${goods.id}&goodsWareHouseId=${Number(goods_ware_house_id)}&activityId=${Number(activity_id)}`
  return posterOf(goods, visit, `/plugins/luckyGroup/product/detail?${query}`)
})

answer(groupDrawApi.participants, ({ goods_id, activity_id }) => {
  const activity = activityOf(activity_id, goods_id)
  const all = roundsOf(activity)
  // An id can repeat in these three lists, as a member can be in several groups. Groups of 3 and 2
  // with one member in common give 5 entries in joined, but an attend_pepole of 4.
  const won = all.flatMap(({ winners }) => winners)
  const waiting = all.flatMap(({ members, winners }) => (winners.length ? [] : members))
  const joined = all.flatMap(({ members }) => members)
  return {
    attend_money: joined.length * activity.goods.price,
    attend_pepole: new Set(joined).size,
    joining_count: waiting.length,
    joining_list: waiting.map(id => memberById(id).avatar),
    win_count: won.length,
    win_list: won.map(id => memberById(id).avatar),
  }
})

answer(groupDrawApi.publicity, ({ activity_id, goods_id, page, limit }) => {
  // New groups go to the front of rounds, so the numbers run down: of 3 drawn groups, the first
  // gets 3 and the last 1. They are given before paging, so that page 2 continues them.
  const drawn = roundsOf(activityOf(activity_id, goods_id)).filter(({ winners }) => winners.length)
  return pageOf(
    drawn.map(({ winners }, at) => ({
      qi_shu: drawn.length - at,
      avatar_url: winners.map(id => memberById(id).avatar),
    })),
    page,
    limit,
  )
})

const rowOf = ({ id, order, status, mode }: Joining) => {
  // The first line is the whole order, as submit refuses more than one product.
  const { name, pic_url, attr_list, total_original_price, num } = order.detail![0]!.goods_info
  return {
    id,
    order_sn: order.order_no,
    status,
    status_desc: STATUSES[status],
    attend_type_desc: MODES[mode],
    price: total_original_price,
    pay_money: order.total_pay_price,
    buy_nums: num,
    goods_warehouse: {
      name,
      cover_pic: pic_url,
      goods_sku_desc: attr_list.map(({ attr_name }) => attr_name).join(' '),
    },
  }
}

answer(groupDrawApi.orders, ({ page, pagesize, status }, { member }) => ({
  ...pageOf(
    joiningsOf(member)
      .filter(joining => !Number(status) || joining.status === Number(status))
      .map(rowOf),
    page,
    pagesize,
  ),
  status_arr: { ...STATUSES },
}))

answer(groupDrawApi.log, ({ page, pagesize, limit }, { member }) => {
  const all = joiningsOf(member)
  // Counts cover all joinings of the member, not just the page. One with several pieces counts
  // once, as won if any piece has won.
  const count = (wanted: DrawOrderStatus) => all.filter(({ status }) => status === wanted).length
  return {
    ...pageOf(all.map(rowOf), page, pagesize ?? limit),
    join_num: count(DrawOrderStatus.waiting),
    success_num: count(DrawOrderStatus.won),
    fail_num: count(DrawOrderStatus.lost),
  }
})

const find = (member: Member, id: number | string) =>
  joiningsOf(member).find(joining => joining.id === Number(id)) ?? refuse('订单不存在')

answer(groupDrawApi.order, ({ id }, { member }) => {
  const joining = find(member, id)
  const { order } = joining
  const { price, buy_nums, goods_warehouse: goods, ...row } = rowOf(joining)
  const [, gold = 0] = order.spent.find(([account]) => account === 'shopping_gold') ?? []
  // The price of the goods is worked back from the payment: with 40 paid, 3 covered by points, 5
  // by gold and 4 charged for delivery, total_price is 40 + 3 + 5 - 4 = 44.
  const points = Number(order.score_deduction_price)
  return {
    status: row.status,
    status_desc: row.status_desc,
    user_name: order.name,
    mobile: order.mobile,
    address: order.address,
    goods_name: goods.name,
    cover_pic: goods.cover_pic,
    goods_sku_desc: goods.goods_sku_desc,
    num: buy_nums,
    unit_price: price,
    order_sn: row.order_sn,
    created_at: order.created_at,
    pay_at: order.pay_at,
    attend_type_desc: row.attend_type_desc,
    remark: order.remark,
    // The answer has no fields for coupons and other discounts, so they are taken off here.
    total_price: yuan(Number(order.total_pay_price) + points + gold - Number(order.express_price)),
    express_original_price: order.express_price,
    newDiscount: gold,
    score_deduction_price: points && order.score_deduction_price,
    pay_type_desc: row.status !== DrawOrderStatus.unpaid ? (WAYS[order.paidFrom ?? ''] ?? '在线支付') : '未支付',
    total_pay_price: order.total_pay_price,
  }
})

/**
 * The result of a single round, which can differ from the status of the joining: with 1 round of 3
 * won, the joining is won, while two of its rounds are lost.
 */
const statusIn = ({ winners }: Round, buyer: number) => {
  if (!winners.length) return DrawOrderStatus.waiting
  return winners.includes(buyer) ? DrawOrderStatus.won : DrawOrderStatus.lost
}

function resultOf({ buyer, order, activity, mode, status, rounds: ownRounds }: Joining): DrawResult {
  const { name, pic_url } = order.detail![0]!.goods_info
  const list = newsOf(activity, memberById(buyer))
  // Waiting lasts until the last of the rounds is drawn, hence the latest time. For other
  // statuses, the 0 leads to a surplus_second of 0, as negative differences are cut off.
  const drawsAt = status === DrawOrderStatus.waiting ? Math.max(...ownRounds.map(round => round.drawsAt)) : 0
  const prize = `${activity.fail_attend_prize}${activity.fail_attend_prize_type === 'score' ? '积分' : '元'}`
  const goods =
    order.status === OrderStatus.refunded
      ? '已退款'
      : order.confirm_at
        ? '已收货'
        : order.send_at
          ? '已发出'
          : '会尽快发出'
  const texts: Record<DrawOrderStatus, string> = {
    [DrawOrderStatus.unpaid]: '付款后即可参团',
    [DrawOrderStatus.waiting]: '人满后自动开奖',
    [DrawOrderStatus.won]: `恭喜拼中，商品${goods}`,
    [DrawOrderStatus.lost]: `已全额退款，并补偿${prize}`,
  }
  return {
    goods_name: name,
    cover_pic: pic_url,
    money: order.total_pay_price,
    is_show_lunbo: list.length ? 1 : 0,
    list,
    created_at: order.pay_at || order.created_at,
    counts: ownRounds.find(({ winners }) => !winners.length)?.members.length ?? fillingOf(activity),
    surplus_second: Math.max(0, drawsAt - now()),
    attend_type: mode,
    status_text: STATUSES[status],
    text: texts[status],
    qi_shu_list: avatarsOf(ownRounds.flatMap(({ winners }) => winners)),
    rows: ownRounds.map((round, at) => ({
      status: `第${at + 1}次`,
      text: texts[statusIn(round, buyer)],
      qi_shu_list: avatarsOf(round.winners),
    })),
  }
}

answer(groupDrawApi.paid, ({ order_sn }, { member }) =>
  resultOf(joiningsOf(member).find(({ order }) => order.order_no === String(order_sn)) ?? refuse('订单不存在')),
)
// Here order_id is matched against the ids of joinings, which the rows of the lists carry, not
// against order.id.
answer(groupDrawApi.outcome, ({ order_id }, { member }) => resultOf(find(member, order_id)))

answer(groupDrawApi.customers, ({ page, pagesize, direct_type }, { member }) => {
  const levels = [customersOf(member), customersOf(member, Referral.indirect)]
  // direct_type counts from 1: 2 picks the indirect customers, and a number without a list gives
  // an empty page. pepole_sum covers both lists in any case.
  const asked = levels[Number(direct_type) - 1] ?? []
  return {
    ...pageOf(
      asked.map(customer => ({
        user_id: customer.id,
        avatar_url: customer.avatar,
        nickname: customer.nickname,
        pay_money: total(joiningsOf(customer), ({ order, status }) =>
          status === DrawOrderStatus.unpaid ? 0 : Number(order.total_pay_price),
        ),
        created_at: dayText(customer.joinedAt),
      })),
      page,
      pagesize,
    ),
    pepole_sum: levels.flat().length,
    count: asked.length,
  }
})

function nextId() {
  // The highest id counts, not that of the first entry, as firstJoinings numbers its joinings
  // before it sorts them by time. The 0 makes the first id 1 if the list is empty.
  return Math.max(0, ...allJoinings().map(({ id }) => id)) + 1
}

/** Past draws and current groups, with a paid order for each member in them. */
function firstJoinings(): Joining[] {
  const all: Joining[] = []
  const others = initialMembers.slice(1).map(({ id }) => id)
  const orderStatuses = {
    [DrawOrderStatus.waiting]: OrderStatus.unsent,
    [DrawOrderStatus.won]: OrderStatus.done,
    [DrawOrderStatus.lost]: OrderStatus.cancelled,
  }
  /** Some of the other members, beginning at a given one. */
  const someOthers = (num: number, from: number) =>
    Array.from({ length: num }, (_, at) => others[(from + at) % others.length]!)
  /** Adds a group. A full one was drawn: its first members have won. */
  const addGroup = (at: number, members: number[], daysAgo = 0) => {
    const activity = activities[at]!
    const isDrawn = members.length === activity.group_num
    const winners = isDrawn ? members.slice(0, activity.random_win_num) : []
    const round: Round = {
      activity,
      members,
      winners,
      drawsAt: now() + (isDrawn ? -daysAgo * DAY : 40 * MINUTE),
    }
    rounds().push(round)
    // Members stand in the order of joining: in a full group of 4, the first order lies 7 minutes
    // before the draw and the last one 4, plus 400 ms for each position of the activity.
    for (const [place, buyer] of members.entries()) {
      const status = statusIn(round, buyer)
      // Orders of different groups differ in time.
      const before = (3 + members.length - place) * MINUTE + at * 400
      const options = { sent: HOUR, received: 2 * DAY, cancelled: before, isRefunded: true }
      const order = pastOrder(
        memberById(buyer),
        [activity.goods],
        orderStatuses[status],
        daysAgo * DAY + before,
        options,
      )
      order.now_group_buy_status = status
      if (status === DrawOrderStatus.waiting) order.status_text = '待开奖'
      const mode = at % 3 === 2 ? DrawMode.drawPerPiece : DrawMode.oneDraw
      // Counted from the local list, as nextId reads allJoinings, which is only being built here.
      all.push({ id: all.length + 1, buyer, order, activity, mode, status, rounds: [round] })
    }
  }
  // The first member waits in one group, has lost in the second, and won in the last.
  addGroup(1, [1, ...someOthers(1, 0)])
  addGroup(2, [...someOthers(1, 3), 1, ...someOthers(3, 4)], 6)
  addGroup(4, someOthers(4, 0), 10)
  addGroup(4, [1, ...someOthers(3, 2)], 20)
  for (const [at, { group_num }] of activities.entries()) {
    // Adds an open group. It has at most group_num - 2 members, so addGroup never takes it for a
    // full one: position 5 has a group_num of 5 and gets 1 + 5 % 3 = 3. Position 1 already has its
    // open group, the one with the first member.
    if (at !== 1) addGroup(at, someOthers(1 + (at % (group_num - 2)), at))
    if (at % 3 === 0) addGroup(at, someOthers(group_num, at + 2), 3 + at)
  }
  return all.toSorted((joining, other) => other.order.created_at.localeCompare(joining.order.created_at))
}
addPastOrders(() => allJoinings().map(({ order }) => order))
// Books the compensations of demo draws, which advance never pays, as their joinings are lost from
// the start. An order cancelled 6 days before openedAt gives a movement 6 days back. Later losses
// are booked by advance itself, and the time check keeps them from appearing twice.
addPastMovements(({ id }) =>
  allJoinings()
    .filter(
      ({ buyer, status, order }) =>
        buyer === id && status === DrawOrderStatus.lost && timeOf(order.cancel_at) < openedAt,
    )
    .map(({ activity: { fail_attend_prize_type, fail_attend_prize }, order: { cancel_at } }) => [
      (openedAt - timeOf(cancel_at)) / DAY,
      fail_attend_prize_type,
      Number(fail_attend_prize),
      '未拼中补偿',
      'reward',
    ]),
)
