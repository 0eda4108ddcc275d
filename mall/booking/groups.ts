import {
  ALL_GROUP_ORDERS,
  groupBuyApi,
  type GroupBuyOffer,
  type GroupMember,
  GroupStatus,
  type GroupOrderAsk,
  type GroupSubmitAsk,
} from '../../src/server/group-buy.ts'
import { OrderStatus } from '../../src/server/order.ts'
import { answer, onEveryRequest, pageOf, refuse, sharedList } from '../answer.ts'
import { DAY, HOUR, MINUTE, now, timeOf, timeText } from '../clock.ts'
import { findGoods, findSku } from '../goods.ts'
import { type Member, memberById, initialMembers } from '../members.ts'
import { isStaffed } from '../merchants.ts'
import { yuan } from '../money.ts'
import { type OrderTerms, preview } from '../pricing.ts'
import { cancelOrder, type KeptOrder, orders, addPastOrders, placeOrder, ship } from '../orders.ts'
import { pastOrder } from '../past-orders.ts'
import { picture } from '../pictures.ts'
import { posterOf } from '../posters.ts'
import { buyAsOther } from '../shopping/cashier.ts'
import { groupPrice, offerOf, openingOffers } from './offers.ts'

/** A buying group for one product. */
interface Group {
  id: number
  goodsId: number
  people: number
  /** A `GroupStatus`. */
  status: number
  endsAt: number
  /** One order for each member, the opener's first. Unpaid ones don't count as members. */
  orders: KeptOrder[]
  /** When a member last joined, unless that was before the demo mall started. */
  joinedAt?: number
}

const groups = sharedList(firstGroups)
onEveryRequest(groups, updateGroup)

/** The last id. */
let count = 0

const paid = (group: Group) => group.orders.filter(({ pay_at }) => pay_at)
const lastPaid = (group: Group) => Math.max(...paid(group).map(({ pay_at }) => timeOf(pay_at)))
const isIn = (group: Group, member: Member) => paid(group).some(({ buyer }) => buyer === member.id)

function open({ goods_id: goodsId, people }: GroupBuyOffer['group_buy_goods'], lasts: number): Group {
  return { id: ++count, goodsId, people, status: GroupStatus.open, endsAt: now() + lasts, orders: [] }
}

function take(group: Group, order: KeptOrder) {
  group.orders.push(order)
  order.active = { id: group.id, goods_id: group.goodsId }
  order.now_group_buy_status = 0
}

/** Completes or ends a group: full groups are shipped, expired ones refunded. */
function updateGroup(group: Group) {
  const isAlone = paid(group).length && group.joinedAt && now() - Math.max(group.joinedAt, lastPaid(group)) > 5 * MINUTE
  if (group.status === GroupStatus.open && now() <= group.endsAt && isAlone) addIdleMember(group)
  const members = paid(group)
  if (group.status === GroupStatus.open) {
    if (members.length >= group.people) group.status = GroupStatus.complete
    else if (now() > group.endsAt) group.status = GroupStatus.failed
    for (const order of members) {
      order.now_group_buy_status = group.status
      if (order.status === OrderStatus.unsent)
        order.status_text = group.status === GroupStatus.open ? '待成团' : '待发货'
    }
    if (group.status === GroupStatus.open) return
    group.endsAt = Math.min(group.endsAt, now())
    // The group is full or expired, so unpaid orders are cancelled.
    for (const order of group.orders) if (order.status === OrderStatus.unpaid) cancelOrder(order)
  }
  // A refund that failed because the seller had too little money is tried again.
  if (group.status === GroupStatus.failed)
    for (const order of members) if (order.status === OrderStatus.unsent) cancelOrder(order, '拼团未成功退款')
  // Ships a minute after the last payment if the merchant isn't logged in.
  if (group.status === GroupStatus.complete && now() - lastPaid(group) > MINUTE)
    for (const order of members) if (order.status === OrderStatus.unsent && !isStaffed(order.seller())) ship(order)
}

/** Adds another member to a group that nobody has joined for five minutes. */
function addIdleMember(group: Group) {
  group.joinedAt = now()
  const friend = buyAsOther(
    group.goodsId,
    group.orders.map(({ buyer }) => buyer),
    { price: groupPrice, pickup: '浙江省 杭州市 西湖区 学院路 8 号' },
  )
  if (friend) take(group, friend)
}

const findGroup = (id: number | string) => groups().find(one => one.id === Number(id)) ?? refuse('拼团不存在')

const membersOf = (group: Group): GroupMember[] =>
  paid(group).map(({ buyer }, at) => ({
    user: { avatar_url: memberById(buyer).avatar },
    is_creator: at ? 0 : 1,
  }))

const endOf = ({ endsAt }: Group) => timeText(endsAt)

answer(groupBuyApi.openGroups, ({ goods_id, page }, visit) => {
  const running = groups().filter(
    one => one.goodsId === Number(goods_id) && one.status === GroupStatus.open && paid(one).length,
  )
  return {
    ...pageOf(
      running.map(one => ({
        id: one.id,
        goods_id: one.goodsId,
        people: one.people,
        actual_people: paid(one).length,
        end_at: endOf(one),
        is_self: !visit.guest && isIn(one, visit.member) ? 1 : 0,
        active_item_list: membersOf(one),
      })),
      page,
    ),
    total_actual_people: running.reduce((sum, one) => sum + paid(one).length, 0),
  }
})

