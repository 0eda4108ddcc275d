import { couponApi, WalletFilter } from '../../src/server/coupon.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { couponWallet, transferCoupon, isExpired, usableCoupons } from '../coupons.ts'
import { memberById } from '../members.ts'

answer(couponApi.list, ({ page, status }, { member }) => {
  const usable = usableCoupons(member)
  const others = couponWallet(member).coupons.filter(coupon => !usable.includes(coupon))
  return pageOf(Number(status) === WalletFilter.usable ? usable : others, page)
})

answer(couponApi.give, ({ user_id, user_coupon_id }, visit) => {
  const coupons = couponWallet(visit.member).coupons
  const given = coupons.find(({ id }) => id === Number(user_coupon_id)) ?? refuse('优惠券不存在')
  const receiver = memberById(user_id)
  if (receiver === visit.member) refuse('不能转送给自己')
  if (given.is_use || isExpired(given) || !given.coupon?.is_giving) refuse('该优惠券不能转送')
  transferCoupon(given, receiver)
  visit.msg = '转送成功'
  return null
})
