import { recentOrderApi } from '../../src/server/announcement.ts'
import { couponApi } from '../../src/server/coupon.ts'
import { answer } from '../answer.ts'
import { offersFor, takeCoupon } from '../coupons.ts'
import { stock } from '../goods.ts'
import { members } from '../members.ts'

answer(couponApi.offers, (_, visit) => ({ list: offersFor(visit) }))

answer(couponApi.receive, ({ coupon_id }, { member }) => {
  takeCoupon(member, coupon_id)
  return null
})

// Twelve orders by the first eight members, others every ten seconds, so that the mall looks busy.
answer(recentOrderApi.list, () => {
  const start = Math.floor(Date.now() / 10_000)
  return Array.from({ length: 12 }, (_, index) => {
    const { nickname, avatar } = members[(start + index) % 8]!
    const { name } = stock[(start * 12 + index * 5) % stock.length]!
    return { avatar_url: avatar, remark: `${nickname[0]}** ${index + 1}分钟前下单了${name}` }
  })
})
