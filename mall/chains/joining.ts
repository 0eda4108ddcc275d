import { type ChainOrderLine, chainApi, ChainGoodsType, ChainStatus, DeliveryType } from '../../src/server/chain.ts'
import { OrderStatus } from '../../src/server/order.ts'
import { answer, onEveryRequest, perMember, refuse } from '../answer.ts'
import { MINUTE, now } from '../clock.ts'
import { findSku } from '../goods.ts'
import { type Member, memberById } from '../members.ts'
import { isStaffed } from '../merchants.ts'
import { yuan } from '../money.ts'
import { piecesKept } from '../order-book.ts'
import { placeOrder } from '../orders.ts'
import { type OrderTerms, preview } from '../pricing.ts'
import { buyAsOther, payData } from '../shopping/cashier.ts'
import { realAttributes } from './chain-goods.ts'
import { type Chain, chains, findChain, joined, ordersOf, statusOf } from './chains.ts'
import { join } from './orders.ts'
import { pointInUse } from './points.ts'

/** `chain`, `goods` and `sku` are ids. */
interface CartLine {
  id: number
  chain: number
  goods: number
  sku: number
  num: number
}

let lastLineId = 0
/** Each member's cart lines of all chains. The first member has a line from the start. */
const cart = perMember<CartLine[]>(({ id }) => {
  const { goods } = chains().find(chain => chain.id === 1)!.goods[0]!
  return id === 1 ? [{ id: ++lastLineId, chain: 1, goods: goods.id, sku: goods.skus[0]!.id, num: 1 }] : []
})

/** A product with its terms in a chain. */
const chainGoodsOf = (chain: Chain, id: number) =>
  chain.goods.find(({ goods }) => goods.id === Number(id)) ?? refuse('商品不在该接龙中')

/** How many of a product a member has ordered in a chain and not returned. */
const countOrdered = (member: Member, chain: Chain, goodsId: number) =>
  [...joined]
    .filter(
      ([order, joining]) =>
        joining.chain === chain && order.buyer === member.id && order.status !== OrderStatus.cancelled,
    )
    .flatMap(([order]) => order.detail!.map(line => (line.goods_id === goodsId ? piecesKept(order, line) : 0)))
    .reduce((sum, num) => sum + num, 0)

function checkRunning(member: Member, chain: Chain) {
  if (chain.owner === member.id) refuse('不能参与自己发起的接龙')
  const status = statusOf(chain)
  if (status !== ChainStatus.running) refuse(status === ChainStatus.ended ? '接龙已结束' : '接龙未开始')
}

function checkLimits(member: Member, chain: Chain, lines: Pick<ChainOrderLine, 'id' | 'num'>[]) {
  for (const id of new Set(lines.map(line => Number(line.id)))) {
    const { goods, minimum_num, restriction_num } = chainGoodsOf(chain, id)
    const wanted = lines.reduce((sum, line) => sum + (Number(line.id) === id ? Number(line.num) : 0), 0)
    if (lines.some(line => Number(line.id) === id && Number(line.num) < minimum_num))
      refuse(`${goods.name}最少购买${minimum_num}${goods.unit}`)
    if (restriction_num && countOrdered(member, chain, id) + wanted > restriction_num)
      refuse(`${goods.name}每人限购${restriction_num}${goods.unit}`)
  }
}

answer(chainApi.cart, ({ relay_id }, { member }) => {
  const chain = findChain(relay_id)
  const lines = cart(member).filter(
    line => line.chain === chain.id && chain.goods.some(({ goods }) => goods.id === line.goods),
  )
  return {
    list: lines.map(({ id, goods: goods_id, sku: attr_id, num }) => {
      const { goods, pictures, minimum_num, restriction_num } = chainGoodsOf(chain, goods_id)
      const { price, stock, pic_url, attr_list } = findSku(goods, attr_id)
      const attr = realAttributes(attr_list).map(({ attr_name }) => ({ attr_name }))
      const original_price = goods.marketPrice > goods.price ? yuan(goods.marketPrice) : 0
      const goods_stock = goods.isOffShelf ? 0 : goods.skus.reduce((sum, sku) => sum + sku.stock, 0)
      return {
        id,
        goods_id,
        attr_id,
        num,
        minimum_num,
        restriction_num,
        restriction_status: restriction_num ? 1 : 0,
        attrs: { id: attr_id, goods_id, price, stock, pic_url, attr },
        goods: { name: goods.name, cover_pic: pictures[0] ?? '', original_price, goods_stock },
      }
    }),
  }
})

