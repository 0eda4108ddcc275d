import { broadcast } from '../../src/server/broadcast.ts'
import { coupon } from '../../src/server/coupon.ts'
import { answer } from '../answer.ts'
import { offersFor, takeCoupon } from '../coupons.ts'
import { stock } from '../goods.ts'
import { members } from '../members.ts'

answer(coupon.list, (_, visit) => ({ list: offersFor(visit) }))

answer(coupon.receive, ({ coupon_id }, { member }) => {
  takeCoupon(member, coupon_id)
  return null
})

// Another dozen goods each time, as if the mall were busy.
answer(broadcast.order_broadcast, () => {
  const start = Math.floor(Date.now() / 10_000)
  return Array.from({ length: 12 }, (_, at) => {
    const { nickname, avatar } = members[(start + at) % 8]!
    const { name } = stock[(start * 12 + at * 5) % stock.length]!
    return { avatar_url: avatar, remark: `${nickname[0]}** ${at + 1}分钟前下单了${name}` }
  })
})
