import { computed, reactive, ref, watch } from 'vue'
import type { Sku } from '@/server/goods'
import type { GroupBuyGoods } from '@/server/group-buy'
import { storeForOrderForm } from '@/shared/goods/goods-purchase'
import { usePurchase } from '@/shared/goods/use-purchase'
import { sheetHeader } from '@/shared/goods/use-sku-choice'
import { useLoginOffer } from '@/shared/requests/use-login-offer'
import { usePage } from '@/shell/use-page'

interface GroupPurchaseSettings {
  /** The id of the variant that is chosen at first. */
  skuId?: string
  /** The id of the running offer, for the order form. The page of a single group doesn't give it. */
  offerId?: () => number | undefined
  /** Whether the member can still join this group. If not, the choice of variants for it closes. */
  canJoin: (groupId: number) => boolean
}

/** Buys goods in a new group, in an existing group, or alone at the usual price. */
export function useGroupPurchase(
  goodsId: number,
  goods: () => GroupBuyGoods | undefined,
  { skuId, offerId, canJoin }: GroupPurchaseSettings,
) {
  const { push } = usePage()
  const isAlone = ref(false)
  /** The id of the group to join; undefined for a new one. */
  const groupId = ref<number>()
  const offerLogin = useLoginOffer()

  const purchase = usePurchase({
    goods,
    skuId,
    most: () => stock.value ?? 1,
    // A visitor may be in the group already, so joining asks for the login first. Otherwise the order form does.
    allowsPurchase: async () => isAlone.value || groupId.value === undefined || offerLogin(),
  })
  const sku = computed(() => goods()?.attr_list?.find(({ id }) => id === purchase.choice.sku?.id))
  const stock = computed(() => (isAlone.value ? sku.value?.original_stock : sku.value?.stock))
  const price = computed(() => {
    const { min_price, group_buy } = goods()!
    return isAlone.value ? (sku.value?.price ?? min_price) : (sku.value?.group_buy_price ?? group_buy.group_buy_price)
  })

  async function buy({ id: goods_attr_id }: Sku, num: number) {
    storeForOrderForm({ id: goodsId, goods_attr_id, num })
    if (isAlone.value) await push('pages/order/submit')
    // `is_index` marks a group order.
    else
      await push('mch/group-buy/submit', {
        goods_id: goodsId,
        is_index: 1,
        active_id: groupId.value ?? '',
        now_active_id: offerId?.(),
      })
  }

  // A visitor who logs in here may turn out to be in the group already, and would pay for a second place.
  watch(
    () => groupId.value === undefined || canJoin(groupId.value),
    isPossible => {
      if (isPossible) return
      groupId.value = undefined
      if (!isAlone.value) purchase.close()
    },
  )

  return reactive({
    purchase,
    /** The chosen variant with both prices. */
    sku,
    head: computed(() => {
      const head = sheetHeader(goods()!, purchase.choice)
      return { ...head, price: price.value, stock: head.stock === undefined ? undefined : (stock.value ?? 0) }
    }),
    /** Without an `id` it opens a new group. */
    join(id?: number) {
      isAlone.value = false
      groupId.value = id
      purchase.choose(buy)
    },
    buyAlone() {
      isAlone.value = true
      purchase.choose(buy)
    },
    /** Opens the choice of variants for the kind of purchase chosen last, alone or in a group; at first for a new group. */
    choose: () => purchase.choose(buy),
  })
}