/** Sets the quantity of a SKU; 0 removes the line. */
function setQuantity(
  member: Member,
  { relay_id, goods_id, attr, num }: { relay_id: number; goods_id: number; attr: number; num: number },
) {
  const chain = findChain(relay_id)
  const lines = cart(member)
  const existingLine = lines.find(line => line.chain === chain.id && line.sku === Number(attr))
  const wanted = Number(num)
  if (wanted > (existingLine?.num ?? 0)) {
    checkRunning(member, chain)
    const { goods, restriction_num } = chainGoodsOf(chain, goods_id)
    if (findSku(goods, attr).stock < wanted) refuse(`${goods.name}库存不足`)
    if (restriction_num && wanted > restriction_num) refuse(`该商品最多添加${restriction_num}个`)
  }
  if (existingLine && wanted > 0) existingLine.num = wanted
  else if (existingLine) lines.splice(lines.indexOf(existingLine), 1)
  else if (wanted > 0)
    lines.push({ id: ++lastLineId, chain: chain.id, goods: Number(goods_id), sku: Number(attr), num: wanted })
}

answer(chainApi.addToCart, (ask, { member }) => {
  const existingLine = cart(member).find(({ chain, sku }) => chain === Number(ask.relay_id) && sku === Number(ask.attr))
  setQuantity(member, { ...ask, num: Number(ask.num) + (existingLine?.num ?? 0) })
  return null
})

answer(chainApi.modifyCart, (ask, { member }) => {
  for (const line of Object.values(ask)) setQuantity(member, line)
  return null
})

/** The delivery terms of an order. */
function termsOf(
  chain: Chain,
  sendType: 'express' | 'offline',
  lines: Pick<ChainOrderLine, 'id' | 'goods_attr_id' | 'num'>[] = [],
): OrderTerms {
  const { open_postage, postage, postage_free_money, open_pick_up, pick_up_id } = chain.delivery
  const seller = chain.goods[0]!.type === ChainGoodsType.mall ? undefined : memberById(chain.owner)
  const terms: OrderTerms = { seller, relief: false, sellsApart: true }
  if (sendType === 'offline') {
    // Chains without delivery and pickup leave it to buyer and organiser.
    if (!open_pick_up && !open_postage) return { ...terms, sending: () => 0, pickup: '无需物流' }
    if (!open_pick_up) refuse('该接龙不支持自提')
    const { province, city, county, address } = pointInUse(pick_up_id)
    return { ...terms, sending: () => 0, pickup: [province, city, county, address].join(' ') }
  }
  if (!open_postage) refuse('该接龙不支持快递')
  // The products of several merchants make several orders: delivery is paid once, with the first.
  const goodsSum = lines.reduce(
    (sum, { id, goods_attr_id, num }) =>
      sum + Number(findSku(chainGoodsOf(chain, id).goods, goods_attr_id).price) * Number(num),
    0,
  )
  let unpaidPostage = Number(postage)
  return {
    ...terms,
    sending(amount) {
      const fee = Math.max(goodsSum, amount) < Number(postage_free_money) ? unpaidPostage : 0
      unpaidPostage = 0
      return fee
    },
  }
}

/** Chain orders can't be paid with points or currencies. */
const NO_DEDUCTION = { use_score: 0 as const, deduct_currencies: [] }

