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
import { cancelOrder, type KeptOrder, orders, addPastOrders, placeOrder, ship } from '../orders.ts'
import { pastOrder } from '../past-orders.ts'
import { picture } from '../pictures.ts'
import { posterOf } from '../posters.ts'
import { type OrderTerms, preview } from '../pricing.ts'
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

let lastId = 0

const paidOrders = (group: Group) => group.orders.filter(({ pay_at }) => pay_at)
const lastPaidAt = (group: Group) => Math.max(...paidOrders(group).map(({ pay_at }) => timeOf(pay_at)))
const isIn = (group: Group, member: Member) => paidOrders(group).some(({ buyer }) => buyer === member.id)

type Offer = GroupBuyOffer['group_buy_goods']

function openGroup({ goods_id: goodsId, people }: Offer, seconds: number): Group {
  return { id: ++lastId, goodsId, people, status: GroupStatus.open, endsAt: now() + seconds, orders: [] }
}

function addOrder(group: Group, order: KeptOrder) {
  group.orders.push(order)
  order.active = { id: group.id, goods_id: group.goodsId }
  // It has a status once it is paid or the group has ended.
  order.now_group_buy_status = 0
}

/** Completes or ends a group: full groups are shipped, expired ones refunded. */
function updateGroup(group: Group) {
  // A refund before the group is full frees the place.
  if (group.status === GroupStatus.open)
    group.orders = group.orders.filter(({ status }) => status !== OrderStatus.refunded)
  const isWaiting =
    paidOrders(group).length && group.joinedAt && now() - Math.max(group.joinedAt, lastPaidAt(group)) > 5 * MINUTE
  if (group.status === GroupStatus.open && now() <= group.endsAt && isWaiting) addIdleMember(group)
  const members = paidOrders(group)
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
    for (const order of group.orders)
      if (order.status === OrderStatus.unpaid) {
        cancelOrder(order)
        order.now_group_buy_status = group.status
      }
  }
  // A refund that failed because the seller had too little money is tried again.
  if (group.status === GroupStatus.failed)
    for (const order of members) if (order.status === OrderStatus.unsent) cancelOrder(order, '拼团未成功退款')
  // Ships a minute after the last payment if the merchant isn't logged in.
  if (group.status === GroupStatus.complete && now() - lastPaidAt(group) > MINUTE)
    for (const order of members) if (order.status === OrderStatus.unsent && !isStaffed(order.seller())) ship(order)
}

/** Adds another member to a group that has waited for one. */
function addIdleMember(group: Group) {
  group.joinedAt = now()
  const friend = buyAsOther(
    group.goodsId,
    group.orders.map(({ buyer }) => buyer),
    { price: groupPrice, pickup: '浙江省 杭州市 西湖区 学院路 8 号' },
  )
  if (friend) addOrder(group, friend)
}

const findGroup = (id: number | string) => groups().find(group => group.id === Number(id)) ?? refuse('拼团不存在')

const membersOf = (group: Group): GroupMember[] =>
  paidOrders(group).map(({ buyer }, index) => ({
    user: { avatar_url: memberById(buyer).avatar },
    is_creator: index ? 0 : 1,
  }))

const endOf = ({ endsAt }: Group) => timeText(endsAt)

answer(groupBuyApi.openGroups, ({ goods_id, page }, visit) => {
  const running = groups().filter(
    group => group.goodsId === Number(goods_id) && group.status === GroupStatus.open && paidOrders(group).length,
  )
  return {
    ...pageOf(
      running.map(group => ({
        id: group.id,
        goods_id: group.goodsId,
        people: group.people,
        actual_people: paidOrders(group).length,
        end_at: endOf(group),
        is_self: !visit.guest && isIn(group, visit.member) ? 1 : 0,
        active_item_list: membersOf(group),
      })),
      page,
    ),
    total_actual_people: running.reduce((sum, group) => sum + paidOrders(group).length, 0),
  }
})

answer(groupBuyApi.group, ({ id }, visit) => {
  const group = findGroup(id)
  const goods = findGoods(group.goodsId)
  return {
    status: group.status,
    people: group.people,
    activeItems: membersOf(group),
    is_self: !visit.guest && isIn(group, visit.member) ? 1 : 0,
    end_at: endOf(group),
    group_buy_price: groupPrice(goods.skus[0]!),
    goods: { name: goods.name, cover_pic: picture(goods.pictures[0]!), original_price: yuan(goods.marketPrice) },
  }
})

