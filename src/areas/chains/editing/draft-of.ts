import { type ChainRecord, type ChainGoodsRecord, BlockType, ChainGoodsType } from '@/server/chain'
import { type GoodsPicture, type ChainGoodsFields, type ChainBlockFields, ChainKind } from '@/server/chain-goods'
import { cents } from '@/shared/texts/money'
import { readList } from '@/shared/texts/read-json'
import { pictureList } from '@/shell/pictures'
import { type ChainDraft, emptyDraft, emptyGoods, plainAmount, type DeliveryChoice } from './draft'

/** "2026-12-23 07:35:00" as "2026-12-23 07:35". */
const withoutSeconds = (time: string | undefined) => (time ?? '').slice(0, 16)

/** 0 becomes a blank field. */
const blank = (amount: number | string | undefined) => (cents(amount) ? plainAmount(amount) : '')

/** A chain's product as editor fields. */
export function fieldsOf(
  { goods, ...terms }: ChainGoodsRecord,
  { sort, keepsIds }: { sort?: number; /** False for a copy that becomes a new product. */ keepsIds: boolean },
): ChainGoodsFields {
  const { goodsWarehouse: product } = goods!
  const [group] = readList<{ attr_list?: { attr_name: string }[] }>(goods!.attr_groups)
  return {
    ...emptyGoods(sort),
    ...(keepsIds && { id: goods!.id, goods_warehouse_id: goods!.goods_warehouse_id }),
    name: product.name ?? '',
    detail: product.detail ?? '',
    pic_url: readList<GoodsPicture>(product.pic_url),
    video_url: product.video_url ?? '',
    // A new product is sold as one SKU.
    use_attr: keepsIds ? goods!.use_attr : 0,
    attr_default_name: group?.attr_list?.map(({ attr_name }) => attr_name).join(' | ') || '默认',
    price: plainAmount(goods!.price),
    // A copy of a sold-out product starts with a blank stock instead of 0.
    stock: keepsIds ? String(goods!.goods_stock ?? '') : blank(goods!.goods_stock),
    // 1: on sale.
    status: goods!.status || 1,
    unit: product.unit ?? '',
    cost_price: blank(product.cost_price),
    minimum_num: blank(terms.minimum_num),
    restriction_status: terms.restriction_status,
    restriction_num: blank(terms.restriction_num),
    original_price: blank(product.original_price),
  }
}

/**
 * What may change on the server during editing: orders reduce the stock, and the chain may be ended on another phone.
 */
const serverValuesOf = ({ end_at, goodsUnion = [] }: ChainRecord): NonNullable<ChainDraft['serverValues']> => ({
  end: withoutSeconds(end_at),
  goods: Object.fromEntries(
    goodsUnion.flatMap(({ goods, minimum_num }) =>
      goods ? [[goods.id, { stock: String(goods.goods_stock ?? ''), minimum_num: blank(minimum_num) }]] : [],
    ),
  ),
})

/**
 * Updates stock and end time if they weren't edited. Otherwise saving would put sold products back on sale and reopen
 * an ended chain.
 */
export function takeServerValues(draft: ChainDraft, chain: ChainRecord) {
  const { serverValues: previous } = draft
  if (!previous) return
  const newest = serverValuesOf(chain)
  if (draft.end === previous.end) draft.end = newest.end || previous.end
  for (const product of draft.goods)
    if (product.stock === previous.goods[product.id!]?.stock)
      product.stock = newest.goods[product.id!]?.stock || product.stock
  draft.serverValues = newest
}

/** Turns a chain into a draft, either to change it or to copy it. */
export function draftOf(chain: ChainRecord, { copy }: { copy: boolean }): ChainDraft {
  const kind = chain.goodsUnion[0]?.type === ChainGoodsType.mall ? ChainKind.mallGoods : ChainKind.ownGoods
  const blocks = (chain.content ?? []).map(({ id, type, content }, index): ChainBlockFields => {
    const common = { sort: index + 1, ...(!copy && id && { id }) }
    return type === BlockType.largePictures || type === BlockType.smallPictures
      ? { ...common, type, content: pictureList(content) }
      : { ...common, type, content: String(content ?? '') }
  })
  const goods = chain.goodsUnion.flatMap((record, index) =>
    // A copy sells the same products of the mall, but new ones of the organiser.
    record.goods ? [fieldsOf(record, { sort: index + 1, keepsIds: !copy || kind === ChainKind.mallGoods })] : [],
  )
  const empty = emptyDraft()
  const draft: ChainDraft = {
    ...empty,
    title: chain.title ?? '',
    blocks: blocks.length ? blocks : empty.blocks,
    kind,
    goods: goods.length ? goods : empty.goods,
  }
  if (copy) return draft
  const serverValues = serverValuesOf(chain)
  return {
    ...draft,
    id: chain.id,
    serverValues,
    // `publishRequest` adds the seconds.
    start: withoutSeconds(chain.start_at),
    end: serverValues.end,
    delivery: {
      byCourier: chain.open_postage === 1,
      byPickup: chain.open_pick_up === 1,
      point: chain.pick_up_id ? { id: chain.pick_up_id, name: '' } : undefined,
      defaultType: chain.default_delivery as DeliveryChoice['defaultType'],
      postage: plainAmount(chain.postage),
      freeFrom: plainAmount(chain.postage_free_money),
    },
  }
}