answer(chainApi.preview, ({ list, user_address_id }, { member }) => {
  const { relay_id, goods_list } = list[0]!
  const chain = findChain(relay_id)
  checkRunning(member, chain)
  checkLimits(member, chain, goods_list)
  const sendType = chain.delivery.open_postage ? 'express' : 'offline'
  const merchantLists = [{ mch_id: 0, goods_list, use_coupon_list: [] }]
  preview(member, { list: merchantLists, user_address_id, ...NO_DEDUCTION }, termsOf(chain, sendType, goods_list))
  return {
    list: [
      {
        goods_list: goods_list.map(({ id, goods_attr_id, num }) => {
          const { goods, pictures, minimum_num, restriction_num } = chainGoodsOf(chain, id)
          const { price, pic_url, attr_list } = findSku(goods, goods_attr_id)
          return {
            id: goods.id,
            num: Number(num),
            name: goods.name,
            cover_pic: pictures[0] ?? '',
            attr_list: realAttributes(attr_list),
            goods_attr: { id: Number(goods_attr_id), price, cover_pic: pic_url },
            form_attr_data: {
              minimum_num,
              restriction_num,
              original_price: goods.marketPrice > goods.price ? yuan(goods.marketPrice) : 0,
            },
          }
        }),
      },
    ],
  }
})

answer(chainApi.submit, ({ list, relay_id, store_id, user_address_id }, { member }) => {
  const { goods_list, remark, send_type } = list[0]!
  const chain = findChain(relay_id)
  checkRunning(member, chain)
  checkLimits(member, chain, goods_list)
  const isPickup = send_type === 'offline'
  if (isPickup && Number(store_id) !== chain.delivery.pick_up_id) refuse('自提点已变更，请返回重新下单')
  const placed = placeOrder(
    member,
    {
      list: [{ mch_id: 0, goods_list, use_coupon_list: [], remark }],
      user_address_id,
      ...NO_DEDUCTION,
    },
    termsOf(chain, send_type, goods_list),
  )
  for (const order of placed) join(order, chain, isPickup ? DeliveryType.pickup : DeliveryType.courier)
  const lines = cart(member)
  for (const { goods_attr_id } of goods_list) {
    const index = lines.findIndex(line => line.chain === chain.id && line.sku === Number(goods_attr_id))
    if (index >= 0) lines.splice(index, 1)
  }
  const { token, id, purchase } = placed[0]!
  return { token, queue_id: purchase, order_id: id }
})

// A queue holds one purchase's orders from several merchants, which are paid together.
answer(chainApi.toPay, ({ queue_id, order_id }, { member }) => payData(member, Number(queue_id) || order_id))

/** How many orders the demo has placed by itself in each chain. */
const demoOrders = new Map<Chain, number>()

// Makes new chains look alive: one member orders after a minute, another after three.
onEveryRequest(chains, chain => {
  const ordered = demoOrders.get(chain) ?? 0
  const age = now() - chain.startsAt
  if (statusOf(chain) !== ChainStatus.running || !isStaffed(memberById(chain.owner)) || age > 10 * MINUTE) return
  if (ordered > 1 || age < (ordered ? 3 : 1) * MINUTE) return
  demoOrders.set(chain, ordered + 1)
  // The first order is picked up where that is possible, the second delivered.
  const sendType =
    chain.delivery.open_pick_up && !ordered ? 'offline' : chain.delivery.open_postage ? 'express' : 'offline'
  // A product that is sold in single pieces.
  const product = chain.goods.find(
    ({ goods, minimum_num }) => minimum_num < 2 && goods.skus.some(({ stock }) => stock > 0),
  )
  if (!product || chain.goods[0]!.type === ChainGoodsType.supplier) return
  const membersInChain = [chain.owner, ...ordersOf(chain).map(({ buyer }) => buyer)]
  const order = buyAsOther(product.goods.id, membersInChain, {
    ...termsOf(chain, sendType),
    pickup: termsOf(chain, sendType).pickup ?? '浙江省 杭州市 西湖区 学院路 8 号',
    price: ({ price }) => price,
  })
  if (order) join(order, chain, sendType === 'offline' ? DeliveryType.pickup : DeliveryType.courier)
})
