import { BlockType } from '@/server/chain'
import { type GroupCallActivity, type SupplierSku, SupplyDelivery } from '@/server/group-call'
import { type SoldGroup, type SoldSku, type SupplyTerms, type ChainBlockFields, SalesUnit } from '@/server/chain-goods'
import { type Fact, facts } from '@/shared/layout/FactList.vue'
import { cents, formatNumber } from '@/shared/texts/money'
import { readJson } from '@/shared/texts/read-json'
import { dateFormat } from '@/shared/texts/time'
import { type ChainDraft, emptyDraft, type DraftSku, ownGoods } from './draft'

export const UNITS = { [SalesUnit.box]: '箱', [SalesUnit.piece]: '件' } as const

/** Offers without a number are sold by the piece. */
const piecesIn = ({ unit_number }: SupplierSku) => (unit_number > 0 ? unit_number : 1)

/** The supplier ships every order; otherwise the organiser hands the products out. */
export const isSentBySupplier = ({ distribution }: Pick<GroupCallActivity, 'distribution'>) =>
  distribution.type === SupplyDelivery.supplier

/** The lowest allowed price: the supplier's cost of a box or a piece. */
export const costOf = (kind: SupplierSku, unit: SalesUnit) =>
  formatNumber(unit === SalesUnit.box ? kind.cost_price : Number(kind.cost_price) / piecesIn(kind))

/** The supplier's suggested price. */
export const priceOf = (kind: SupplierSku, unit: SalesUnit) =>
  formatNumber(Number(kind.price || 0) * (unit === SalesUnit.box ? piecesIn(kind) : 1))

/** Converts price and stock to the other unit. */
export function inUnit({ of, price, stock }: DraftSku, unit: SalesUnit): DraftSku {
  const pieces = piecesIn(of)
  return unit === SalesUnit.box
    ? { of, price: formatNumber(Number(price) * pieces), stock: String(Math.floor(Number(stock) / pieces)) }
    : { of, price: formatNumber(Number(price) / pieces), stock: String(Number(stock) * pieces) }
}

/** "6件": the pieces in a box. `unit` is mostly a code, seldom a word. */
export const packText = (kind: SupplierSku) =>
  `${piecesIn(kind)}${/\D/.test(String(kind.unit ?? '')) ? kind.unit : '件'}`

export const nameOf = (kind: SupplierSku, by: SalesUnit) =>
  by === SalesUnit.box ? `${kind.title}${packText(kind)}` : kind.title

export const lowestPrice = (kinds: DraftSku[]) =>
  formatNumber(Math.min(...kinds.map(({ price }) => cents(price))) / 100)

export const soldKinds = (kinds: DraftSku[], unit: SalesUnit) =>
  kinds.map(({ of, price, stock }): SoldSku => ({
    attr_data: {
      attr_group_id: of.attr_type_id,
      attr_group_name: of.attr_type_title,
      attr_id: of.id,
      attr_name: nameOf(of, unit),
      full_container_num: of.unit_number,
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

export function soldGroups(kinds: DraftSku[], unit: SalesUnit): SoldGroup[] {
  const groups = new Map<number, SoldGroup>()
  for (const { of, stock } of kinds) {
    const { attr_type_id, attr_type_title, id, unit_number, unit: piece } = of
    const group = groups.get(attr_type_id) ?? {
      attr_group_id: attr_type_id,
      attr_group_name: attr_type_title,
      attr_list: [],
    }
    const packed = { pic_url: '', stock: Number(stock), unit_number, unit: piece } as const
    group.attr_list.push({ attr_id: id, attr_name: nameOf(of, unit), ...packed })
    groups.set(attr_type_id, group)
  }
  return [...groups.values()]
}

export function supplyTerms(kinds: DraftSku[]): SupplyTerms {
  const costs = kinds.map(({ of }) => Number(of.cost_price || 0))
  const prices = kinds.map(({ of }) => Number(of.price || 0) * piecesIn(of))
  return {
    attrGroupsLength: kinds.length,
    minCostPrice: formatNumber(Math.min(...costs)),
    maxCostPrice: formatNumber(Math.max(...costs)),
    minPrice: formatNumber(Math.min(...prices)),
    maxPrice: formatNumber(Math.max(...prices)),
  }
}

const range = (least: string, most: string) => (least === most ? `¥${least}` : `¥${least}~¥${most}`)

/** Stock, packaging and cost of a supplier's product. */
export function supplyFacts(kinds: DraftSku[], unit: SalesUnit): Fact[] {
  const terms = supplyTerms(kinds)
  const boxes = ({ of, stock }: DraftSku) => (unit === SalesUnit.box ? stock : Math.floor(Number(stock) / piecesIn(of)))
  return facts(
    ['销售库存', kinds.map(({ of, stock }) => `${nameOf(of, unit)} ${stock}${UNITS[unit]}`).join('，')],
    ['整箱包装', kinds.map(kind => `${boxes(kind)}箱*${packText(kind.of)}`).join('，')],
    ['成本价', range(terms.minCostPrice, terms.maxCostPrice)],
    ['单价', range(terms.minPrice, terms.maxPrice)],
  )
}

interface Introduction {
  bigImg: string[]
  smallPicture: string[]
  text: string
  video: string[]
}

/** The supplier's introduction; the order of its keys is the order of the blocks. */
function blocksOf(introduce: string): ChainBlockFields[] {
  const told = readJson<Introduction>(introduce)
  return Object.keys(told).flatMap((key, at): ChainBlockFields[] => {
    const sort = at + 1
    if (key === 'bigImg' && told.bigImg?.length) return [{ type: BlockType.largePictures, content: told.bigImg, sort }]
    if (key === 'smallPicture' && told.smallPicture?.length)
      return [{ type: BlockType.smallPictures, content: told.smallPicture, sort }]
    if (key === 'text' && told.text) return [{ type: BlockType.text, content: told.text, sort }]
    if (key === 'video' && told.video?.[0]) return [{ type: BlockType.video, content: told.video[0], sort }]
    return []
  })
}

/** The draft for a supplier's offer, sold by the box. */
export function draftOfCall({ goods, introduce, ...call }: GroupCallActivity, role: number): ChainDraft {
  const empty = emptyDraft()
  const blocks = blocksOf(introduce)
  return {
    ...empty,
    title: call.name ?? '',
    blocks: blocks.length ? blocks : empty.blocks,
    kind: 'group_call',
    call: { ...call, role },
    end: dateFormat(call.distribution.supply_end_time),
    goods: (goods || []).map((one, at) => {
      const kinds = one.attr_types.flatMap(({ attrs }) =>
        (attrs || []).map((of): DraftSku => ({
          of,
          price: priceOf(of, SalesUnit.box),
          stock: String(of.stock),
        })),
      )
      return {
        ...ownGoods(at + 1),
        name: one.good_name ?? '',
        detail: one.describe ?? '',
        pic_url: (one.imgs || '').split(',').flatMap(pic_url => (pic_url ? [{ id: 0, pic_url }] : [])),
        video_url: one.video ?? '',
        use_attr: 1,
        price: lowestPrice(kinds),
        stock: String(kinds.reduce((sum, { stock }) => sum + Number(stock), 0)),
        unit: UNITS[SalesUnit.box],
        unit_info: SalesUnit.box,
        group_call_goods_id: one.id,
        kinds,
      }
    }),
  }
}
