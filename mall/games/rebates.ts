import type { OrderItem } from '../../src/server/order.ts'
import { rebateApi, RebateStatus } from '../../src/server/rebate.ts'
import { answer, pageOf, refuse, sharedList, type Visit } from '../answer.ts'
import { DAY, now, timeOf } from '../clock.ts'
import { findGoods, goodsCard, stock } from '../goods.ts'
import { movements } from '../ledger.ts'
import { type Member, memberById, members } from '../members.ts'
import { sum, yuan } from '../money.ts'
import { isPaid, isReceived, piecesKept, paidForGoods } from '../order-book.ts'
import { shopOrders, type KeptOrder } from '../orders.ts'
import { picture } from '../pictures.ts'
import { payDues } from '../programmes.ts'

/** So many friends have to buy. */
const FRIENDS = 3
/** How long after the purchase friends count. */
const DURATION = 60 * DAY
const REWARD = '推三返一返现'

const promoted = stock.filter(({ id }) => id % 8 === 1)
const isPromoted = (goodsId: number) => promoted.some(({ id }) => id === goodsId)

/** A friend has opened goods through a member's link. */
interface Invitation {
  by: number
  guest: number
  goodsId: number
  at: number
}

/** Sample invitations of the first member: two friends bought, one only looked. */
const invitations = sharedList((): Invitation[] => {
  const came = (guest: number, daysAgo: number) => ({ by: 1, guest, goodsId: 17, at: now() - daysAgo * DAY })
  return [came(4, 2), came(3, 22), came(2, 23)]
})

/** A buyer of promoted goods takes part with their first order that wasn't refunded. */
interface Participation {
  order: KeptOrder
  line: OrderItem
}

const lineOf = ({ detail }: KeptOrder, goodsId: number) => detail!.find(({ goods_id }) => goods_id === goodsId)
/** Paid and not refunded. */
const keeps = (order: KeptOrder, line: OrderItem | undefined) =>
  isPaid(order) && line !== undefined && piecesKept(order, line) > 0

/** Sample orders aren't listed by time. */
const byPayment = (order: KeptOrder, other: KeptOrder) => order.pay_at.localeCompare(other.pay_at)

function participations(): Participation[] {
  const firstOrders = new Map<string, Participation>()
  for (const order of shopOrders().toSorted(byPayment).reverse())
    for (const line of order.detail!)
      if (isPromoted(line.goods_id) && keeps(order, line))
        firstOrders.set(`${order.buyer} ${line.goods_id}`, { order, line })
  return [...firstOrders.values()]
}

const endOf = ({ order }: Participation) => timeOf(order.pay_at) + DURATION

const invitedTo = ({ order, line }: Participation) =>
  invitations().filter(({ by, goodsId }) => by === order.buyer && goodsId === line.goods_id)

/** The first order of each friend after the invitation. */
const friendsOrders = (participation: Participation): KeptOrder[] =>
  invitedTo(participation).flatMap(({ guest, at, goodsId }) => {
    const isDuring = ({ pay_at }: KeptOrder) => timeOf(pay_at) >= at && timeOf(pay_at) < endOf(participation)
    return shopOrders()
      .filter(order => order.buyer === guest && keeps(order, lineOf(order, goodsId)) && isDuring(order))
      .toSorted(byPayment)
      .slice(0, 1)
  })

/** Rewards for these goods, and their deductions after refunds. */
const rewardsOf = ({ order, line }: Participation) =>
  movements(memberById(order.buyer)).filter(({ kind, note }) => kind === 'rebate' && note === `${line.goods_id}`)
const isRewarded = (participation: Participation) => sum(rewardsOf(participation), ({ amount }) => amount) > 0

// Pays back the price of one piece, once, when enough friends have received theirs. A refund takes it back.
payDues({
  title: REWARD,
  kind: 'rebate',
  account: 'balance',
  dues: () =>
    participations().flatMap(participation => {
      const { order, line } = participation
      const received = friendsOrders(participation)
        .filter(isReceived)
        .map(({ confirm_at }) => timeOf(confirm_at))
        .toSorted((first, then) => first - then)
      if (received.length < FRIENDS) return []
      const amount = Math.min(Number(line.goods_info.total_original_price), paidForGoods(order))
      const key = `${line.goods_id}`
      return [{ to: order.buyer, key, amount, at: received[FRIENDS - 1]!, note: key }]
    }),
})

