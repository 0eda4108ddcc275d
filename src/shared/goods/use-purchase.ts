import { computed, reactive, ref, shallowRef } from 'vue'
import type { Sku } from '@/server/goods'
import { must, useAction } from '@/shared/requests/use-action'
import { toast } from '@/shell/feedback'
import { usePage } from '@/shell/use-page'
import { isLeft } from './is-left'
import { type SkuGoods, useSkuChoice } from './use-sku-choice'

/** What follows the choice is the page's own: the way into the cart, to an order form, or whatever it sells by. */
export type Buy = (sku: Sku, num: number) => unknown

export interface PurchaseSettings {
  goods: () => SkuGoods | undefined
  /** The entry to start with. */
  attrId?: number | string
  /** No more than this can be had at once. */
  most?: () => number
  /** Another kind may follow: the sheet closes by itself only for whoever buys nothing. */
  staysOpen?: boolean
  /** Why nothing is sold now, for whoever tries to buy. */
  closed?: () => string | false
  /** Said when nothing is left. */
  soldOut?: string
  /** Asked of each new quantity, of 0 too; says why not. */
  allowsQuantity?: (wanted: number) => Promise<boolean>
  /** Asked once the shopper has chosen; says why not. */
  allowsMember?: (num: number) => Promise<boolean>
}

/** The course of a purchase: a button asks what kind and how many in the attribute sheet, then its own `buy` takes over. */
export function usePurchase({
  goods,
  attrId,
  most,
  staysOpen,
  closed,
  soldOut = '该商品已没有库存!',
  allowsQuantity,
  allowsMember,
}: PurchaseSettings) {
  const { isOnTop } = usePage()
  const choice = useSkuChoice(goods, attrId)
  const quantity = ref(1)
  const shown = computed(() => Math.max(1, Math.min(quantity.value, most?.() ?? Infinity)))
  /** The last quantity that was allowed, and the answer that the newest one waits for. */
  let accepted = 1
  let newest: Promise<boolean> | undefined
  /** What the sheet is open for: another each time. */
  const opened = shallowRef<{ buy?: Buy }>()

  return reactive({
    choice,
    quantity: shown,
    most: computed(() => most?.()),
    /** Where 0 is asked of, the shopper hears why not. */
    least: allowsQuantity ? 0 : 1,
    isOpen: computed(() => opened.value !== undefined),
    close: () => void (opened.value = undefined),

    /** Opens the sheet. Without `buy` the shopper only looks through the attributes. */
    choose(buy?: Buy) {
      const why = buy && closed?.()
      if (why) toast(why)
      else opened.value = { buy }
    },

    /** A new quantity shows at once; when the newest is refused, the last accepted one comes back. */
    async change(wanted: number) {
      const answer = allowsQuantity?.(wanted) ?? Promise.resolve(true)
      newest = answer
      if (wanted) quantity.value = wanted
      const isAllowed = await answer
      if (isAllowed) accepted = wanted
      if (answer !== newest) return
      newest = undefined
      if (!isAllowed) quantity.value = accepted
    },

    /** The sheet stays open until the mall has agreed, and what it shows then is bought. */
    confirm: useAction(async () => {
      const mine = opened.value
      if (allowsMember && !(await allowsMember(shown.value))) return
      while (newest) if (!(await newest)) return
      if (!mine || opened.value !== mine || !isOnTop()) return
      const { sku } = choice
      must(sku && isLeft(sku.stock), soldOut)
      if (!staysOpen || !mine.buy) opened.value = undefined
      if (!mine.buy) return
      await mine.buy(sku, shown.value)
      quantity.value = accepted = 1
    }),
  })
}

export type Purchase = ReturnType<typeof usePurchase>
