import { computed, reactive, watch } from 'vue'
import { goodsApi, type Goods } from '@/server/goods'
import { askMall, Refused, showError } from '@/session/request'
import type { SkuChoice } from '@/shared/goods/use-sku-choice'

/**
 * The member's own price of the chosen combination. The mall is asked once for each combination and product record.
 * Late answers are shown only while their combination is the chosen one.
 */
export function useSkuPrice(
  id: number,
  record: () => Goods | undefined,
  choice: SkuChoice,
  onRefused: (refusal: Refused) => void,
) {
  const answers = reactive(new Map<number, { min_price: string; price?: string }>())
  const asked = new Set<number>()

  async function ask(goods_attr_id: number) {
    if (asked.has(goods_attr_id)) return
    asked.add(goods_attr_id)
    try {
      const { goods: answer } = await askMall(goodsApi.detail, { id, goods_attr_id })
      const price = answer.attr_list.find(sku => sku.id === goods_attr_id)?.price
      answers.set(goods_attr_id, { min_price: answer.min_price, price })
    } catch (error) {
      asked.delete(goods_attr_id)
      if (error instanceof Refused) onRefused(error)
      else showError(error)
    }
  }

  // A new record has new prices. `sync` empties `asked` before the watcher below looks into it.
  watch(record, () => asked.clear(), { flush: 'sync' })
  const chosen = computed(() => (choice.hasChosen ? choice.sku : undefined))
  watch(chosen, sku => sku && void ask(sku.id))
  const answer = computed(() => chosen.value && answers.get(chosen.value.id))

  return {
    pagePrice: computed(() => answer.value?.min_price ?? chosen.value?.price ?? record()?.min_price ?? ''),
    pageOriginal: computed(() => (chosen.value ?? record())?.original_price),
    /** In the attribute sheet. */
    sheetPrice: computed(() => answer.value?.price ?? choice.sku?.price ?? record()?.min_price ?? ''),
  }
}
