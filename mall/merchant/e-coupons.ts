import { randomInt } from 'node:crypto'
import { eCouponApi, type ECoupon, type UserECoupon } from '../../src/server/e-coupon.ts'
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

const day = (later: number) => dayText(now() + later * DAY)

/** A kind of electronic coupon, to be exchanged for goods in a store. */
interface Kind {
  id: number
  goods: number
  price: number
  /** The number on offer. */
  total: number
  inSets?: true
  taken: number
  ends: string
}

const kinds: Kind[] = [
  { id: 1, goods: 201, price: 9.9, total: 500, taken: 168, ends: day(60) },
  { id: 2, goods: 205, price: 0, total: 200, taken: 67, ends: day(30) },
  { id: 3, goods: 404, price: 6.6, total: 80, taken: 54, ends: day(45), inSets: true },
  { id: 4, goods: 1001, price: 19.9, total: 60, taken: 60, ends: day(20) },
  { id: 5, goods: 1005, price: 12, total: 100, taken: 100, ends: day(-3) },
]
/** The most that a member can claim of one kind. */
const MOST = 5

const kindOf = (id: number | string) => kinds.find(one => one.id === Number(id)) ?? refuse('电子券不存在')
const nameOf = ({ goods }: Kind) => `${findGoods(goods).name}兑换券`
const pictureOf = ({ goods }: Kind) => picture(findGoods(goods).pictures[0]!)
const isOver = ({ ends }: Kind) => ends < day(0)

/** A member's coupons of one kind. */
interface Holding {
  id: number
  kind: Kind
  holder: Member
  received: number
  active: number
  used: number
  lastUsed: string
  taken: number
}

