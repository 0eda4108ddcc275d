import type { ChainRecord, ChainGoodsRecord } from '@/server/chain'
import type { GoodsPicture, ChainGoodsFields, WrittenBlock } from '@/server/chain-goods'
import { readList } from '@/shared/texts/read-json'
import { pictureList } from '@/shell/pictures'
import { type ChainDraft, emptyDraft, ownGoods } from './draft'

/** Fields without a number stay blank. */
const blank = (amount: number | string | undefined) => (Number(amount) ? String(amount) : '')

/** Goods of a chain as its writer fills them in. */
export function fieldsOf({ goods, ...entry }: ChainGoodsRecord, at: number, isKnown: boolean): ChainGoodsFields {
  const { goodsWarehouse: kept } = goods!
  const [group] = readList<{ attr_list?: { attr_name: string }[] }>(goods!.attr_groups)
  return {
    ...ownGoods(at + 1),
    ...(isKnown && { id: goods!.id, goods_warehouse_id: goods!.goods_warehouse_id }),
    name: kept.name ?? '',
    detail: kept.detail ?? '',
    pic_url: readList<GoodsPicture>(kept.pic_url),
    video_url: kept.video_url ?? '',
    use_attr: goods!.use_attr,
    attr_default_name: group?.attr_list?.map(({ attr_name }) => attr_name).join(' | ') || '默认',
    price: String(goods!.price ?? ''),
    // What is sold out must not begin another chain without stock.
    stock: isKnown ? String(goods!.goods_stock ?? '') : blank(goods!.goods_stock),
    status: goods!.status || 1,
    unit: kept.unit ?? '',
    cost_price: blank(kept.cost_price),
    minimum_num: blank(entry.minimum_num),
    restriction_status: entry.restriction_status,
    restriction_num: blank(entry.restriction_num),
    original_price: blank(kept.original_price),
  }
}

/** What can change while a chain is edited: buyers buy, and another phone may end it. */
const foundIn = ({ end_at, goodsUnion = [] }: ChainRecord): ChainDraft['found'] & object => ({
  end: (end_at ?? '').slice(0, 16),
  goods: Object.fromEntries(
    goodsUnion.flatMap(({ goods, minimum_num }) =>
      goods ? [[goods.id, { stock: String(goods.goods_stock ?? ''), minimum_num: blank(minimum_num) }]] : [],
    ),
  ),
})

/**
 * Brings a draft up to date where its writer has changed nothing: sent as it was found, it would put sold goods back on
 * sale, and open an ended chain again.
 */
export function renew(draft: ChainDraft, relay: ChainRecord) {
  const { found } = draft
  if (!found) return
  const newest = foundIn(relay)
  if (draft.end === found.end) draft.end = newest.end || found.end
  for (const one of draft.goods)
    if (one.stock === found.goods[one.id!]?.stock) one.stock = newest.goods[one.id!]?.stock || one.stock
  draft.found = newest
}

/** A chain as the editor shows it: to be changed, or as the beginning of another one. */
export function draftOf(relay: ChainRecord, { copy }: { copy: boolean }): ChainDraft {
  const kind = relay.goodsUnion[0]?.type === 2 ? 'goods' : 'relay'
  const blocks = (relay.content ?? []).map(({ id, type, content }, at): WrittenBlock => {
    const place = { sort: at + 1, ...(!copy && id && { id }) }
    return type === 1 || type === 3
      ? { ...place, type, content: pictureList(content) }
      : { ...place, type, content: String(content ?? '') }
  })
  const goods = relay.goodsUnion.flatMap((one, at) => (one.goods ? [fieldsOf(one, at, !copy || kind === 'goods')] : []))
  const empty = emptyDraft()
  const draft: ChainDraft = {
    ...empty,
    title: relay.title ?? '',
    blocks: blocks.length ? blocks : empty.blocks,
    kind,
    goods: goods.length ? goods : empty.goods,
  }
  if (copy) return draft
  const found = foundIn(relay)
  return {
    ...draft,
    id: relay.id,
    found,
    // Seconds are added when it is published.
    start: (relay.start_at ?? '').slice(0, 16),
    end: found.end,
    delivery: {
      byCourier: relay.open_postage === 1,
      fetched: relay.open_pick_up === 1,
      point: relay.pick_up_id ? { id: relay.pick_up_id, name: '' } : undefined,
      first: relay.default_delivery as 0 | 1 | 2,
      postage: String(relay.postage ?? ''),
      freeFrom: String(relay.postage_free_money ?? ''),
    },
  }
}