answer(groupBuyApi.group, ({ id }, visit) => {
  const one = findGroup(id)
  const goods = findGoods(one.goodsId)
  return {
    status: one.status,
    people: one.people,
    activeItems: membersOf(one),
    is_self: !visit.guest && isIn(one, visit.member) ? 1 : 0,
    end_at: endOf(one),
    group_buy_price: groupPrice(goods.skus[0]!),
    goods: { name: goods.name, cover_pic: picture(goods.pictures[0]!), original_price: yuan(goods.marketPrice) },
  }
})

/** The offer, the price and the group to join. Without a group a new one is opened. */
function joining({ list, active_id }: GroupOrderAsk | GroupSubmitAsk, member: Member) {
  const line = list[0]?.goods_list[0] ?? refuse('请选择商品')
  const offer = offerOf(line.id)
  const found = active_id ? findGroup(active_id) : undefined
  if (found && (found.status !== GroupStatus.open || found.goodsId !== offer.goods_id))
    refuse('该团已结束，请参加其他团')
  if (found && isIn(found, member)) refuse('您已在该团中，邀请好友一起拼吧')
  if (found?.orders.some(({ buyer, status }) => buyer === member.id && status === OrderStatus.unpaid))
    refuse('您已下单，付款后即可参团')
  const goods = findGoods(line.id)
  const terms: OrderTerms = { price: groupPrice(findSku(goods, line.goods_attr_id || goods.skus[0]!.id)) }
  return { found, terms, offer }
}

answer(groupBuyApi.preview, (ask, { member }) => ({
  ...preview(member, { ...ask, deduct_currencies: [] }, joining(ask, member).terms),
  currency_list: [],
}))

answer(groupBuyApi.submit, (ask, { member }) => {
  const { found, terms, offer } = joining(ask, member)
  const wanted = { ...ask, user_address_id: ask.user_address_id ?? 0, deduct_currencies: [] }
  const [order] = placeOrder(member, wanted, terms)
  const one = found ?? open(offer, DAY)
  if (!found) groups().unshift(one)
  one.joinedAt = now()
  take(one, order!)
  return { token: order!.token, queue_id: order!.id, order_id: order!.id }
})

answer(groupBuyApi.groupOfOrder, ({ order_no }, { member }) => {
  const order = orders(member).find(one => one.order_no === String(order_no))
  return order?.active ? { active_id: order.active.id } : null
})

answer(groupBuyApi.orders, ({ status, active_status, page, limit }, { member }) => {
  const wanted = orders(member)
    .filter(({ active }) => active)
    .filter(order => Number(status) === ALL_GROUP_ORDERS || order.status === Number(status))
    .filter(
      order =>
        !active_status ||
        (order.now_group_buy_status === GroupStatus.open) === (Number(active_status) === GroupStatus.open),
    )
    .toSorted((one, other) => other.created_at.localeCompare(one.created_at))
  return pageOf(
    wanted.map(order => ({
      ...order,
      active: order.active!,
      now_group_buy_status: order.now_group_buy_status ?? 0,
    })),
    page,
    limit,
  )
})

answer(groupBuyApi.poster, ({ detail_id }, visit) => {
  const { id, goodsId } = findGroup(detail_id)
  const goods = findGoods(goodsId)
  const price = Number(groupPrice(goods.skus[0]!))
  return posterOf({ ...goods, price }, visit, `/mch/group-buy/detail?detailId=${id}&goods_id=${goodsId}`)
})

function groupStatusOf(status: OrderStatus) {
  if (status === OrderStatus.unsent) return GroupStatus.open
  return status === OrderStatus.cancelled ? GroupStatus.failed : GroupStatus.complete
}

/** Groups from before today: the first member's in every state, and others that can be joined. */
function firstGroups(): Group[] {
  const running = openingOffers.map(({ group_buy_goods }) => group_buy_goods)
  const begin = (offer: (typeof running)[number], members: Member[], lasts: number, status: OrderStatus) => {
    const one = open(offer, lasts)
    const goods = findGoods(offer.goods_id)
    const options = {
      price: groupPrice(goods.skus[0]!),
      sent: HOUR,
      received: 2 * DAY,
      cancelled: DAY,
      isRefunded: true,
    }
    members.forEach((member, at) =>
      take(one, pastOrder(member, [goods], status, (90 - at * 20) * MINUTE - Math.min(0, lasts), options)),
    )
    one.status = groupStatusOf(status)
    for (const order of one.orders) order.now_group_buy_status = one.status
    return one
  }
  const [first, ...others] = initialMembers as Member[]
  const at = (nth: number) => running[nth]!
  const few = (nth: number) => others.slice(nth, nth + at(nth).people - 1)
  const { unsent, sent, received, cancelled } = OrderStatus
  return [
    begin(at(0), [first!], 40 * MINUTE, unsent),
    begin(at(1), [first!, ...few(1)], -2 * DAY, sent),
    begin(at(2), [first!, ...few(2)], -6 * DAY, received),
    begin(at(3), [others[3]!, first!].slice(0, at(3).people - 1), -4 * DAY, cancelled),
    begin(at(0), [others[4]!], 95 * MINUTE, unsent),
    begin(at(1), others.slice(4, 3 + at(1).people), 310 * MINUTE, unsent),
    begin(at(2), [others[5]!], 20 * HOUR, unsent),
  ]
}

addPastOrders(() => groups().flatMap(one => one.orders))
