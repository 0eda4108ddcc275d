import { computed, shallowRef, watch } from 'vue'
import type { AttrGroup, Goods, Sku } from '@/server/goods'

/** The fields of a product that concern its attributes. */
export interface SkuGoods {
  id: number
  use_attr?: number | string
  attr_groups?: AttrGroup[]
  attr_list?: Sku[]
  /** Only one value is selected in total, instead of one per group. */
  picksOne?: boolean
}

export interface SkuChoice {
  /** A product without attributes has one group with one value. */
  readonly groups: AttrGroup[]
  /** The selected value of each group. */
  readonly picks: Record<number, number>
  /** The names of the selected values, as one text. */
  readonly names: string
  /** The SKU for the selected values; undefined if there is none. */
  readonly sku: Sku | undefined
  /** Whether this value is sold out in combination with the other selected ones. */
  isSoldOut: (group: number, value: number) => boolean
  /** The shopper has selected something. */
  readonly hasChosen: boolean
  choose: (group: number, value: number) => void
}

/** The same text for the same ids in any order. */
const keyOf = (ids: (number | string)[]) => ids.map(String).sort().join(':')

/** The selected attributes of a product. Starts with the SKU `skuId`, or with the first value of each group. */
export function useSkuChoice(goods: () => SkuGoods | undefined, skuId?: number | string): SkuChoice {
  const tapped = shallowRef<Record<number, number>>({})
  // Kept when the same product is reloaded, also after 收藏: otherwise the first size could be bought unnoticed.
  watch(
    () => goods()?.id,
    () => (tapped.value = {}),
    { flush: 'sync' },
  )

  const hasGroups = computed(() => Number(goods()?.use_attr ?? 0) !== 0 && Boolean(goods()?.attr_groups?.length))
  const groups = computed((): AttrGroup[] => {
    if (hasGroups.value) return goods()!.attr_groups!.filter(({ attr_list }) => attr_list?.length)
    const onlyValue = goods()?.attr_list?.[0]?.attr_list?.[0]
    return onlyValue ? [{ ...onlyValue, attr_list: [onlyValue] }] : []
  })

  const picked = computed(() => {
    const initial = goods()?.attr_list?.find(({ id }) => id === Number(skuId))?.attr_list ?? []
    const singleGroup = groups.value.find(({ attr_group_id }) => attr_group_id in tapped.value) ?? groups.value[0]
    return (goods()?.picksOne && singleGroup ? [singleGroup] : groups.value).map(({ attr_group_id, attr_list }) => {
      const value =
        attr_list.find(({ attr_id }) => attr_id === tapped.value[attr_group_id]) ??
        attr_list.find(({ attr_id }) => initial.some(attribute => attribute.attr_id === attr_id)) ??
        attr_list[0]
      return { attr_group_id, attr_id: value?.attr_id ?? 0, attr_name: value?.attr_name ?? '' }
    })
  })
  const picks = computed(() =>
    Object.fromEntries(picked.value.map(({ attr_group_id, attr_id }) => [attr_group_id, attr_id])),
  )
  const names = computed(() => picked.value.map(({ attr_name }) => attr_name).join('， '))
  function skuOf(values: number[]) {
    const entries = goods()?.attr_list ?? []
    if (!hasGroups.value) return entries[0]
    const key = keyOf(values)
    // Some lists have the ids in another order than the groups, and a single id as a number.
    // Of SKUs with the same ids the last one counts.
    return entries.filter(({ sign_id }) => keyOf(String(sign_id).split(':')) === key).at(-1)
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
    get hasChosen() {
      return Object.keys(tapped.value).length > 0
    },
    isSoldOut(group, value) {
      const others = goods()?.picksOne ? [] : picked.value.filter(({ attr_group_id }) => attr_group_id !== group)
      const found = skuOf([value, ...others.map(({ attr_id }) => attr_id)])
      return !found || Number(found.stock) === 0
    },
    choose: (group, value) => {
      tapped.value = { ...(!goods()?.picksOne && tapped.value), [group]: value }
    },
  }
}

/** The header of the attribute sheet. Products without attributes show no stock. */
export function sheetHeader(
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
