import { type ChainBlock, ChainGoodsType } from '../../src/server/chain.ts'
import { chainGoodsApi, type ChainGoodsFields, type ChainPublishRequest } from '../../src/server/chain-goods.ts'
import { answer, refuse } from '../answer.ts'
import { now, timeOf } from '../clock.ts'
import type { Member } from '../members.ts'
import { type ChainGoods, recommend, sellOwn } from './chain-goods.ts'
import { type Chain, chains, nextChainId, ownChain } from './chains.ts'
import { calledFor } from './group-calls.ts'
import { pointOf } from './points.ts'
import { yuan } from '../money.ts'

/** The attribute name of a product with a single SKU. */
const PLAIN = '默认'

/** Creates or updates a self-sold product. An existing one keeps its id, since orders refer to it. */
function goodsOf(written: ChainGoodsFields, before: ChainGoods[]): ChainGoods {
  const [price, stock, least, most] = [written.price, written.stock, written.minimum_num, written.restriction_num].map(
    Number,
  ) as [number, number, number, number]
  const name = written.name.trim() || refuse('商品名称不能为空')
  if (!written.detail.trim()) refuse('商品描述不能为空')
  if (!(price > 0) || !/^\d+(\.\d{1,2})?$/.test(written.price)) refuse(`请输入${name}的正确价格`)
  if (!Number.isInteger(stock) || stock < 0) refuse(`请输入${name}的正确库存`)
  if (least && most && least > most) refuse('商品起购数量不能大于限购数量')

  const terms = {
    minimum_num: least,
    restriction_num: most,
    pictures: written.pic_url.map(({ pic_url }) => pic_url),
    video_url: written.video_url,
    detail: written.detail,
  }
  const marketPrice = Number(written.original_price) || 0
  const known = before.find(({ goods, type }) => type === ChainGoodsType.organiser && goods.id === Number(written.id))
  // A running chain may have less left than its minimum.
  if (least > stock && least !== known?.minimum_num) refuse('起购数量不能大于库存')
  const kinds = known?.goods.attributes[0]?.values.map(value => value.name).join(' | ') ?? PLAIN
  const kind = written.attr_default_name
  const attributes = kind === PLAIN ? [] : [{ name: '规格', values: [{ name: kind }] }]
  if (!known || (kinds !== kind && known.goods.skus.length > 1))
    return sellOwn({ name, price, original_price: marketPrice, stock, attributes, ...terms })
  const { goods } = known
  // Changed in place: carts, limits and refunds refer to this product.
  if (kinds !== kind) {
    const [sku] = goods.skus
    goods.attributes = attributes
    sku!.attr_list = [{ ...sku!.attr_list[0]!, attr_name: kind }]
  }
  const had = goods.skus.reduce((sum, sku) => sum + sku.stock, 0)
  if (stock !== had)
    goods.skus.forEach(
      (sku, at, { length }) => (sku.stock = Math.floor(stock / length) + (at < stock % length ? 1 : 0)),
    )
  if (price !== goods.price) for (const sku of goods.skus) sku.price = yuan(price)
  Object.assign(goods, { name, price, marketPrice: marketPrice || price })
  return { ...known, ...terms }
}

function write(ask: ChainPublishRequest, member: Member, before?: Chain): Omit<Chain, 'id' | 'owner'> {
  const title = ask.title.trim() || refuse('团购活动标题不能为空')
  if (!ask.content?.length) refuse('团购活动内容不能为空')
  const [startsAt, endsAt] = [timeOf(ask.start_at), timeOf(ask.end_at)]
  if (!(endsAt > startsAt)) refuse('结束时间必须晚于开始时间')
  // A chain that has ended can still be corrected.
  const isOver = before && before.endsAt <= now() && endsAt <= before.endsAt
  if (endsAt <= now() && !isOver) refuse('结束时间必须晚于当前时间')
  const isPickup = Number(ask.open_pick_up) === 1
  const goods =
    ask.relay_type === 'group_call'
      ? ask.goodsList.map(one => calledFor(ask.group_call_id ?? 0, one.goods))
      : ask.relay_type === 'goods'
        ? (ask.goods_id ?? []).map(({ id, minimum_num }) => recommend(id, { minimum_num: Number(minimum_num) }))
        : ask.goodsList.map(one => goodsOf(one.goods, before?.goods ?? []))
  if (!goods.length) refuse('请添加商品')
  return {
    title,
    content: ask.content.map(({ type, content }, at): ChainBlock => ({
      id: at + 1,
      type,
      content: typeof content === 'string' ? content : JSON.stringify(content),
    })),
    goods,
    delivery: {
      open_postage: Number(ask.open_postage),
      postage: yuan(ask.postage),
      postage_free_money: yuan(ask.postage_free_money),
      open_pick_up: Number(ask.open_pick_up),
      pick_up_id: isPickup ? pointOf(member, ask.pick_up_id ?? 0).id : 0,
      default_delivery: ask.default_delivery,
    },
    startsAt,
    endsAt,
  }
}

answer(chainGoodsApi.publish, (ask, { member }) => {
  if (!ask.id) {
    const chain: Chain = { id: 0, owner: member.id, ...write(ask, member) }
    chain.id = nextChainId()
    chains().unshift(chain)
    return chain.id
  }
  const chain = ownChain(member, ask.id)
  const { goods: before } = chain
  Object.assign(chain, write(ask, member, chain))
  // Products that were removed from the chain can't be bought any more, even from a cart.
  for (const { goods, type } of before)
    if (type === ChainGoodsType.organiser && !chain.goods.some(one => one.goods === goods)) goods.isOffShelf = true
  return chain.id
})

answer(chainGoodsApi.describe, ({ relay_id, goods_id, detail, img, video }, { member }) => {
  const one = ownChain(member, relay_id).goods.find(({ goods }) => goods.id === Number(goods_id))
  if (one?.type !== ChainGoodsType.organiser) refuse('只能修改自卖商品的描述')
  if (!detail.trim()) refuse('请输入商品描述')
  Object.assign(one, { detail, video_url: video, pictures: img.map(({ pic_url }) => pic_url) })
  return null
})
