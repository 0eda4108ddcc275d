import {
  chainGoodsApi,
  type ChainGoodsFields,
  ChainKind,
  type ChainPublishRequest,
} from '../../src/server/chain-goods.ts'
import { type ChainBlock, ChainGoodsType } from '../../src/server/chain.ts'
import { answer, refuse } from '../answer.ts'
import { now, timeOf } from '../clock.ts'
import type { Member } from '../members.ts'
import { yuan } from '../money.ts'
import { type ChainGoods, recommend, sellOwn, SINGLE_SKU } from './chain-goods.ts'
import { type Chain, chains, nextChainId, ownChain } from './chains.ts'
import { pointOf } from './points.ts'
import { suppliedGoods } from './supplier-offers.ts'

/** Creates or updates a self-sold product. An existing one keeps its id, since orders refer to it. */
function selfSoldGoods(fields: ChainGoodsFields, previous: ChainGoods[]): ChainGoods {
  const price = Number(fields.price)
  const stock = Number(fields.stock)
  const minimum = Number(fields.minimum_num)
  const maximum = Number(fields.restriction_num)
  const name = fields.name.trim() || refuse('商品名称不能为空')
  if (!fields.detail.trim()) refuse('商品描述不能为空')
  if (!(price > 0) || !/^\d+(\.\d{1,2})?$/.test(fields.price)) refuse(`请输入${name}的正确价格`)
  if (!Number.isInteger(stock) || stock < 0) refuse(`请输入${name}的正确库存`)
  if (minimum && maximum && minimum > maximum) refuse('商品起购数量不能大于限购数量')

  const terms = {
    minimum_num: minimum,
    restriction_num: maximum,
    pictures: fields.pic_url.map(({ pic_url }) => pic_url),
    video_url: fields.video_url,
    detail: fields.detail,
  }
  const marketPrice = Number(fields.original_price) || 0
  const existing = previous.find(
    ({ goods, type }) => type === ChainGoodsType.organiser && goods.id === Number(fields.id),
  )
  // A running chain may have less left than its minimum.
  if (minimum > stock && minimum !== existing?.minimum_num) refuse('起购数量不能大于库存')
  const previousAttribute = existing?.goods.attributes[0]?.values.map(value => value.name).join(' | ') ?? SINGLE_SKU
  const attribute = fields.attr_default_name
  const attributes = attribute === SINGLE_SKU ? [] : [{ name: '规格', values: [{ name: attribute }] }]
  if (!existing || (previousAttribute !== attribute && existing.goods.skus.length > 1))
    return sellOwn({ name, price, original_price: marketPrice, stock, attributes, ...terms })
  const { goods } = existing
  // Changed in place: carts, limits and refunds refer to this product.
  if (previousAttribute !== attribute) {
    const [sku] = goods.skus
    goods.attributes = attributes
    sku!.attr_list = [{ ...sku!.attr_list[0]!, attr_name: attribute }]
  }
  const previousStock = goods.skus.reduce((sum, sku) => sum + sku.stock, 0)
  // Divides the stock among the SKUs.
  if (stock !== previousStock)
    goods.skus.forEach(
      (sku, index, { length }) => (sku.stock = Math.floor(stock / length) + (index < stock % length ? 1 : 0)),
    )
  if (price !== goods.price) for (const sku of goods.skus) sku.price = yuan(price)
  Object.assign(goods, { name, price, marketPrice: marketPrice || price })
  return { ...existing, ...terms }
}

/** The chain as the request describes it. `previous` is the chain before a change. */
function chainFrom(request: ChainPublishRequest, member: Member, previous?: Chain): Omit<Chain, 'id' | 'owner'> {
  const title = request.title.trim() || refuse('团购活动标题不能为空')
  if (!request.content?.length) refuse('团购活动内容不能为空')
  const startsAt = timeOf(request.start_at)
  const endsAt = timeOf(request.end_at)
  if (!(endsAt > startsAt)) refuse('结束时间必须晚于开始时间')
  // A chain that has ended can still be corrected.
  const isOver = previous && previous.endsAt <= now() && endsAt <= previous.endsAt
  if (endsAt <= now() && !isOver) refuse('结束时间必须晚于当前时间')
  const isPickup = Number(request.open_pick_up) === 1
  const goods =
    request.relay_type === ChainKind.supplierGoods
      ? request.goodsList.map(({ goods }) => suppliedGoods(request.group_call_id ?? 0, goods))
      : request.relay_type === ChainKind.mallGoods
        ? (request.goods_id ?? []).map(({ id, minimum_num }) => recommend(id, { minimum_num: Number(minimum_num) }))
        : request.goodsList.map(({ goods }) => selfSoldGoods(goods, previous?.goods ?? []))
  if (!goods.length) refuse('请添加商品')
  return {
    title,
    content: request.content.map(({ type, content }, index): ChainBlock => ({
      id: index + 1,
      type,
      content: typeof content === 'string' ? content : JSON.stringify(content),
    })),
    goods,
    delivery: {
      open_postage: Number(request.open_postage),
      postage: yuan(request.postage),
      postage_free_money: yuan(request.postage_free_money),
      open_pick_up: Number(request.open_pick_up),
      pick_up_id: isPickup ? pointOf(member, request.pick_up_id ?? 0).id : 0,
      default_delivery: request.default_delivery,
    },
    startsAt,
    endsAt,
  }
}

answer(chainGoodsApi.publish, (ask, { member }) => {
  if (!ask.id) {
    const chain: Chain = { id: 0, owner: member.id, ...chainFrom(ask, member) }
    chain.id = nextChainId()
    chains().unshift(chain)
    return chain.id
  }
  const chain = ownChain(member, ask.id)
  const { goods: previousGoods } = chain
  Object.assign(chain, chainFrom(ask, member, chain))
  // Products that were removed from the chain can't be bought any more, even from a cart.
  for (const { goods, type } of previousGoods)
    if (type === ChainGoodsType.organiser && !chain.goods.some(chainGoods => chainGoods.goods === goods))
      goods.isOffShelf = true
  return chain.id
})

answer(chainGoodsApi.describe, ({ relay_id, goods_id, detail, img, video }, { member }) => {
  const chainGoods = ownChain(member, relay_id).goods.find(({ goods }) => goods.id === Number(goods_id))
  if (chainGoods?.type !== ChainGoodsType.organiser) refuse('只能修改自卖商品的描述')
  if (!detail.trim()) refuse('请输入商品描述')
  Object.assign(chainGoods, { detail, video_url: video, pictures: img.map(({ pic_url }) => pic_url) })
  return null
})