let count = 0
const newHolding = (holder: Member, id: number, received = 0, active = 0, used = 0): Holding => ({
  id: ++count,
  kind: kindOf(id),
  holder,
  received,
  active,
  used,
  lastUsed: used ? timeText(now() - 2 * DAY) : '',
  taken: 0,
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
  const found = holdings(member).find(one => one.kind === kind)
  if (found) return found
  const fresh = newHolding(member, kind.id)
  holdings(member).unshift(fresh)
  return fresh
}

const findHolding = (member: Member, id: number | string) =>
  holdings(member).find(one => one.id === Number(id)) ?? refuse('电子券不存在')

/** Takes coupons out of a holding; refuses fractions and more than there are. */
function take(from: Holding, what: 'received' | 'active', amount: number | string) {
  const much = Number(amount)
  if (!Number.isInteger(much) || much < 1) refuse('数量有误')
  if (isOver(from.kind)) refuse('电子券已过期')
  if (from[what] < much) refuse('电子券数量不足')
  from[what] -= much
  return much
}

function shown({ id, kind, holder, received, active, used, lastUsed }: Holding): UserECoupon {
  const over = isOver(kind)
  const store = storeOf(kind.goods)
  return {
    id,
    e_coupon_id: kind.id,
    coupon_name: nameOf(kind),
    pic: pictureOf(kind),
    price: yuan(kind.price),
    rules: `激活后到${store.name}（${store.address}）出示核销码，每张兑换一份。\n营业时间 ${store.open_time}-${store.close_time}，不兑换现金，不找零。`,
    store_id: store.id,
    use_begin_time: day(-30),
    use_end_time: kind.ends,
    last_used_time: lastUsed,
    receive_amount: over ? 0 : received,
    active_amount: over ? 0 : active,
    used_amount: used,
    expired_amount: over ? received + active : 0,
    is_proper: kind.inSets ? 1 : 0,
    avatar_url: holder.avatar,
    nickname: holder.nickname,
    user_id: holder.id,
  }
}

const columns = ['receive_amount', 'active_amount', 'used_amount', 'expired_amount'] as const

answer(eCouponApi.list, ({ status, page, limit }, { member }) => {
  const column = columns[Number(status)] ?? refuse('状态有误')
  return pageOf(
    holdings(member)
      .map(shown)
      .filter(one => one[column]),
    page,
    limit,
  )
})

answer(eCouponApi.settings, () => ({ customize_name: '我的电子券', payed_url: '/mch/e_coupon/list?status=0' }))

answer(eCouponApi.submit, ({ user_e_coupon_id, number }, { member }) => {
  const mine = findHolding(member, user_e_coupon_id)
  const { kind } = mine
  const num = Number(number)
  if (!Number.isInteger(num) || num < 1 || num > 999) refuse('激活数量有误')
  if (isOver(kind)) refuse('电子券已过期')
  if (num > mine.received) refuse(`激活数量不能超过${mine.received}`)
  const total = cents(kind.price * num) / 100
  const all = everyOrder()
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
  order.deliver = () => void (mine.active += take(mine, 'received', num))
  order.final = () => '电子券已激活，不能退款'
  all.unshift(order)
  return { order_id: order.id }
})

/** Codes that members have opened, each for a number of active coupons. */
const codes = new Map<string, { mine: Holding; amount: number; isUsed: boolean }>()

export function showCode(member: Member, user_e_coupon_id: number, amount = 1): string {
  const mine = findHolding(member, user_e_coupon_id)
  if (isOver(mine.kind)) refuse('电子券已过期')
  if (!(amount >= 1 && amount <= mine.active)) refuse('电子券数量不足')
  const code = `DZ${randomInt(10_000_000, 99_999_999)}`
  codes.set(code, { mine, amount, isUsed: false })
  return code
}

answer(eCouponApi.code, ({ user_e_coupon_id, amount }, { member }) =>
  qrCode(`/mch/e_coupon/approval?code=${showCode(member, user_e_coupon_id, Number(amount))}`),
)

/** The coupons behind a valid code, for a clerk of the store that exchanges them. */
function findCode(clerk: Member, code: string) {
  const found = codes.get(code)
  if (!found) return undefined
  if (!storeOf(found.mine.kind.goods).clerks.includes(clerk.id)) refuse('您不是该门店的核销员')
  if (found.isUsed) refuse('核销码已使用')
  return found
}

answer(eCouponApi.approval, ({ code }, { member }) => {
  const { mine, amount } = findCode(requireClerk(member), String(code)) ?? refuse('核销码无效')
  const { nickname, mobile } = mine.holder
  return {
    code: String(code),
    eCoupon: { pic: pictureOf(mine.kind), name: nameOf(mine.kind) },
    price: yuan(mine.kind.price),
    user: { nickname, mobile },
    amount,
  }
})

/** The mall pays the clerk a share of the coupons' price. */
const SHARE = 0.05

/** Redeems the coupons behind a code. Undefined for codes of other kinds. */
export function redeemCoupons(clerk: Member, code: string) {
  const found = findCode(clerk, code)
  if (!found) return undefined
  const { mine, amount } = found
  mine.used += take(mine, 'active', amount)
  mine.lastUsed = timeText()
  found.isUsed = true
  const record = recordOf(mine, amount)
  const commission = Number(record.commission)
  if (commission) move(clerk, 'balance', commission, '核销佣金', 'reward', code)
  return record
}

const recordOf = ({ kind, lastUsed }: Holding, amount: number) => ({
  ecoupon_name: nameOf(kind),
  ecoupon_pic: pictureOf(kind),
  commission: yuan(cents(kind.price * amount * SHARE) / 100),
  check_time: lastUsed,
})

/** Coupons redeemed before today. */
export const usedBefore = () =>
  initialMembers
    .flatMap(holdings)
    .filter(({ used }) => used)
    .map(one => recordOf(one, one.used))

answer(eCouponApi.findMember, ({ id }) => ({ nickname: memberById(id).nickname }))

answer(eCouponApi.give, ({ e_coupon_id, receiver_user_id, status, amount }, visit) => {
  const { member } = visit
  const receiver = memberById(receiver_user_id)
  if (receiver === member) refuse('不能赠送给自己')
  const kind = kindOf(e_coupon_id)
  const what = Number(status) ? 'active' : 'received'
  holdingOf(receiver, kind)[what] += take(holdingOf(member, kind), what, amount)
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
      receive_begin_time: day(-30),
      receive_end_time: kind.ends,
      amount: kind.taken < kind.total ? kind.total : 0,
      pieces_type: kind.inSets ? 2 : 1,
      receive_percent: (kind.taken / kind.total) * 100,
    }))
  return pageOf(offers, page, limit)
})

answer(eCouponApi.receive, ({ e_coupon_id }, visit) => {
  const kind = kindOf(e_coupon_id)
  if (isOver(kind)) refuse('领取时间已过')
  if (kind.taken >= kind.total) refuse('电子券已领完')
  const mine = holdingOf(visit.member, kind)
  if (mine.taken >= MOST) refuse(`每人限领${MOST}张`)
  kind.taken++
  mine.taken++
  mine.received++
  visit.msg = '领取成功'
  return null
})
