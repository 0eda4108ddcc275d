import { shallowReactive } from 'vue'
import { coupon, type OfferedCoupon } from '@/server/coupon'
import { get, post } from '@/session/request'
import { session } from '@/session/session'
import { toast } from '@/shell/feedback'
import { useAction } from '@/shared/requests/use-action'

/** Where coupons are offered: on a goods page, in the coupon centre, or in a block of a page. */
export type CouponPlace = 'goods' | 'centre' | 'block'

/** Who has taken which since the start: another page may show the same offer. */
const taken = shallowReactive(new Set<string>())
const mark = ({ id }: OfferedCoupon) => `${session.member.get()} ${id}`

/** Takes offered coupons for the member, and knows which are taken. */
export function useCouponTaking(place: CouponPlace) {
  const take = useAction(async (offer: OfferedCoupon) => {
    const onGoods = place === 'goods'
    const ask = { coupon_id: offer.id, receive_type: onGoods ? 2 : 3 } as const
    await (onGoods ? post : get)(coupon.receive, ask, { loading: true })
    // The record knows it too: a sheet that is closed and opened draws it anew.
    offer.is_receive = 1
    taken.add(mark(offer))
    if (onGoods) toast('领取成功')
  })
  return { take, isTaken: (offer: OfferedCoupon) => taken.has(mark(offer)) || offer.is_receive !== 0 }
}
