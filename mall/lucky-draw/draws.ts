import { groupDrawApi, type LuckyResult } from '../../src/server/group-draw.ts'
import { answer, onEveryRequest, pageOf, refuse, sharedList } from '../answer.ts'
import { agoText, DAY, HOUR, MINUTE, dayText, now, openedAt, timeOf } from '../clock.ts'
import { customersOf } from '../referrals.ts'
import { addPastMovements, move } from '../ledger.ts'
import { type Member, memberById, initialMembers } from '../members.ts'
import { isStaffed } from '../merchants.ts'
import { total } from '../money.ts'
import { cancelPieces } from '../order-book.ts'
import { cancelOrder, type KeptOrder, addPastOrders, placeOrder, setStatus, ship } from '../orders.ts'
import { pastOrder } from '../past-orders.ts'
import { picture } from '../pictures.ts'
import { posterOf } from '../posters.ts'
import { buyAsOther, pay, payData } from '../shopping/cashier.ts'
import { signedCards } from '../shopping/bank-cards.ts'
import { activities, activityOf, type LuckyActivity, MONEY } from './activities.ts'

/** One draw of an activity, with the numbers of those who take part. */
interface Round {
  activity: LuckyActivity
  members: number[]
  winners: number[]
  /** The latest; a full group is drawn at once. */
  drawsAt: number
}

/** An order that takes part in draws: one, or as many as it has pieces. */
export interface Joining {
  id: number
  buyer: number
  order: KeptOrder
  activity: LuckyActivity
  mode: 1 | 2
  /** 0 to pay, 1 waits for the draw, 2 drawn, 3 not drawn. */
  status: 0 | 1 | 2 | 3
  rounds: Round[]
}

const STATES = ['待付款', '参团中', '拼团成功', '拼团失败']
const MODES = { 1: '手动拼团', 2: '智能连拼' }
const WAYS: Partial<Record<string, string>> = {
  balance: '余额支付',
  balance_protect: '储值宝支付',
  voucher: '消费保支付',
}

const rounds = sharedList<Round>()
const begun = sharedList(firstJoinings)
onEveryRequest(begun, goOn)

/** Everybody's, the newest first, as things stand now. */
export const joinings = () => begun().filter(({ order, status }) => status || order.status === 0)

const of = (member: Member) => joinings().filter(({ buyer }) => buyer === member.id)

/** How many are in the group that fills now. */
export const fillingOf = (activity: LuckyActivity) =>
  rounds().find(one => one.activity === activity && !one.winners.length)?.members.length ?? 0

/** Into the next group that has a place. */
function enter({ activity, buyer }: Joining): Round {
  const free = rounds().find(
    one =>
      one.activity === activity &&
      !one.winners.length &&
      !one.members.includes(buyer) &&
      one.members.length < activity.group_num,
  )
  const round = free ?? { activity, members: [], winners: [], drawsAt: Infinity }
  if (!free) rounds().unshift(round)
  round.drawsAt = Math.min(round.drawsAt, now() + 3 * MINUTE)
  round.members.push(buyer)
  return round
}

/** Nobody waits alone: others buy, too, until the group is full, and the mall draws. */
function draw(round: Round) {
  const { activity, members, winners } = round
  const terms = { sellsApart: true, pickup: '浙江省 杭州市 西湖区 学院路 8 号' }
  while (members.length < activity.group_num) {
    const order = buyAsOther(activity.goods.id, members, { ...terms, price: ({ price }) => price })
    if (!order) break
    const { buyer } = order
    members.push(buyer)
    order.now_group_buy_status = 1
    begun().unshift({ id: nextId(), buyer, order, activity, mode: 1, status: 1, rounds: [round] })
  }
  const left = [...members]
  while (left.length && winners.length < activity.random_win_num)
    winners.push(...left.splice(Math.floor(Math.random() * left.length), 1))
}

