import { shallowReactive } from 'vue'
import { couponApi, type OfferedCoupon, ReceiveType } from '@/server/coupon'
import { otherWay } from '@/server/endpoint'
import { askMall, Unanswered } from '@/session/request'
import { session } from '@/session/session'
import { isRefusal } from '@/shared/requests/refusals'
import { useAction } from '@/shared/requests/use-action'
import { toast } from '@/shell/feedback'

/** Where coupons are offered: on a goods page, in the coupon centre, or in a block of a page. */
export type CouponPlace = 'goodsPage' | 'centre' | 'block'

/** Counts the coupons taken. The count serves as a clock. */
let clock = 0
/** When each offer was taken, by member and offer. Other pages may still hold the offer as not taken. */
const taken = shallowReactive(new Map<string, number>())
/** When an offer was first shown. Its own `is_receive` includes everything before that. */
const shown = new WeakMap<OfferedCoupon, number>()
const keyOf = ({ id }: OfferedCoupon) => `${session.member.get()} ${id}`

function isTaken(offer: OfferedCoupon) {
  if (!shown.has(offer)) shown.set(offer, clock)
  return offer.is_receive !== 0 || (taken.get(keyOf(offer)) ?? 0) > shown.get(offer)!
}

/** Takes coupons for the member, and tells which have been taken. */
export function useCouponTaking(place: CouponPlace) {
  const take = useAction(async (offer: OfferedCoupon) => {
    const isOnGoods = place === 'goodsPage'
    const fields = { coupon_id: offer.id, receive_type: isOnGoods ? ReceiveType.product : ReceiveType.elsewhere }
    try {
      await askMall(isOnGoods ? couponApi.receive : otherWay(couponApi.receive), fields, { loading: true })
    } catch (error) {
      // The member may have it already, from an earlier request whose answer was lost.
      if (!(error instanceof Unanswered) && !isRefusal(error)) throw error
      const offers = await askMall(couponApi.offers, undefined, { quiet: true }).catch(() => undefined)
      if (!offers?.list.some(({ id, is_receive }) => id === offer.id && is_receive)) throw error
    }
    taken.set(keyOf(offer), ++clock)
    if (isOnGoods) toast('领取成功')
  })
  return { take, isTaken }
}
