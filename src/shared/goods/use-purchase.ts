import { computed, reactive, ref, shallowRef } from 'vue'
import type { Sku } from '@/server/goods'
import { must, useAction } from '@/shared/requests/use-action'
import { toast } from '@/shell/feedback'
import { usePage } from '@/shell/use-page'
import { isInStock } from './is-in-stock'
import { type SkuGoods, useSkuChoice } from './use-sku-choice'

/** What the page does with the chosen SKU: add it to the cart, or open an order form. */
export type Buy = (sku: Sku, num: number) => unknown

export interface PurchaseSettings {
  goods: () => SkuGoods | undefined
  /** Id of the SKU that is selected at first. */
  skuId?: number | string
  /** The largest quantity. */
  most?: () => number
  /** Keeps the sheet open after a purchase, for another SKU. */
  staysOpen?: boolean
  /** The reason why the product isn't on sale now. */
  closed?: () => string | false
  /** The message if the SKU is sold out. */
  soldOut?: string
  /** Checks each new quantity, and shows the reason for a refusal. */
  allowsQuantity?: (wanted: number) => Promise<boolean>
  /** Checks the final choice, and shows the reason for a refusal. */
  allowsPurchase?: (num: number) => Promise<boolean>
}

const nextTap = () =>
  new Promise(begin => {
    for (const event of ['mousedown', 'keydown']) addEventListener(event, begin, { capture: true, once: true })
  })

/** The steps of a purchase: a button opens the attribute sheet for SKU and quantity, then its `buy` continues. */
export function usePurchase({
  goods,
  skuId,
  most,
  staysOpen,
  closed,
  soldOut = '该商品已没有库存!',
  allowsQuantity,
  allowsPurchase,
}: PurchaseSettings) {
  const { isOnTop } = usePage()
  const choice = useSkuChoice(goods, skuId)
  const quantity = ref(1)
  const shownQuantity = computed(() => Math.max(1, Math.min(quantity.value, most?.() ?? Infinity)))
  /** The last allowed quantity, and the pending check of the newest one. */
  let accepted = 1
  let newestCheck: Promise<boolean> | undefined
  /** The purchase that the sheet is open for. A new object each time. */
  const opened = shallowRef<{ buy?: Buy }>()

  /** Whether this quantity may be bought. Shows the reason if not. */
  async function allows(wanted: number) {
    if (wanted < 1) toast('至少选择一件商品')
    else if (wanted > (most?.() ?? Infinity)) toast('该宝贝不能购买更多')
    else return allowsQuantity?.(wanted) ?? true
    return false
  }

  return reactive({
    choice,
    quantity: shownQuantity,
    most: computed(() => most?.()),
    /** With `allowsQuantity`, the button 减少 says why 0 can't be chosen. */
    least: allowsQuantity ? 0 : 1,
    isOpen: computed(() => opened.value !== undefined),
    close: () => void (opened.value = undefined),

    /** Opens the sheet. Without `buy` it only selects attributes. */
    choose(buy?: Buy) {
      const reason = buy && closed?.()
      if (reason) toast(reason)
      else opened.value = { buy }
    },

    /** Shows a new quantity at once, and returns to the last allowed one if it is refused. */
    async change(wanted: number) {
      const check = allows(wanted)
      newestCheck = check
      if (wanted) quantity.value = wanted
      const isAllowed = await check
      if (isAllowed) accepted = wanted
      if (check !== newestCheck) return
      quantity.value = accepted
      // The tap that ended the typing may be on the sheet's button: it isn't meant for the former quantity.
      if (!isAllowed) await nextTap()
      if (check === newestCheck) newestCheck = undefined
    },

    /**
     * Buys what the sheet shows once all checks have passed. Until then it stays open: with a slow mall, shoppers would
     * otherwise see nothing of their purchase and begin a second one.
     */
    confirm: useAction(async () => {
      const purchase = opened.value
      let check = newestCheck
      if (allowsPurchase && !(await allowsPurchase(shownQuantity.value))) return
      // A quantity refused since the tap counts, too: the sheet is back at the former one, which nobody wants to buy.
      for (check ??= newestCheck; check; check = newestCheck) if (!(await check)) return
      if (!purchase || opened.value !== purchase || !isOnTop()) return
      const { sku } = choice
      must(sku && isInStock(sku.stock), soldOut)
      if (!staysOpen || !purchase.buy) opened.value = undefined
      if (!purchase.buy) return
      await purchase.buy(sku, shownQuantity.value)
      // Not each time the page shows: who chose 3 and then read the reviews would buy 1.
      quantity.value = accepted = 1
    }),
  })
}

export type Purchase = ReturnType<typeof usePurchase>