/** How many pieces the draws have brought, and how many they haven't. */
export function resultsOf({ rounds: mine, buyer }: Joining) {
  const won = mine.filter(({ winners }) => winners.includes(buyer)).length
  return { won, lost: mine.length - won }
}

/** Each piece takes part by itself where the mall draws again and again. */
const drawsOf = ({ mode, order }: Joining) => (mode === 2 ? order.detail![0]!.num : 1)

function goOn(one: Joining) {
  const { order, activity, buyer } = one
  if (one.status === 0 && order.pay_at) {
    one.status = 1
    one.rounds = Array.from({ length: drawsOf(one) }, () => enter(one))
    // Nothing is sent before the draw.
    Object.assign(order, { now_group_buy_status: 1, status_text: '待开奖' })
  }
  if (one.status !== 1) return
  for (const round of one.rounds)
    if (!round.winners.length && (round.members.length === activity.group_num || now() >= round.drawsAt)) draw(round)
  if (one.rounds.some(({ winners }) => !winners.length)) return
  const { won, lost } = resultsOf(one)
  // A seller without money pays when there is some: until then nothing is decided.
  if (!won) cancelOrder(order, '未拼中退款')
  else if (lost) cancelPieces(order, order.detail![0]!, lost, '未拼中退款')
  one.status = won ? 2 : 3
  order.now_group_buy_status = one.status
  if (won) setStatus(order, 1, order.pay_at)
  if (won && !isStaffed(order.seller())) ship(order)
  const { fail_attend_prize_type, fail_attend_prize } = activity
  if (lost) move(memberById(buyer), fail_attend_prize_type, lost * Number(fail_attend_prize), '未拼中补偿', 'reward')
}

/** So many pieces may be ordered at once, and so many draws waited for. */
export const MOST = { pieces: 5, waiting: 10 }
export const waitingOf = (member: Member) =>
  of(member).reduce(
    // Who has ordered may pay any moment.
    (sum, one) => sum + (one.status === 0 ? drawsOf(one) : one.status === 1 ? one.rounds.length : 0),
    0,
  )

answer(groupDrawApi.submit, (ask, { member }) => {
  const { attend_type, activity_id } = ask
  const line = ask.list[0]?.goods_list[0] ?? refuse('请选择商品')
  const activity = activityOf(activity_id, line.id)
  const mode = Number(attend_type) === 2 ? 2 : 1
  if (ask.list.flatMap(part => part.goods_list).length > 1) refuse('每次只能选择一种商品')
  if (mode === 1 && Number(line.num) !== 1) refuse('手动拼团每次限购1件')
  if (Number(line.num) > MOST.pieces) refuse(`每次最多参团${MOST.pieces}件`)
  if (waitingOf(member) + Number(line.num) > MOST.waiting) refuse('参团次数已用完，请等待开奖')
  const [order] = placeOrder(member, { ...ask, user_address_id: ask.user_address_id ?? 0 }, { sellsApart: true })
  const one: Joining = { id: nextId(), buyer: member.id, order: order!, activity, mode, status: 0, rounds: [] }
  begun().unshift(one)
  return { token: order!.token, queue_id: order!.id, order_id: order!.id }
})

answer(groupDrawApi.toPay, ({ id, queue_id }, { member }) => ({
  ...payData(member, id ? find(member, id).order.id : queue_id),
  fast_card: signedCards(member),
}))
answer(groupDrawApi.pay, pay)

const inSight = (members: number[]) => members.map(id => ({ avatar_url: memberById(id).avatar }))
const roundsOf = (activity: LuckyActivity) => rounds().filter(one => one.activity === activity)
/** Who else has joined, each once. */
const newsOf = (activity: LuckyActivity, reader: Member) =>
  joinings()
    .filter(one => one.activity === activity && one.status && one.buyer !== reader.id)
    .filter((one, at, all) => all.findIndex(({ buyer }) => buyer === one.buyer) === at)
    .slice(0, 8)
    .map(({ id, buyer, order }) => {
      const { avatar, nickname } = memberById(buyer)
      return { id, avatar_url: avatar, text: `${nickname.slice(0, 1)}** ${agoText(order.pay_at)}参团` }
    })

