import { randomInt } from 'node:crypto'
import { eCouponApi, type ECoupon, ECouponStatus, type UserECoupon } from '../../src/server/e-coupon.ts'
import { answer, pageOf, perMember, refuse } from '../answer.ts'
import { DAY, dayText, now, timeText } from '../clock.ts'
import { findGoods } from '../goods.ts'
import { move } from '../ledger.ts'
import { storeOf } from '../local-stores/stores.ts'
import { type Member, memberById, initialMembers } from '../members.ts'
import { cents, yuan } from '../money.ts'
import { everyOrder, newOrder } from '../orders.ts'
import { picture } from '../pictures.ts'
import { qrCode } from '../qr.ts'
import { requireClerk } from './clerks.ts'

const dayIn = (days: number) => dayText(now() + days * DAY)

/** A kind of electronic coupon, to be exchanged for goods in a store. */
interface Kind {
  id: number
  /** The product's id. */
  goods: number
  /** The price for activating one. */
  price: number
  /** The number on offer. */
  total: number
  /** Counted in sets, not in pieces. */
  inSets?: true
  claimed: number
  /** The last day on which it is valid. */
  ends: string
}

const kinds: Kind[] = [
  { id: 1, goods: 201, price: 9.9, total: 500, claimed: 168, ends: dayIn(60) },
  { id: 2, goods: 205, price: 0, total: 200, claimed: 67, ends: dayIn(30) },
  { id: 3, goods: 404, price: 6.6, total: 80, claimed: 54, ends: dayIn(45), inSets: true },
  { id: 4, goods: 1001, price: 19.9, total: 60, claimed: 60, ends: dayIn(20) },
  { id: 5, goods: 1005, price: 12, total: 100, claimed: 100, ends: dayIn(-3) },
]
/** The most that a member can claim of one kind. */
const CLAIM_LIMIT = 5

const kindOf = (id: number | string) => kinds.find(kind => kind.id === Number(id)) ?? refuse('电子券不存在')
const nameOf = ({ goods }: Kind) => `${findGoods(goods).name}兑换券`
const pictureOf = ({ goods }: Kind) => picture(findGoods(goods).pictures[0]!)
const isOver = ({ ends }: Kind) => ends < dayIn(0)

/** A member's coupons of one kind. */
interface Holding {
  id: number
  kind: Kind
  holder: Member
  /** Not activated yet. */
  received: number
  active: number
  used: number
  /** The time of the last use. Empty: never used. */
  lastUsed: string
  /** Claimed by the member, also those given away since. */
  claimed: number
}

let lastId = 0
const newHolding = (holder: Member, kindId: number, received = 0, active = 0, used = 0): Holding => ({
  id: ++lastId,
  kind: kindOf(kindId),
  holder,
  received,
  active,
  used,
  lastUsed: used ? timeText(now() - 2 * DAY) : '',
  claimed: 0,
})

const holdings = perMember<Holding[]>(member => {
  if (!initialMembers.includes(member)) return []
  return [
    newHolding(member, 1, 3, 2, 1),
    newHolding(member, 2, 1),
    newHolding(member, 3, 0, 8),
    newHolding(member, 5, 2),
  ]
})

function holdingOf(member: Member, kind: Kind): Holding {
  const existing = holdings(member).find(holding => holding.kind === kind)
  if (existing) return existing
  const created = newHolding(member, kind.id)
  holdings(member).unshift(created)
  return created
}

const findHolding = (member: Member, id: number | string) =>
  holdings(member).find(holding => holding.id === Number(id)) ?? refuse('电子券不存在')

/** Takes coupons out of a holding; refuses fractions and more than there are. */
function take(holding: Holding, state: 'received' | 'active', amount: number | string) {
  const count = Number(amount)
  if (!Number.isInteger(count) || count < 1) refuse('数量有误')
  if (isOver(holding.kind)) refuse('电子券已过期')
  if (holding[state] < count) refuse('电子券数量不足')
  holding[state] -= count
  return count
}

