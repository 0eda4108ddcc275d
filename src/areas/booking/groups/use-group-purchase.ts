import { computed, reactive, ref } from 'vue'
import type { GroupBuyGoods } from '@/server/group'
import type { Sku } from '@/server/goods'
import { handOver } from '@/shared/goods/goods-purchase'
import { usePurchase } from '@/shared/goods/use-purchase'
import { useLoginOffer } from '@/shared/requests/use-login-offer'
import { usePage } from '@/shell/use-page'

/** Goods that cost less in a group: bought in a new one, in somebody's, or alone at the usual price. */
export function useGroupPurchase(goods: () => GroupBuyGoods | undefined, attrId?: string) {
  const { push } = usePage()
  const isAlone = ref(false)
  /** The group to join; empty for a new one. */
  let active_id = ''

  const purchase = usePurchase({
    goods,
    attrId,
    most: () => Number((isAlone.value ? sku.value?.original_stock : sku.value?.stock) ?? 1),
    allowsMember: useLoginOffer(),
  })
  const sku = computed(() => goods()?.attr_list.find(({ id }) => id === purchase.choice.sku?.id))

  async function buy({ id: goods_attr_id }: Sku, num: number) {
    const { id, group_buy } = goods()!
    handOver({ id, goods_attr_id, num })
    if (isAlone.value) await push('pages/order/submit')
    else {
      const { now_active_id } = group_buy
      await push('mch/group-buy/submit', { goods_id: id, is_index: 1, active_id, now_active_id })
    }
  }

  return reactive({
    purchase,
    /** What is chosen, with both its prices. */
    sku,
    head: computed(() => ({
      picture: sku.value?.pic_url || goods()!.cover_pic,
      price: (isAlone.value ? sku.value?.price : sku.value?.group_buy_price) ?? goods()!.min_price,
      stock: Number((isAlone.value ? sku.value?.original_stock : sku.value?.stock) ?? 0),
    })),
    join(group: number | string = '') {
      isAlone.value = false
      active_id = String(group)
      purchase.choose(buy)
    },
    buyAlone() {
      isAlone.value = true
      purchase.choose(buy)
    },
    /** Chooses for the button tapped last. */
    choose: () => purchase.choose(buy),
  })
}