/** The offer, the price and the group to join. `groupToJoin` is missing when a new group is to be opened. */
function purchaseOf({ list, active_id }: GroupOrderAsk | GroupSubmitAsk, member: Member) {
  const line = list[0]?.goods_list[0] ?? refuse('请选择商品')
  const offer = offerOf(line.id)
  const groupToJoin = active_id ? findGroup(active_id) : undefined
  if (groupToJoin && (groupToJoin.status !== GroupStatus.open || groupToJoin.goodsId !== offer.goods_id))
    refuse('该团已结束，请参加其他团')
  if (groupToJoin && isIn(groupToJoin, member)) refuse('您已在该团中，邀请好友一起拼吧')
  if (groupToJoin?.orders.some(({ buyer, status }) => buyer === member.id && status === OrderStatus.unpaid))
    refuse('您已下单，付款后即可参团')
  const goods = findGoods(line.id)
  const terms: OrderTerms = { price: groupPrice(findSku(goods, line.goods_attr_id || goods.skus[0]!.id)) }
  return { groupToJoin, terms, offer }
}

answer(groupBuyApi.preview, (ask, { member }) => ({
  ...preview(member, { ...ask, deduct_currencies: [] }, purchaseOf(ask, member).terms),
  currency_list: [],
}))

answer(groupBuyApi.submit, (ask, { member }) => {
  const { groupToJoin, terms, offer } = purchaseOf(ask, member)
  const fullAsk = { ...ask, user_address_id: ask.user_address_id ?? 0, deduct_currencies: [] }
  const [order] = placeOrder(member, fullAsk, terms)
  const group = groupToJoin ?? openGroup(offer, DAY)
  if (!groupToJoin) groups().unshift(group)
  group.joinedAt = now()
  addOrder(group, order!)
  return { token: order!.token, queue_id: order!.id, order_id: order!.id }
})

answer(groupBuyApi.groupOfOrder, ({ order_no }, { member }) => {
  const order = orders(member).find(order => order.order_no === String(order_no))
  return order?.active ? { active_id: order.active.id } : null
})

answer(groupBuyApi.orders, ({ status, active_status, page, limit }, { member }) => {
  const rows = orders(member)
    .filter(({ active }) => active)
    .filter(order => Number(status) === ALL_GROUP_ORDERS || order.status === Number(status))
    .filter(
      order =>
        !active_status ||
        (order.now_group_buy_status === GroupStatus.open) === (Number(active_status) === GroupStatus.open),
    )
    .toSorted((one, other) => other.created_at.localeCompare(one.created_at))
  return pageOf(
    rows.map(order => ({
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
  /** `seconds` is the time left; negative for groups that have ended. */
  const addGroup = (offer: Offer, members: Member[], seconds: number, status: OrderStatus) => {
    const group = openGroup(offer, seconds)
    const goods = findGoods(offer.goods_id)
    const options = {
      price: groupPrice(goods.skus[0]!),
      sent: HOUR,
      received: 2 * DAY,
      cancelled: DAY,
      isRefunded: true,
    }
    // The opener ordered 90 minutes before the end or before now, the others 20 minutes after each other.
    members.forEach((member, index) =>
      addOrder(group, pastOrder(member, [goods], status, (90 - index * 20) * MINUTE - Math.min(0, seconds), options)),
    )
    group.status = groupStatusOf(status)
    for (const order of group.orders) order.now_group_buy_status = group.status
    return group
  }
  const [first, ...others] = initialMembers as Member[]
  const [firstOffer, secondOffer, thirdOffer, fourthOffer] = openingOffers.map(
    ({ group_buy_goods }) => group_buy_goods,
  ) as [Offer, Offer, Offer, Offer]
  const { unsent, sent, received, cancelled } = OrderStatus
  // The other members are chosen freely.
  return [
    addGroup(firstOffer, [first!], 40 * MINUTE, unsent),
    addGroup(secondOffer, [first!, ...others.slice(1, secondOffer.people)], -2 * DAY, sent),
    addGroup(thirdOffer, [first!, ...others.slice(2, thirdOffer.people + 1)], -6 * DAY, received),
    // One member is missing.
    addGroup(fourthOffer, [others[3]!, first!].slice(0, fourthOffer.people - 1), -4 * DAY, cancelled),
    addGroup(firstOffer, [others[4]!], 95 * MINUTE, unsent),
    // One place is free.
    addGroup(secondOffer, others.slice(4, 3 + secondOffer.people), 310 * MINUTE, unsent),
    addGroup(thirdOffer, [others[5]!], 20 * HOUR, unsent),
  ]
}

addPastOrders(() => groups().flatMap(group => group.orders))