function couponOf({ id, kind, holder, received, active, used, lastUsed }: Holding): UserECoupon {
  const isExpired = isOver(kind)
  const store = storeOf(kind.goods)
  return {
    id,
    e_coupon_id: kind.id,
    coupon_name: nameOf(kind),
    pic: pictureOf(kind),
    price: yuan(kind.price),
    rules: `激活后到${store.name}（${store.address}）出示核销码，每张兑换一份。\n营业时间 ${store.open_time}-${store.close_time}，不兑换现金，不找零。`,
    store_id: store.id,
    use_begin_time: dayIn(-30),
    use_end_time: kind.ends,
    last_used_time: lastUsed,
    receive_amount: isExpired ? 0 : received,
    active_amount: isExpired ? 0 : active,
    used_amount: used,
    expired_amount: isExpired ? received + active : 0,
    // In the demo mall, coupons in sets belong to one member only.
    is_proper: kind.inSets ? 1 : 0,
    avatar_url: holder.avatar,
    nickname: holder.nickname,
    user_id: holder.id,
  }
}

/** The counts of the states, by `ECouponStatus`. */
const counts = ['receive_amount', 'active_amount', 'used_amount', 'expired_amount'] as const

answer(eCouponApi.list, ({ status, page, limit }, { member }) => {
  const count = counts[Number(status)] ?? refuse('状态有误')
  return pageOf(
    holdings(member)
      .map(couponOf)
      .filter(coupon => coupon[count]),
    page,
    limit,
  )
})

answer(eCouponApi.settings, () => ({ customize_name: '我的电子券', payed_url: '/mch/e_coupon/list?status=0' }))

/** The most that one order may contain. */
const ORDER_LIMIT = 999

answer(eCouponApi.submit, ({ user_e_coupon_id, number }, { member }) => {
  const holding = findHolding(member, user_e_coupon_id)
  const { kind } = holding
  const num = Number(number)
  if (!Number.isInteger(num) || num < 1 || num > ORDER_LIMIT) refuse('激活数量有误')
  if (isOver(kind)) refuse('电子券已过期')
  if (num > holding.received) refuse(`激活数量不能超过${holding.received}`)
  const total = cents(kind.price * num) / 100
  const orders = everyOrder()
  const order = newOrder(member, {
    seller: storeOf(kind.goods),
    lines: [
      {
        goods_id: kind.goods,
        name: nameOf(kind),
        num,
        unit_price: yuan(kind.price),
        goods_attr: { pic_url: pictureOf(kind) },
        attr_list: [{ attr_name: '激活' }],
        sign: 'e_coupon',
      },
    ],
    name: member.nickname,
    mobile: member.mobile,
    address: '',
    remark: '',
    full: total,
    total,
  })
  Object.assign(order, { is_offline: 1, send_type_text: '电子券' })
  order.deliver = () => void (holding.active += take(holding, 'received', num))
  order.final = () => '电子券已激活，不能退款'
  orders.unshift(order)
  return { order_id: order.id }
})

/** Codes that members have opened, each for a number of active coupons. */
const codes = new Map<string, { holding: Holding; amount: number; isUsed: boolean }>()

export function showCode(member: Member, user_e_coupon_id: number, amount = 1): string {
  const holding = findHolding(member, user_e_coupon_id)
  if (isOver(holding.kind)) refuse('电子券已过期')
  if (!(amount >= 1 && amount <= holding.active)) refuse('电子券数量不足')
  const code = `DZ${randomInt(10_000_000, 99_999_999)}`
  codes.set(code, { holding, amount, isUsed: false })
  return code
}

answer(eCouponApi.code, ({ user_e_coupon_id, amount }, { member }) =>
  qrCode(`/mch/e_coupon/approval?code=${showCode(member, user_e_coupon_id, Number(amount))}`),
)

