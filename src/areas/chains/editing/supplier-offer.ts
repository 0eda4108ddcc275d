import { BlockType } from '@/server/chain'
import {
  type SoldGroup,
  type SoldSku,
  type SupplyTerms,
  type ChainBlockFields,
  ChainKind,
  SalesUnit,
} from '@/server/chain-goods'
import type { Amount } from '@/server/endpoint'
import { type SupplierOffer, type SupplierSku, SupplyDelivery } from '@/server/supplier-offer'
import { type Fact, facts } from '@/shared/layout/FactList.vue'
import { cents, formatNumber } from '@/shared/texts/money'
import { readJson } from '@/shared/texts/read-json'
import { dateFormat } from '@/shared/texts/time'
import { type ChainDraft, emptyDraft, type DraftSku, emptyGoods, newPicture, plainAmount } from './draft'

export const UNITS = { [SalesUnit.box]: '箱', [SalesUnit.piece]: '件' } as const

/** Not rounded: the price of a piece may have more than two decimals. */
const yuan = (amount: Amount | undefined) => Number(plainAmount(amount))

/** The pieces in a box. Without `unit_number` the supplier sells single pieces. */
const piecesIn = ({ unit_number }: SupplierSku) => (unit_number > 0 ? unit_number : 1)

/** The supplier ships every order; otherwise the organiser hands the products out. */
export const isSentBySupplier = ({ distribution }: Pick<SupplierOffer, 'distribution'>) =>
  distribution.type === SupplyDelivery.supplier

/** The lowest allowed price: the supplier's cost of a box or a piece. */
export const costOf = (sku: SupplierSku, unit: SalesUnit) =>
  formatNumber(yuan(sku.cost_price) / (unit === SalesUnit.box ? 1 : piecesIn(sku)))

/** The supplier's suggested price of a box or a piece. `sku.price` is for a piece, `sku.cost_price` for a box. */
export const suggestedPriceOf = (sku: SupplierSku, unit: SalesUnit) =>
  formatNumber(yuan(sku.price) * (unit === SalesUnit.box ? piecesIn(sku) : 1))

/** Converts price and stock to the other unit. */
export function inUnit({ supplied, price, stock }: DraftSku, unit: SalesUnit): DraftSku {
  const pieces = piecesIn(supplied)
  return unit === SalesUnit.box
    ? { supplied, price: formatNumber(Number(price) * pieces), stock: String(Math.floor(Number(stock) / pieces)) }
    : { supplied, price: formatNumber(Number(price) / pieces), stock: String(Number(stock) * pieces) }
}

/** "6件": the pieces in a box. `unit` is mostly a code, seldom a word. */
export const packText = (sku: SupplierSku) => `${piecesIn(sku)}${/\D/.test(String(sku.unit ?? '')) ? sku.unit : '件'}`

/** "原味6件" for a box, "原味" for a piece. */
export const nameOf = (sku: SupplierSku, unit: SalesUnit) =>
  unit === SalesUnit.box ? `${sku.title}${packText(sku)}` : sku.title

export const lowestPrice = (skus: DraftSku[]) => formatNumber(Math.min(...skus.map(({ price }) => cents(price))) / 100)

/** The SKUs in the form of the publish request. */
export const skuFields = (skus: DraftSku[], unit: SalesUnit) =>
  skus.map(({ supplied, price, stock }): SoldSku => ({
    attr_data: {
      attr_group_id: supplied.attr_type_id,
      attr_group_name: supplied.attr_type_title,
      attr_id: supplied.id,
      attr_name: nameOf(supplied, unit),
      full_container_num: supplied.unit_number,
      unit_code: unit,
    },
    stock: Number(stock),
    price,
    no: '',
    weight: '',
    pic_url: '',
    distributionLevelList: [],
    member_price: {},
  }))

/** The attribute groups in the form of the publish request. */
export function attrGroupFields(skus: DraftSku[], unit: SalesUnit): SoldGroup[] {
  const groups = new Map<number, SoldGroup>()
  for (const { supplied, stock } of skus) {
    const { attr_type_id, attr_type_title, id, unit_number, unit: suppliedUnit } = supplied
    const group = groups.get(attr_type_id) ?? {
      attr_group_id: attr_type_id,
      attr_group_name: attr_type_title,
      attr_list: [],
    }
    const packed = { pic_url: '', stock: Number(stock), unit_number, unit: suppliedUnit } as const
    group.attr_list.push({ attr_id: id, attr_name: nameOf(supplied, unit), ...packed })
    groups.set(attr_type_id, group)
  }
  return [...groups.values()]
}