answer(rebateApi.home, ({ page }) => ({
  ad: [{ cover: picture('banner-rebate.webp'), link: JSON.stringify({ url: '/plugins4/rebate/rules' }) }],
  addons_name: '推三返一',
  list: pageOf(
    promoted.filter(({ isOffShelf }) => !isOffShelf).map(goods => ({ goods: goodsCard(goods) })),
    page,
  ),
}))

answer(
  rebateApi.rules,
  () => `<p>1. 购买活动商品并付款后，即可参加该商品的推三返一活动。</p>
<p>2. 从推三返一的首页打开已购买的活动商品，点击右上角分享给好友；从订单里打开再分享的不计入。</p>
<p>3. 满 ${FRIENDS} 位好友通过你的分享购买同一商品并确认收货后，商品货款返还到你的余额，每件商品返还一次。</p>
<p>4. 好友退款的订单不计入推广下单数量；返还后你或好友退款，不再满足条件的，返还的货款将收回。</p>`,
)

const isOwn =
  ({ member }: Visit) =>
  ({ order }: Participation) =>
    order.buyer === member.id
const lineData = (goodsId: number) => {
  const { cover_pic, name, price } = goodsCard(findGoods(goodsId))
  return { cover_pic, name, price }
}
const friend = ({ avatar, nickname }: Member) => ({ avatar_url: avatar, nickname })

answer(rebateApi.own, ({ page }, visit) => ({
  list: pageOf(
    participations()
      .filter(isOwn(visit))
      .map(participation => {
        const end_at = isRewarded(participation) ? rewardsOf(participation)[0]!.at : endOf(participation)
        return {
          r_id: participation.line.id,
          share_num: invitedTo(participation).length,
          pay_num: friendsOrders(participation).length,
          activity: { end_at, status: end_at <= now() ? RebateStatus.ended : RebateStatus.running },
          goods: lineData(participation.line.goods_id),
        }
      }),
    page,
  ),
}))

const find = (id: number | string, visit: Visit) =>
  participations()
    .filter(isOwn(visit))
    .find(({ line }) => line.id === Number(id)) ?? refuse('活动不存在')

answer(rebateApi.invited, ({ r_id, page }, visit) =>
  pageOf(
    invitedTo(find(r_id, visit)).map(({ guest, at }) => ({ user: friend(memberById(guest)), created_at: at })),
    page,
  ),
)

answer(rebateApi.orders, ({ r_id, page }, visit) => {
  const participation = find(r_id, visit)
  return pageOf(
    friendsOrders(participation).map(({ order_no, pay_at, buyer, total_pay_price }) => ({
      order_no,
      pay_at,
      goods_info: lineData(participation.line.goods_id),
      user: friend(memberById(buyer)),
      pay_money: total_pay_price,
    })),
    page,
  )
})

answer(rebateApi.rewards, ({ r_id, page }, visit) =>
  pageOf(
    rewardsOf(find(r_id, visit)).map(({ title, amount, at }) => ({
      reward_title: title,
      created_at: at,
      content: amount > 0 ? `${yuan(amount)}元已存入你的余额` : `商品已退款，${yuan(-amount)}元已扣回`,
    })),
    page,
  ),
)

/** Records an invitation once for each friend and product. */
answer(rebateApi.share, ({ item_id }, { member, headers }) => {
  const { id: goodsId } = findGoods(item_id)
  const by = Number(headers['x-parent-id'])
  const isNew = !invitations().some(
    invitation => invitation.by === by && invitation.guest === member.id && invitation.goodsId === goodsId,
  )
  if (isNew && isPromoted(goodsId) && by !== member.id && members.some(({ id }) => id === by))
    invitations().unshift({ by, guest: member.id, goodsId, at: now() })
  return null
})
