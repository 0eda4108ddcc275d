import { reactive, shallowRef, watch } from 'vue'
import type { UserCoupon } from '@/server/coupon'
import type { CouponUse, OrderPreview, PreviewGroup } from '@/server/order'
import { showError } from '@/session/request'
import { isRefusal, unlessRefused } from '@/shared/requests/refusals'
import { useLoad } from '@/shared/requests/use-load'
import { sum } from '@/shared/texts/money'
import { toast } from '@/shell/feedback'

/** The coupons, points and currencies that pay part of an order, in the server's spelling. */
export interface OrderChoices {
  use_coupon_list: CouponUse[]
  use_score: 0 | 1
  deduct_currencies: string[]
}

/** Goods that share a coupon. */
export type CouponGroup = Pick<PreviewGroup, 'goods_id' | 'coupon_list' | 'usable_user_coupon_id' | 'coupon'>

/** The fields of a preview that the choices need. */
export interface ChoicePreview extends Pick<OrderPreview, 'currency_list' | 'score_enable'> {
  /** The parts by seller. A field named like a currency's code holds what that currency pays. */
  list: {
    same_goods_list: CouponGroup[]
    score?: { use: boolean | number }
    [currency: string]: unknown
  }[]
}

const isSame = (one: OrderChoices, other: OrderChoices) => JSON.stringify(one) === JSON.stringify(other)

const NONE: OrderChoices = { use_coupon_list: [], use_score: 0, deduct_currencies: [] }

/**
 * The coupons, points and currencies chosen for an order. Every choice loads a new preview, in which the server may change
 * the choices. `former`: the choices before a reload of the page.
 */
export function useOrderChoices<Preview extends ChoicePreview>(
  ask: (choices: OrderChoices) => Promise<Preview>,
  former?: OrderChoices,
) {
  const chosen = reactive<OrderChoices>({ ...NONE, ...former })
  const currencies = shallowRef<OrderPreview['currency_list']>([])
  /** The group whose coupon was just removed: its row says 不使用优惠券 until the new preview is there. */
  const declined = shallowRef<CouponGroup>()
  /** The choices of the last preview that the mall accepted. */
  let accepted = NONE

  const preview = useLoad(
    async () => {
      const wanted = { ...chosen }
      const isNewest = () => isSame(wanted, chosen)
      try {
        return await ask(wanted)
      } catch (error) {
        if (!isRefusal(error)) throw error
        // If the mall accepts the order with fewer choices, a choice was refused, not the order. Also an accepted choice can
        // be refused later: the coupon may have been used on another phone.
        const refused = [wanted]
        for (const fewer of [accepted, { ...wanted, use_coupon_list: [] }, NONE]) {
          if (!isNewest() || refused.some(choices => isSame(choices, fewer))) continue
          const answer = await unlessRefused(ask({ ...fewer }))
          refused.push(fewer)
          if (!answer) continue
          // A busy mall refuses anything: the same choices may be accepted a moment later.
          const second = await unlessRefused(ask(wanted))
          if (second) return second
          if (isNewest()) {
            showError(error)
            Object.assign(chosen, fewer)
          }
          return answer
        }
        throw error
      }
    },
    { live: true },
  )

  watch(
    () => preview.data as Preview | undefined,
    answer => {
      if (!answer) return
      const parts = answer.list ?? []
      chosen.use_coupon_list = parts
        .flatMap(part => part.same_goods_list ?? [])
        .filter(group => group.coupon_list?.some(({ id }) => id === group.usable_user_coupon_id))
        .map(({ goods_id, usable_user_coupon_id }) => ({ goods_id, user_coupon_id: usable_user_coupon_id }))
      // Some previews don't say whether points are used: the switch stays. Some sellers take no points.
      const scores = parts.flatMap(({ score }) => score ?? [])
      if (scores.length) chosen.use_score = scores.some(({ use }) => Number(use)) ? 1 : 0
      if (answer.currency_list?.length) currencies.value = answer.currency_list
      declined.value = undefined
      accepted = { ...chosen }
    },
    { flush: 'sync' },
  )

  const withoutGroup = ({ goods_id }: CouponGroup) => chosen.use_coupon_list.filter(use => use.goods_id !== goods_id)
  const couponOf = ({ goods_id, coupon_list }: CouponGroup) =>
    coupon_list?.find(({ id }) =>
      chosen.use_coupon_list.some(use => use.goods_id === goods_id && use.user_coupon_id === id),
    )

  return {
    preview,
    chosen,
    get currencies() {
      return currencies.value
    },
    /** The coupon used for a group. */
    used: couponOf,
    /** The text in the coupon row of a group. */
    caption: (group: CouponGroup) =>
      declined.value === group
        ? '不使用优惠券'
        : group.coupon?.coupon_error || couponOf(group)?.coupon_data.name || '请选择优惠券',

    takeCoupon(group: CouponGroup, coupon: UserCoupon) {
      const others = withoutGroup(group)
      const isTaken = others.some(use => use.user_coupon_id === coupon.id)
      if (isTaken) toast('不能选择相同的优惠券')
      chosen.use_coupon_list = isTaken ? others : [...others, { goods_id: group.goods_id, user_coupon_id: coupon.id }]
      void preview.reload()
    },
    dropCoupon(group: CouponGroup) {
      chosen.use_coupon_list = withoutGroup(group)
      declined.value = group
      void preview.reload()
    },
    usePoints(use: boolean) {
      chosen.use_score = use ? 1 : 0
      void preview.reload()
    },
    useCurrency(code: string, use: boolean) {
      chosen.deduct_currencies = [
        ...chosen.deduct_currencies.filter(currency => currency !== code),
        ...(use ? [code] : []),
      ]
      void preview.reload()
    },
    /** The amount that a currency pays, added up over all sellers. */
    deducted: (code: string) =>
      sum(
        preview.data?.list ?? [],
        part => (part[code] as { used_deduct_money?: string | number } | undefined)?.used_deduct_money,
      ),
  }
}

export type OrderChoiceState = Omit<ReturnType<typeof useOrderChoices>, 'preview'>