/** The range of costs and prices of a box. */
export function supplyTerms(skus: DraftSku[]): SupplyTerms {
  const costs = skus.map(({ supplied }) => yuan(supplied.cost_price))
  const prices = skus.map(({ supplied }) => yuan(supplied.price) * piecesIn(supplied))
  return {
    attrGroupsLength: skus.length,
    minCostPrice: formatNumber(Math.min(...costs)),
    maxCostPrice: formatNumber(Math.max(...costs)),
    minPrice: formatNumber(Math.min(...prices)),
    maxPrice: formatNumber(Math.max(...prices)),
  }
}

/** Stock, packaging and cost of a supplier's product. */
export function supplyFacts(skus: DraftSku[], unit: SalesUnit): Fact[] {
  const terms = supplyTerms(skus)
  const boxesOf = ({ supplied, stock }: DraftSku) =>
    unit === SalesUnit.box ? stock : Math.floor(Number(stock) / piecesIn(supplied))
  const stock = skus.map(sku => `${nameOf(sku.supplied, unit)} ${sku.stock}${UNITS[unit]}`).join('，')
  return facts(
    ['销售库存', stock],
    ['供应商规格成本', `${skus.length}个规格`],
    ['整箱包装', skus.map(sku => `${boxesOf(sku)}箱*${packText(sku.supplied)}`).join('，')],
    ['成本价（¥）', `${terms.minCostPrice}~${terms.maxCostPrice}`],
    ['单价（¥）', `${terms.minPrice}~${terms.maxPrice}`],
    ['库存', stock],
  )
}

/** How suppliers write the introduction of an offer. */
interface Introduction {
  bigImg: string[]
  smallPicture: string[]
  text: string
  video: string[]
}

/** The blocks of the supplier's introduction, in the order of its keys. */
function blocksOf(introduce: string): ChainBlockFields[] {
  const introduction = readJson<Introduction>(introduce)
  const { bigImg, smallPicture, text, video } = introduction
  return Object.keys(introduction).flatMap((key, index): ChainBlockFields[] => {
    const sort = index + 1
    if (key === 'bigImg' && bigImg?.length) return [{ type: BlockType.largePictures, content: bigImg, sort }]
    if (key === 'smallPicture' && smallPicture?.length)
      return [{ type: BlockType.smallPictures, content: smallPicture, sort }]
    if (key === 'text' && text) return [{ type: BlockType.text, content: text, sort }]
    if (key === 'video' && video?.[0]) return [{ type: BlockType.video, content: video[0], sort }]
    return []
  })
}

/** The draft for a supplier's offer, sold by the box. `roleId`: the supplier's role at the mall, from the link. */
export function draftOfOffer({ goods, introduce, ...offer }: SupplierOffer, roleId: number): ChainDraft {
  const empty = emptyDraft()
  const blocks = blocksOf(introduce)
  return {
    ...empty,
    title: offer.name ?? '',
    blocks: blocks.length ? blocks : empty.blocks,
    kind: ChainKind.supplierGoods,
    offer: { ...offer, roleId },
    end: dateFormat(offer.distribution.supply_end_time),
    goods: (goods || []).map(product => {
      const skus = product.attr_types.flatMap(({ attrs }) =>
        (attrs || []).map((supplied): DraftSku => ({
          supplied,
          price: suggestedPriceOf(supplied, SalesUnit.box),
          stock: String(supplied.stock),
        })),
      )
      return {
        ...emptyGoods(product.sort),
        name: product.good_name ?? '',
        detail: product.describe ?? '',
        pic_url: (product.imgs || '').split(',').flatMap(pic_url => (pic_url ? [newPicture(pic_url)] : [])),
        video_url: product.video ?? '',
        // The product has several SKUs.
        use_attr: 1,
        price: lowestPrice(skus),
        stock: String(skus.reduce((sum, { stock }) => sum + Number(stock), 0)),
        unit: UNITS[SalesUnit.box],
        unit_info: SalesUnit.box,
        group_call_goods_id: product.id,
        skus,
      }
    }),
  }
}
