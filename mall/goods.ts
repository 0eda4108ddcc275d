import type { Attribute, Goods, GoodsBlockItem, Sku } from '../src/server/goods.ts'
import { refuse } from './answer.ts'
import { catalogue, categories, type CatalogueGoods } from './data/catalogue.ts'
import { yuan } from './money.ts'
import { picture } from './pictures.ts'

export interface StockedGoods extends CatalogueGoods {
  skus: Sku[]
  /** Taken off sale by the merchant. Old orders still show it. */
  isOffShelf?: boolean
  /** For goods that are only sold elsewhere, such as prizes: what a buyer in the shop reads. */
  soldOnly?: string
  /** Sold between members; not shown in the shop. */
  isPrivate?: boolean
  /** The most pieces per order. */
  atMost?: number
}

/** Ids are unique for each attribute value: the second colour of goods 12 is 12012, its first size 12021. */
const attributesOf = ({ id, attributes }: CatalogueGoods): Attribute[][] =>
  attributes.map((group, groupIndex) =>
    group.values.map((value, valueIndex) => ({
      attr_group_id: id * 10 + groupIndex + 1,
      attr_group_name: group.name,
      attr_id: id * 1000 + (groupIndex + 1) * 10 + valueIndex + 1,
      attr_name: value.name,
    })),
  )

const combinations = (groups: Attribute[][]): Attribute[][] =>
  groups.reduce<Attribute[][]>((all, group) => all.flatMap(before => group.map(value => [...before, value])), [[]])

function skusOf(goods: CatalogueGoods): Sku[] {
  const groups = attributesOf(goods)
  const single: Attribute = { attr_group_id: 0, attr_group_name: '规格', attr_id: 0, attr_name: '默认' }
  return combinations(groups).map((attributes, at, all) => {
    // Larger sizes cost more, and one variant in nine is sold out.
    const price = goods.price + (attributes.length > 1 ? (at % groups[1]!.length) * 5 : 0)
    const coloured = goods.attributes[0]?.values.find(({ name }) => name === attributes[0]?.attr_name)
    return {
      id: goods.id * 100 + at + 1,
      sign_id: attributes.map(({ attr_id }) => attr_id).join(':'),
      price: yuan(price),
      original_price: yuan(price + goods.marketPrice - goods.price),
      stock: all.length > 4 && at % 9 === 7 ? 0 : Math.max(3, Math.round(goods.stock / all.length)),
      pic_url: picture(coloured?.picture ?? goods.pictures[0]!),
      attr_list: attributes.length ? attributes : [single],
    }
  })
}

export const stock: StockedGoods[] = catalogue.map(goods => ({ ...goods, skus: skusOf(goods) }))

const unlistedGoods: StockedGoods[] = []

/** Adds goods that can be found by id, but aren't in the mall's own lists, such as those of local stores. */
export function addUnlistedGoods(goods: CatalogueGoods[]): StockedGoods[] {
  const stocked = goods.map(product => ({ ...product, skus: skusOf(product) }))
  const taken = stocked.find(({ id }) => knownGoods(id))
  if (taken) throw new Error(`Two goods have the number ${taken.id}`)
  unlistedGoods.push(...stocked)
  return stocked
}

export const departmentOf = ({ category }: CatalogueGoods) => Math.floor(category / 10)

/** Brands, once for each department and category in which they have goods. */
export const brands = stock
  .flatMap(goods => [departmentOf(goods), goods.category].map(cat_id => ({ name: goods.brand, cat_id })))
  .filter(
    (brand, at, all) => all.findIndex(({ name, cat_id }) => name === brand.name && cat_id === brand.cat_id) === at,
  )
  .map((brand, at) => ({ id: at + 1, ...brand }))

/** Goods on sale, including unlisted ones. */
export const goodsOnSale = (id: number | string) => {
  const goods = knownGoods(id)
  return goods?.isOffShelf ? undefined : goods
}

const knownGoods = (id: number | string) => [...stock, ...unlistedGoods].find(goods => goods.id === Number(id))

export const findGoods = (id: number | string): StockedGoods => knownGoods(id) ?? refuse('商品不存在')

export const findSku = (goods: StockedGoods, id: number | string): Sku =>
  goods.skus.find(sku => sku.id === Number(id)) ?? refuse('请选择商品规格')

/** A label is a tag or the name of a department. */
export const isLabelled = (goods: StockedGoods, label: string) =>
  goods.tags.includes(label) || categories.find(({ id }) => id === departmentOf(goods))!.name === label

/** Reduces the stock; a negative number restores it. */
export function takeStock(goods: StockedGoods, sku: Sku, num: number) {
  if (sku.stock < num) refuse(`${goods.name}库存不足`)
  sku.stock -= num
  goods.sales += num
}

/** Points for buying one piece. */
export const pointsFor = ({ price }: CatalogueGoods) => Math.floor(price / 10)

export const goodsCard = (goods: StockedGoods): GoodsBlockItem => ({
  id: goods.id,
  cat_id: goods.category,
  name: goods.name,
  cover_pic: picture(goods.pictures[0]!),
  price: yuan(goods.price),
  original_price: yuan(goods.marketPrice),
  sales: goods.sales,
  give_score: pointsFor(goods),
  highest_commission: 0,
})

/** The record for the goods page. Callers add `coupon_list` and `collect`, which depend on the visitor. */
export const recordOf = (goods: StockedGoods): Goods => ({
  id: goods.id,
  name: goods.name,
  min_price: yuan(goods.price),
  max_price: yuan(Math.max(...goods.skus.map(({ price }) => Number(price)))),
  original_price: yuan(goods.marketPrice),
  price_type: goods.tags[0] ?? '',
  give_score: pointsFor(goods),
  is_show_sales: 1,
  sales: goods.sales,
  goods_stock: goods.skus.reduce((sum, { stock }) => sum + stock, 0),
  coupon_list: [],
  use_attr: goods.attributes.length ? 1 : 0,
  attr_groups: attributesOf(goods).map(values => ({
    attr_group_id: values[0]!.attr_group_id,
    attr_group_name: values[0]!.attr_group_name,
    attr_list: values.map(({ attr_id, attr_name }) => ({ attr_id, attr_name })),
  })),
  attr_list: goods.skus,
  service_list: ['正品保障', '七天无理由退货', '48小时内发货'],
  detail:
    goods.detail.map(text => `<p>${text}</p>`).join('') +
    goods.pictures.map(name => `<p><img src="${picture(name)}"></p>`).join(''),
  pic_list: goods.pictures.map(name => ({ pic_url: picture(name) })),
  cover_pic: picture(goods.pictures[0]!),
  collect: { is_collect: 0, collect_id: 0 },
})
