import { rebate } from '../../src/server/rebate.ts'
import { answer, pageOf, refuse, together, type Visit } from '../answer.ts'
import { DAY, now, timeOf } from '../clock.ts'
import { cardOf, findGoods, stock } from '../goods.ts'
import { movements } from '../ledger.ts'
import { type Member, memberById, members } from '../members.ts'
import { isReceived, paidFor } from '../order-book.ts'
import { allOrders, type KeptOrder } from '../orders.ts'
import { picture } from '../pictures.ts'
import { paysOut } from '../programmes.ts'

const FRIENDS = 3
const LASTS = 60 * DAY
const REWARD = '推三返一返现'

const promoted = stock.filter(({ id }) => id % 8 === 1)
const isPromoted = (goodsId: number) => promoted.some(({ id }) => id === goodsId)

/** Somebody has opened goods by a member's link. */
interface Invitation {
  by: number
  guest: number
  goodsId: number
  at: number
}

/** Before today two friends of the first member came and bought, and one only looked. */
const invitations = together((): Invitation[] => {
  const came = (guest: number, daysAgo: number) => ({ by: 1, guest, goodsId: 17, at: now() - daysAgo * DAY })
  return [came(4, 2), came(3, 22), came(2, 23)]
})

/** Whoever has bought promoted goods takes part, with the first order of them. */
interface Participation {
  order: KeptOrder
  goodsId: number
}

const goodsIn = ({ detail }: KeptOrder) => detail!.map(({ goods_id }) => goods_id)
const counts = (order: KeptOrder) => paidFor(order) > 0

function participations(): Participation[] {
  const found = new Map<string, Participation>()
  for (const order of allOrders())
    if (counts(order))
      for (const goodsId of goodsIn(order).filter(isPromoted))
        found.set(`${order.buyer} ${goodsId}`, { order, goodsId })
  return [...found.values()]
}

const invitedTo = ({ order, goodsId }: Participation) =>
  invitations().filter(({ by, goodsId: of }) => by === order.buyer && of === goodsId)

/** The first order of each friend since they came. */
const friendsOrders = (one: Participation): KeptOrder[] =>
  invitedTo(one).flatMap(({ guest, at }) => {
    const bought = allOrders().filter(
      order =>
        order.buyer === guest && counts(order) && timeOf(order.pay_at) >= at && goodsIn(order).includes(one.goodsId),
    )
    return bought.slice(-1)
  })

const worthOf = ({ order, goodsId }: Participation) => {
  const line = order.detail!.find(({ goods_id }) => goods_id === goodsId)!
  return Math.min(Number(line.goods_info.total_original_price) / line.num, paidFor(order))
}

/** The price that came back, and if friends gave theirs back, that it went again. */
const rewardsOf = ({ order }: Participation) =>
  movements(memberById(order.buyer)).filter(({ kind, note }) => kind === 'rebate' && note === order.order_no)

const isRewarded = (one: Participation) => rewardsOf(one).reduce((sum, { amount }) => sum + amount, 0) > 0

// The price comes back once enough friends have their goods, and goes again if one of them gives theirs back.
paysOut({
  title: REWARD,
  kind: 'rebate',
  account: 'balance',
  dues: () =>
    participations().flatMap(one => {
      const received = friendsOrders(one)
        .filter(isReceived)
        .map(({ confirm_at }) => timeOf(confirm_at))
        .toSorted((first, then) => first - then)
      const { buyer: to, order_no } = one.order
      return received.length < FRIENDS
        ? []
        : [{ to, key: `${order_no} ${one.goodsId}`, amount: worthOf(one), at: received[FRIENDS - 1]!, note: order_no }]
    }),
})

answer(rebate.index, ({ page }) => ({
  ad: [{ cover: picture('banner-2.webp'), link: JSON.stringify({ url: '/plugins4/rebate/rules' }) }],
  addons_name: '推三返一',
  list: pageOf(
    promoted.filter(({ isPutAway }) => !isPutAway).map(goods => ({ goods: cardOf(goods) })),
    page,
  ),
}))

answer(
  rebate.explan,
  () => `<p>1. 购买活动商品并付款后，即可参加该商品的推三返一活动。</p>
<p>2. 打开已购买的活动商品，点击右上角分享给好友。</p>
<p>3. 满 ${FRIENDS} 位好友通过你的分享购买同一商品并确认收货后，商品货款返还到你的余额，每件商品返还一次。</p>
<p>4. 好友退款的订单不计入推广下单数量。</p>`,
)

const endOf = ({ order }: Participation) => timeOf(order.pay_at) + LASTS
const isMine =
  ({ member }: Visit) =>
  ({ order }: Participation) =>
    order.buyer === member.id
const shown = (goodsId: number) => {
  const { cover_pic, name, price } = cardOf(findGoods(goodsId))
  return { cover_pic, name, price }
}
const friend = ({ avatar, nickname }: Member) => ({ avatar_url: avatar, nickname })

answer(rebate.myActivity, ({ page }, visit) => ({
  list: pageOf(
    participations()
      .filter(isMine(visit))
      .map(one => ({
        r_id: one.order.id,
        share_num: invitedTo(one).length,
        pay_num: friendsOrders(one).length,
        activity: { end_at: endOf(one), status: endOf(one) < now() || isRewarded(one) ? 2 : 1 },
        goods: shown(one.goodsId),
      })),
    page,
  ),
}))

const find = (id: number | string, visit: Visit) =>
  participations()
    .filter(isMine(visit))
    .find(({ order }) => order.id === Number(id)) ?? refuse('活动不存在')

answer(rebate.inviteNum, ({ r_id, page }, visit) =>
  pageOf(
    invitedTo(find(r_id, visit)).map(({ guest, at }) => ({ user: friend(memberById(guest)), created_at: at })),
    page,
  ),
)

answer(rebate.payNum, ({ r_id, page }, visit) => {
  const one = find(r_id, visit)
  return pageOf(
    friendsOrders(one).map(({ order_no, pay_at, buyer, total_pay_price }) => ({
      order_no,
      pay_at,
      goods_info: shown(one.goodsId),
      user: friend(memberById(buyer)),
      pay_money: total_pay_price,
    })),
    page,
  )
})

answer(rebate.rewardLog, ({ r_id, page }, visit) =>
  pageOf(
    rewardsOf(find(r_id, visit)).map(({ title, amount, at }) => ({
      reward_title: title,
      created_at: at,
      content: amount > 0 ? `${amount.toFixed(2)}元已存入你的余额` : `好友已退款，${(-amount).toFixed(2)}元已扣回`,
    })),
    page,
  ),
)

/** Notes whose link a shopper came by, once. */
answer(rebate.share, ({ item_id }, { member, headers }) => {
  const { id: goodsId } = findGoods(item_id)
  const by = Number(headers['x-parent-id'])
  const isNew = !invitations().some(one => one.by === by && one.guest === member.id && one.goodsId === goodsId)
  if (isNew && isPromoted(goodsId) && by !== member.id && members.some(({ id }) => id === by))
    invitations().unshift({ by, guest: member.id, goodsId, at: now() })
  return null
})
