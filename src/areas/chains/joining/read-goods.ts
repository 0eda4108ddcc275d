import { type ChainRecord, type ChainGoodsRecord, type ChainCartLine, ChainGoodsType } from '@/server/chain'
import type { AttrGroup, Sku } from '@/server/goods'
import { isInStock } from '@/shared/goods/is-in-stock'
import type { SkuGoods } from '@/shared/goods/use-sku-choice'
import { readList } from '@/shared/texts/read-json'

/** An attribute group as the mall writes it: without ids. */
interface WrittenGroup {
  attr_group_name: string
  attr_list: { attr_name: string }[]
}

/**
 * A chain's product for the attribute sheet. Its SKUs come without attributes, in the order of the combinations: red S,
 * red M, blue S, blue M. A supplier's product has one SKU for each value, whatever its group.
 */
export function skuGoods({ goods, attr, type }: ChainGoodsRecord): SkuGoods {
  const writtenGroups = readList<WrittenGroup>(goods?.attr_groups).filter(({ attr_list }) => attr_list?.length)
  /** The buyer chooses one value in all, not one of each group. */
  const picksOne = type === ChainGoodsType.supplier
  const attr_groups = writtenGroups.map(({ attr_group_name, attr_list }, groupIndex): AttrGroup => ({
    attr_group_id: groupIndex + 1,
    attr_group_name,
    // Ids that no value of another group has.
    attr_list: attr_list.map(({ attr_name }, index) => ({ attr_id: (groupIndex + 1) * 1000 + index, attr_name })),
  }))
  /** The attribute values of a SKU. */
  const valuesAt = (skuIndex: number) => {
    if (picksOne)
      return attr_groups
        .flatMap(({ attr_list, ...group }) => attr_list.map(value => ({ ...group, ...value })))
        .slice(skuIndex, skuIndex + 1)
    // The last group changes with each SKU, the first one most seldom.
    let rest = skuIndex
    return [...attr_groups]
      .reverse()
      .map(({ attr_list, ...group }) => {
        const value = attr_list[rest % attr_list.length]!
        rest = Math.floor(rest / attr_list.length)
        return { ...group, ...value }
      })
      .reverse()
  }
  const defaultValue = { attr_group_id: 0, attr_group_name: '规格', attr_id: 0, attr_name: '默认' }
  const attr_list = attr.map(({ id, price, stock, pic_url }, skuIndex): Sku => {
    const values = valuesAt(skuIndex)
    const sign_id = values.map(({ attr_id }) => attr_id).join(':')
    return {
      id,
      price: String(price),
      original_price: '',
      stock,
      pic_url,
      sign_id,
      attr_list: values.length ? values : [defaultValue],
    }
  })
  const use_attr = attr_groups.length && attr.length > 1 ? 1 : 0
  return { id: goods?.id ?? 0, use_attr, attr_groups, attr_list, picksOne }
}

/** Whether the stock covers the minimum quantity of one order. */
export const isEnough = (stock: number | undefined, minimum: number) => isInStock(stock) && !(Number(stock) < minimum)

/** Leaves out the lines of deleted products, which have neither `goods` nor `attrs`. */
export const readLines = (lines: ChainCartLine[] = []) => lines.filter(({ goods, attrs }) => goods && attrs)

/** The mall refuses an order that contains a sold-out line. */
export const isSoldOut = ({ goods, attrs, minimum_num }: ChainCartLine) =>
  !isInStock(goods.goods_stock) || !isEnough(attrs.stock, minimum_num)

/** All products of a chain have the same type. */
export const goodsTypeOf = ({ goodsUnion }: Pick<ChainRecord, 'goodsUnion'>) =>
  goodsUnion?.[0]?.type ?? ChainGoodsType.organiser
