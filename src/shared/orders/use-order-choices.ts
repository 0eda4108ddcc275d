import { reactive, shallowRef, watch } from 'vue'
import type { UserCoupon } from '@/server/coupon'
import type { CouponUse, OrderPreview, PreviewGroup } from '@/server/order'
import { tell } from '@/session/request'
import { toast } from '@/shell/feedback'
import { isFinalNo } from '@/shared/requests/is-final-no'
import { useLoad } from '@/shared/requests/use-load'

/** What a shopper may spend on an order beside money, in the server's spelling. */
export interface OrderChoices {
  use_coupon_list: CouponUse[]
  use_score: 0 | 1
  deduct_currencies: string[]
}

/** Goods that one coupon can be used for. */
export type CouponGroup = Pick<PreviewGroup, 'goods_id' | 'coupon_list' | 'usable_user_coupon_id' | 'coupon'>

/** As much of a preview as the choices need. */
export interface ChoicePreview extends Pick<OrderPreview, 'currency_list' | 'score_enable'> {
  /** Each part tells, by a currency's code, what that pays of it. */
  list: {
    same_goods_list: CouponGroup[]
    score?: { use: boolean | number; deduction_price?: string | number }
    [currency: string]: unknown
  }[]
}

const isSame = (one: OrderChoices, other: OrderChoices) => JSON.stringify(one) === JSON.stringify(other)

const NONE: OrderChoices = { use_coupon_list: [], use_score: 0, deduct_currencies: [] }

/**
 * Coupons, points and currencies of an order. Every choice asks for a new preview, and the server has the last word,
 * also on what was chosen before (`former`).
 */
export function useOrderChoices<Preview extends ChoicePreview>(
  ask: (choices: OrderChoices) => Promise<Preview>,
  former?: OrderChoices,
) {
  const chosen = reactive<OrderChoices>({ ...NONE, ...former })
  const currencies = shallowRef<OrderPreview['currency_list']>([])
  const declined = shallowRef<CouponGroup>()
  /** The choices of the last preview. */
  let accepted = former && NONE

  const preview = useLoad(
    async () => {
      const wanted = { ...chosen }
      try {
        return await ask(wanted)
      } catch (error) {
        const isNewest = () => isSame(wanted, chosen)
        if (!accepted || isSame(wanted, accepted) || !isNewest() || !isFinalNo(error)) throw error
        // Where the mall takes the order without the last choice, that is what it won't have.
        const former = await ask({ ...accepted }).catch(() => {
          throw error
        })
        if (isNewest()) {
          tell(error)
          Object.assign(chosen, accepted)
        }
        return former
      }
    },
    { live: true },
  )

  watch(
    () => preview.data as Preview | undefined,
    answer => {
      if (!answer) return
      chosen.use_coupon_list = answer.list
        .flatMap(part => part.same_goods_list)
        .filter(group => group.coupon_list?.some(({ id }) => id === group.usable_user_coupon_id))
        .map(({ goods_id, usable_user_coupon_id }) => ({ goods_id, user_coupon_id: usable_user_coupon_id }))
      // Some forms are not told whether points are used: there the switch stays as it was set.
      const score = answer.list[0]?.score
      if (score) chosen.use_score = Number(score.use) ? 1 : 0
      if (answer.currency_list?.length) currencies.value = answer.currency_list
      declined.value = undefined
      accepted = { ...chosen }
    },
    { flush: 'sync' },
  )

  const withoutGroup = ({ goods_id }: CouponGroup) => chosen.use_coupon_list.filter(use => use.goods_id !== goods_id)
  const used = ({ goods_id, coupon_list }: CouponGroup) =>
    coupon_list?.find(({ id }) =>
      chosen.use_coupon_list.some(use => use.goods_id === goods_id && use.user_coupon_id === id),
    )

  return {
    preview,
    chosen,
    get currencies() {
      return currencies.value
    },
    /** The coupon in use for a group. */
    used,
    /** What the row of a group says. */
    caption: (group: CouponGroup) =>
      declined.value === group
        ? '不使用优惠券'
        : group.coupon?.coupon_error || used(group)?.coupon_data.name || '请选择优惠券',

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
      chosen.deduct_currencies = [...chosen.deduct_currencies.filter(one => one !== code), ...(use ? [code] : [])]
      void preview.reload()
    },
    /** What points pay of the order. */
    get paidByPoints() {
      return (preview.data?.list ?? []).reduce((sum, { score }) => sum + Number(score?.deduction_price ?? 0), 0)
    },
    /** What a currency pays of the order: each merchant's part tells its own share. */
    deducted: (code: string) =>
      (preview.data?.list ?? []).reduce(
        (sum, part) =>
          sum + Number((part[code] as { used_deduct_money?: string | number } | undefined)?.used_deduct_money ?? 0),
        0,
      ),
  }
}

export type OrderChoiceState = Omit<ReturnType<typeof useOrderChoices>, 'preview'>