answer(groupDrawApi.joinInfo, ({ activity_id, id }, { member }) => {
  const activity = activityOf(activity_id, id)
  const { group_num, random_win_num, fail_attend_prize, fail_attend_prize_type, goods } = activity
  const all = roundsOf(activity)
  const members = [...new Set(all.flatMap(one => one.members))]
  const list = newsOf(activity, member)
  return {
    joinNum: members.length,
    images: members.slice(0, 5).map(one => memberById(one).avatar),
    list,
    is_show_lunbo: list.length ? 1 : 0,
    default_group_type: 1,
    // Each ends at an hour of its own, and begins anew.
    surplus_second: DAY - ((now() + activity.id * HOUR) % DAY),
    open_times: all.filter(({ winners }) => winners.length).length,
    is_display_reward: 1,
    group_num,
    random_win_num,
    not_win_num: group_num - random_win_num,
    fail_attend_prize,
    fail_attend_prize_type,
    money_type_arr: MONEY,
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
  const { name, pic_url, attr_list, total_original_price, num } = order.detail![0]!.goods_info
  return {
    id,
    order_sn: order.order_no,
    status,
    status_desc: STATES[status]!,
    attend_type_desc: MODES[mode],
    price: total_original_price,
    pay_money: order.total_pay_price,
    buy_nums: num,
    goods_warehouse: { name, cover_pic: pic_url, goods_sku_desc: attr_list.map(one => one.attr_name).join(' ') },
  }
}

answer(groupDrawApi.orders, ({ page, pagesize, status }, { member }) => ({
  ...pageOf(
    of(member)
      .filter(one => !Number(status) || one.status === Number(status))
      .map(rowOf),
    page,
    pagesize,
  ),
  status_arr: { ...STATES },
}))

answer(groupDrawApi.log, ({ page, pagesize, limit }, { member }) => {
  const all = of(member)
  const count = (state: number) => all.filter(({ status }) => status === state).length
  return {
    ...pageOf(all.map(rowOf), page, pagesize ?? limit),
    join_num: count(1),
    success_num: count(2),
    fail_num: count(3),
  }
})

const find = (member: Member, id: number | string) =>
  of(member).find(one => one.id === Number(id)) ?? refuse('订单不存在')

answer(groupDrawApi.order, ({ id }, { member }) => {
  const one = find(member, id)
  const { order } = one
  const { price, buy_nums, goods_warehouse: goods, ...row } = rowOf(one)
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
    total_price: order.total_goods_original_price,
    express_original_price: order.express_price,
    newDiscount: order.spent.find(([account]) => account === 'shopping_gold')?.[1],
    score_deduction_price: Number(order.score_deduction_price) ? order.score_deduction_price : 0,
    pay_type_desc: row.status ? (WAYS[order.paidFrom ?? ''] ?? '在线支付') : '未支付',
    total_pay_price: order.total_pay_price,
  }
})

function resultOf({ buyer, order, activity, mode, status, rounds: mine }: Joining): LuckyResult {
  const { name, pic_url } = order.detail![0]!.goods_info
  const list = newsOf(activity, memberById(buyer))
  const drawsAt = status === 1 ? Math.max(...mine.map(one => one.drawsAt)) : 0
  const prize = `${activity.fail_attend_prize}${activity.fail_attend_prize_type === 'score' ? '积分' : '元'}`
  const goods = order.status === 7 ? '已退款' : order.confirm_at ? '已收货' : order.send_at ? '已发出' : '会尽快发出'
  const texts = ['付款后即可参团', '人满后自动开奖', `恭喜拼中，商品${goods}`, `已全额退款，并补偿${prize}`]
  const stateOf = ({ winners }: Round) => (!winners.length ? 1 : winners.includes(buyer) ? 2 : 3)
  return {
    goods_name: name,
    cover_pic: pic_url,
    money: order.total_pay_price,
    is_show_lunbo: list.length ? 1 : 0,
    list,
    created_at: order.pay_at || order.created_at,
    counts: mine.find(({ winners }) => !winners.length)?.members.length ?? fillingOf(activity),
    surplus_second: Math.max(0, drawsAt - now()),
    attend_type: mode,
    status_text: STATES[status]!,
    text: texts[status]!,
    qi_shu_list: inSight(mine.flatMap(({ winners }) => winners)),
    rows: mine.map((round, at) => ({
      status: `第${at + 1}次`,
      text: texts[stateOf(round)]!,
      qi_shu_list: inSight(round.winners),
    })),
  }
}

answer(groupDrawApi.paid, ({ order_sn }, { member }) =>
  resultOf(of(member).find(({ order }) => order.order_no === String(order_sn)) ?? refuse('订单不存在')),
)
answer(groupDrawApi.outcome, ({ order_id }, { member }) => resultOf(find(member, order_id)))

answer(groupDrawApi.customers, ({ page, pagesize, direct_type }, { member }) => {
  const levels = [customersOf(member), customersOf(member, 2)]
  const asked = levels[Number(direct_type) - 1] ?? []
  return {
    ...pageOf(
      asked.map(customer => ({
        user_id: customer.id,
        avatar_url: customer.avatar,
        nickname: customer.nickname,
        pay_money: total(of(customer), ({ order, status }) => (status ? Number(order.total_pay_price) : 0)),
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
  return Math.max(0, ...begun().map(({ id }) => id)) + 1
}

/** The draws of before today, and the groups that fill now: whoever is in one has paid for it. */
function firstJoinings(): Joining[] {
  const all: Joining[] = []
  const others = initialMembers.slice(1).map(({ id }) => id)
  /** So many of the others, each time somebody else first. */
  const some = (num: number, from: number) =>
    Array.from({ length: num }, (_, at) => others[(from + at) % others.length]!)
  /** A group that is full was drawn: those who came first have won. */
  const gather = (at: number, members: number[], daysAgo = 0) => {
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
    for (const [place, buyer] of members.entries()) {
      const status = !isDrawn ? 1 : winners.includes(buyer) ? 2 : 3
      // No two groups fill at the same time.
      const before = (3 + members.length - place) * MINUTE + at * 397
      const course = { sent: HOUR, received: 2 * DAY, cancelled: before, isRefunded: true }
      const state = ([0, 1, 8, 5] as const)[status]
      const order = pastOrder(memberById(buyer), [activity.goods], state, daysAgo * DAY + before, course)
      order.now_group_buy_status = status
      if (status === 1) order.status_text = '待开奖'
      all.push({ id: all.length + 1, buyer, order, activity, mode: at % 3 === 2 ? 2 : 1, status, rounds: [round] })
    }
  }
  // The first member waits in one group, has lost in another, and won in a third.
  gather(1, [1, ...some(1, 0)])
  gather(2, [...some(1, 3), 1, ...some(3, 4)], 6)
  gather(4, some(4, 0), 10)
  gather(4, [1, ...some(3, 2)], 20)
  for (const [at, { group_num }] of activities.entries()) {
    if (at !== 1) gather(at, some(1 + (at % (group_num - 2)), at))
    if (at % 3 === 0) gather(at, some(group_num, at + 2), 3 + at)
  }
  return all.toSorted((one, other) => other.order.created_at.localeCompare(one.order.created_at))
}
addPastOrders(() => begun().map(({ order }) => order))
addPastMovements(({ id }) =>
  begun()
    .filter(({ buyer, status, order }) => buyer === id && status === 3 && timeOf(order.cancel_at) < openedAt)
    .map(({ activity: { fail_attend_prize_type, fail_attend_prize }, order: { cancel_at } }) => [
      (openedAt - timeOf(cancel_at)) / DAY,
      fail_attend_prize_type,
      Number(fail_attend_prize),
      '未拼中补偿',
      'reward',
    ]),
)
