import { shallowReactive } from 'vue'
import { couponApi, type OfferedCoupon, ReceiveType } from '@/server/coupon'
import { get, post, Unanswered } from '@/session/request'
import { session } from '@/session/session'
import { isFinalNo } from '@/shared/requests/is-final-no'
import { toast } from '@/shell/feedback'
import { useAction } from '@/shared/requests/use-action'

/** Where coupons are offered: on a goods page, in the coupon centre, or in a block of a page. */
export type CouponPlace = 'goods' | 'centre' | 'block'

/** Grows with each coupon that is taken. */
let now = 0
/** When a member took an offer: other pages may still show it as free. */
const taken = shallowReactive(new Map<string, number>())
/** When an offer was first shown: what was taken before that, the mall has told with it. */
const shown = new WeakMap<OfferedCoupon, number>()
const mark = ({ id }: OfferedCoupon) => `${session.member.get()} ${id}`

function isTaken(offer: OfferedCoupon) {
  if (!shown.has(offer)) shown.set(offer, now)
  return offer.is_receive !== 0 || (taken.get(mark(offer)) ?? 0) > shown.get(offer)!
}

/** Takes offered coupons for the member, and knows which are taken. */
export function useCouponTaking(place: CouponPlace) {
  const take = useAction(async (offer: OfferedCoupon) => {
    const onGoods = place === 'goods'
    const ask = { coupon_id: offer.id, receive_type: onGoods ? ReceiveType.product : ReceiveType.elsewhere }
    try {
      await (onGoods ? post : get)(couponApi.receive, ask, { loading: true })
    } catch (error) {
      // Theirs already, perhaps by an earlier tap whose answer was lost.
      if (!(error instanceof Unanswered) && !isFinalNo(error)) throw error
      const offers = await get(couponApi.offers, undefined, { quiet: true }).catch(() => undefined)
      if (!offers?.list.some(({ id, is_receive }) => id === offer.id && is_receive)) throw error
    }
    // The record knows it too: a sheet that is closed and opened draws it anew.
    offer.is_receive = 1
    taken.set(mark(offer), ++now)
    if (onGoods) toast('领取成功')
  })
  return { take, isTaken }
}
