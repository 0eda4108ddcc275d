import { CouponType, ExpireType, type OfferedCoupon, type UserCoupon } from '../src/server/coupon.ts'
import { perMember, refuse, sharedList, type Visit } from './answer.ts'
import { DAY, dayText, now } from './clock.ts'
import { type CatalogueGoods, categories } from './data/catalogue.ts'
import { departmentOf, stock } from './goods.ts'
import { type Member, initialMembers } from './members.ts'
import { cents, yuan } from './money.ts'

const day = (later: number) => dayText(now() + later * DAY)

const template = (id: number, name: string, sub_price: number, min_price: number, discount = 1): OfferedCoupon => ({
  id,
  name,
  type: sub_price ? CouponType.amount : CouponType.discount,
  sub_price: yuan(sub_price),
  discount,
  min_price: String(min_price),
  // Both kinds, in turn.
  expire_type: id % 2 ? ExpireType.daysAfterTaking : ExpireType.fixedPeriod,
  expire_day: 7,
  begin_at: day(-3),
  end_at: day(30),
  is_receive: 0,
})

/** Coupon offers of the mall. */
export const offers = [
  template(1, '新人专享券', 10, 0),
  template(2, '全场满减券', 30, 199),
  template(3, '服饰满减券', 50, 399),
  template(4, '会员折扣券', 0, 99, 0.85),
  template(5, '家居满减券', 20, 129),
  template(6, '数码折扣券', 0, 999, 0.95),
]

/** Coupon offers of local stores. */
export const storeOffers = [
  template(21, '到店尝鲜券', 5, 30),
  template(22, '邻里满减券', 12, 88),
  template(23, '熟客折扣券', 0, 50, 0.9),
]

/** A coupon in a member's wallet. Its id is unique in the mall. */
interface KeptCoupon extends UserCoupon {
  /** The id of its owner. */
  owner: number
}

let count = 0

const newCoupon = (offer: OfferedCoupon, owner: Member): KeptCoupon => {
  const { id: _id, is_receive: _taken, type, ...coupon_data } = offer
  return {
    id: ++count,
    owner: owner.id,
    type,
    discount: offer.discount,
    sub_price: offer.sub_price,
    coupon_min_price: offer.min_price,
    expire_type: offer.expire_type,
    coupon_data,
    expire_at: `${day(offer.expire_day)} 23:59:59`,
    is_use: 0,
    coupon: { is_giving: 1 },
  }
}

/** Initial members start with a coupon, the first one also with used and expired ones. */
const allCoupons = sharedList(() =>
  initialMembers.flatMap(member => [
    newCoupon(offers[0]!, member),
    ...(member.id === 1
      ? [
          { ...newCoupon(offers[2]!, member), is_use: 1 },
          { ...newCoupon(offers[4]!, member), expire_at: `${day(-5)} 23:59:59` },
        ]
      : []),
  ]),
)

/** Ids of the offers that a member has claimed. */
const takenBy = perMember(member => new Set(initialMembers.includes(member) ? [1] : []))

export const couponWallet = (member: Member) => ({
  taken: takenBy(member),
  coupons: allCoupons().filter(({ owner }) => owner === member.id),
})

export function transferCoupon(coupon: KeptCoupon, to: Member) {
  coupon.owner = to.id
  allCoupons().splice(allCoupons().indexOf(coupon), 1)
  allCoupons().unshift(coupon)
}

/** Valid until the end of its last day. */
export const isExpired = ({ expire_at, coupon_data }: UserCoupon) =>
  (coupon_data.expire_type === ExpireType.daysAfterTaking ? expire_at : coupon_data.end_at).slice(0, 10) < day(0)

/** Coupon offers, marked as claimed where the visitor has done so. */
export function offersFor(visit: Visit, offered = offers): OfferedCoupon[] {
  const taken = visit.guest ? undefined : couponWallet(visit.member).taken
  return offered
    .map(offer => ({ ...offer, is_receive: taken?.has(offer.id) ? 1 : 0 }))
    .sort((offer, other) => offer.is_receive - other.is_receive)
}

/** Adds a coupon to a member's wallet, without the limit for claims. */
export function giveCoupon(member: Member, id: number | string): UserCoupon {
  const offer = [...offers, ...storeOffers].find(offered => offered.id === Number(id)) ?? refuse('优惠券不存在')
  const coupon = newCoupon(offer, member)
  allCoupons().unshift(coupon)
  return coupon
}

export function takeCoupon(member: Member, id: number | string): UserCoupon {
  const { taken } = couponWallet(member)
  if (taken.has(Number(id))) refuse('您已领取过该优惠券')
  const coupon = giveCoupon(member, id)
  taken.add(Number(id))
  return coupon
}

/** Store coupons apply to goods of stores. A coupon that begins with a department's name applies to that department. */
export function couponApplies({ name }: { name: string }, goods: CatalogueGoods) {
  if (storeOffers.some(offer => offer.name === name)) return !stock.some(({ id }) => id === goods.id)
  const department = categories.find(category => name.startsWith(category.name))
  return !department || department.id === departmentOf(goods)
}

/** Coupons that are valid today, and for this amount if one is given. */
export const usableCoupons = (member: Member, amount = Infinity) =>
  couponWallet(member).coupons.filter(
    coupon => !coupon.is_use && !isExpired(coupon) && amount >= Number(coupon.coupon_min_price),
  )

export const priceAfterCoupon = (coupon: UserCoupon | undefined, amount: number) => {
  if (!coupon) return amount
  const { discount, sub_price } = coupon.coupon_data
  const left = Number(coupon.type) === CouponType.amount ? amount - Number(sub_price) : amount * Number(discount)
  return Math.max(0, cents(left) / 100)
}
