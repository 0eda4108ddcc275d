import { computed, shallowRef, watch } from 'vue'
import type { AttrGroup, Goods, Sku } from '@/server/goods'

/** Goods as far as their attributes go. */
export interface SkuGoods {
  id: number
  use_attr?: number | string
  attr_groups?: AttrGroup[]
  attr_list?: Sku[]
  /** One value is picked of all groups together, instead of one of each. */
  picksOne?: boolean
}

export interface SkuChoice {
  /** Goods without attributes have one group with one value. */
  readonly groups: AttrGroup[]
  /** The value picked in each group. */
  readonly picks: Record<number, number>
  readonly names: string
  /** What the picks amount to; undefined when the goods don't come like that. */
  readonly sku: Sku | undefined
  /** Nothing is left of this value with the others as they are picked. */
  isSoldOut: (group: number, value: number) => boolean
  /** The shopper has picked something. */
  readonly touched: boolean
  choose: (group: number, value: number) => void
}

const sorted = (ids: (number | string)[]) => ids.map(String).sort().join(':')

/** What the shopper picks of goods with attributes; starts with the entry `attrId`, else with each group's first value. */
export function useSkuChoice(goods: () => SkuGoods | undefined, attrId?: number | string): SkuChoice {
  const tapped = shallowRef<Record<number, number>>({})
  // What was picked outlives a new record of the same goods.
  watch(
    () => goods()?.id,
    () => (tapped.value = {}),
    { flush: 'sync' },
  )

  const hasGroups = computed(() => Number(goods()?.use_attr ?? 0) !== 0 && Boolean(goods()?.attr_groups?.length))
  const groups = computed((): AttrGroup[] => {
    if (hasGroups.value) return goods()!.attr_groups!.filter(({ attr_list }) => attr_list?.length)
    const only = goods()?.attr_list?.[0]?.attr_list?.[0]
    return only ? [{ ...only, attr_list: [only] }] : []
  })

  const picked = computed(() => {
    const linked = goods()?.attr_list?.find(({ id }) => id === Number(attrId))?.attr_list ?? []
    const only = groups.value.find(({ attr_group_id }) => attr_group_id in tapped.value) ?? groups.value[0]
    return (goods()?.picksOne && only ? [only] : groups.value).map(({ attr_group_id, attr_list }) => {
      const at = (wanted: (id: number) => boolean) => attr_list.find(({ attr_id }) => wanted(attr_id))
      const value =
        at(id => id === tapped.value[attr_group_id]) ?? at(id => linked.some(one => one.attr_id === id)) ?? attr_list[0]
      return { attr_group_id, attr_id: value?.attr_id ?? 0, attr_name: value?.attr_name ?? '' }
    })
  })
  const picks = computed(() => Object.fromEntries(picked.value.map(one => [one.attr_group_id, one.attr_id])))
  const names = computed(() => picked.value.map(({ attr_name }) => attr_name).join('， '))
  function skuOf(values: number[]) {
    const entries = goods()?.attr_list ?? []
    if (!hasGroups.value) return entries[0]
    const sign = sorted(values)
    // Some lists write the ids in another order than that of the groups, and a single one as a number.
    return entries.filter(({ sign_id }) => sorted(String(sign_id).split(':')) === sign).at(-1)
  }
  const sku = computed(() => skuOf(picked.value.map(({ attr_id }) => attr_id)))

  return {
    get groups() {
      return groups.value
    },
    get picks() {
      return picks.value
    },
    get names() {
      return names.value
    },
    get sku() {
      return sku.value
    },
    get touched() {
      return Object.keys(tapped.value).length > 0
    },
    isSoldOut(group, value) {
      const others = goods()?.picksOne ? [] : picked.value.filter(one => one.attr_group_id !== group)
      const found = skuOf([value, ...others.map(({ attr_id }) => attr_id)])
      return !found || Number(found.stock) === 0
    },
    choose: (group, value) => {
      tapped.value = { ...(!goods()?.picksOne && tapped.value), [group]: value }
    },
  }
}

/** What stands over the attributes where the price is the same for everybody. Goods without a choice tell no stock. */
export function headOf(
  { use_attr, cover_pic, min_price }: Pick<Goods, 'use_attr' | 'cover_pic' | 'min_price'>,
  { sku }: SkuChoice,
) {
  const hasChoice = use_attr === 1
  return {
    picture: (hasChoice && sku?.pic_url) || cover_pic,
    price: sku?.price ?? min_price,
    stock: !hasChoice ? undefined : sku ? sku.stock : 0,
  }
}