/** The coupons behind a valid code, for a clerk of the store that exchanges them. */
function findCode(clerk: Member, code: string) {
  const found = codes.get(code)
  if (!found) return undefined
  if (!storeOf(found.holding.kind.goods).clerks.includes(clerk.id)) refuse('您不是该门店的核销员')
  if (found.isUsed) refuse('核销码已使用')
  return found
}

answer(eCouponApi.approval, ({ code }, { member }) => {
  const { holding, amount } = findCode(requireClerk(member), String(code)) ?? refuse('核销码无效')
  const { nickname, mobile } = holding.holder
  return {
    code: String(code),
    eCoupon: { pic: pictureOf(holding.kind), name: nameOf(holding.kind) },
    price: yuan(holding.kind.price),
    user: { nickname, mobile },
    amount,
  }
})

/** The mall pays the clerk a share of the coupons' price. */
const COMMISSION = 0.05

/** Redeems the coupons behind a code. Undefined for codes of other kinds. */
export function redeemCoupons(clerk: Member, code: string) {
  const found = findCode(clerk, code)
  if (!found) return undefined
  const { holding, amount } = found
  holding.used += take(holding, 'active', amount)
  holding.lastUsed = timeText()
  found.isUsed = true
  const record = recordOf(holding, amount)
  const commission = Number(record.commission)
  if (commission) move(clerk, 'balance', commission, '核销佣金', 'reward', code)
  return record
}

const recordOf = ({ kind, lastUsed }: Holding, amount: number) => ({
  ecoupon_name: nameOf(kind),
  ecoupon_pic: pictureOf(kind),
  commission: yuan(cents(kind.price * amount * COMMISSION) / 100),
  check_time: lastUsed,
})

/** Coupons redeemed before today. */
export const usedBefore = () =>
  initialMembers
    .flatMap(holdings)
    .filter(({ used }) => used)
    .map(holding => recordOf(holding, holding.used))

answer(eCouponApi.findMember, ({ id }) => ({ nickname: memberById(id).nickname }))

answer(eCouponApi.give, ({ e_coupon_id, receiver_user_id, status, amount }, visit) => {
  const { member } = visit
  const receiver = memberById(receiver_user_id)
  if (receiver === member) refuse('不能赠送给自己')
  const kind = kindOf(e_coupon_id)
  const state = Number(status) === ECouponStatus.active ? 'active' : 'received'
  holdingOf(receiver, kind)[state] += take(holdingOf(member, kind), state, amount)
  visit.msg = '赠送成功'
  return null
})

answer(eCouponApi.advertisements, () => ({
  list: ['store-banner-1.webp', 'store-banner-2.webp'].map(name => ({ pic_url: picture(name) })),
}))

answer(eCouponApi.offers, ({ page, limit }) => {
  const offers = kinds
    .filter(kind => !isOver(kind))
    .map((kind): ECoupon => ({
      id: kind.id,
      name: nameOf(kind),
      pic: pictureOf(kind),
      price: kind.price ? yuan(kind.price) : '',
      receive_begin_time: dayIn(-30),
      receive_end_time: kind.ends,
      amount: kind.claimed < kind.total ? kind.total : 0,
      pieces_type: kind.inSets ? 2 : 1,
      receive_percent: (kind.claimed / kind.total) * 100,
    }))
  return pageOf(offers, page, limit)
})

answer(eCouponApi.receive, ({ e_coupon_id }, visit) => {
  const kind = kindOf(e_coupon_id)
  if (isOver(kind)) refuse('领取时间已过')
  if (kind.claimed >= kind.total) refuse('电子券已领完')
  const holding = holdingOf(visit.member, kind)
  if (holding.claimed >= CLAIM_LIMIT) refuse(`每人限领${CLAIM_LIMIT}张`)
  kind.claimed++
  holding.claimed++
  holding.received++
  visit.msg = '领取成功'
  return null
})
