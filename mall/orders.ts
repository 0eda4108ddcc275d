import { randomUUID } from 'node:crypto'
import type { Order, OrderAsk, OrderItem, OrderPreview, OrderStatus, PreviewGroup } from '../src/server/order.ts'
import { addresses, addressFor, wholeAddress } from './addresses.ts'
import { perMember, refuse } from './answer.ts'
import { couponWallet, priceWith, usableCoupons } from './coupons.ts'
import { findGoods, findSku, takeStock } from './goods.ts'
import { holding, move } from './ledger.ts'
import type { Member } from './members.ts'
import { picture } from './pictures.ts'

/** A time as the mall writes it, so many minutes from now. */
export const now = (later = 0) =>
  new Date(Date.now() + 8 * 3_600_000 + later * 60_000).toISOString().slice(0, 19).replace('T', ' ')

/** An order as the mall keeps it; the lines stand under both names that the client reads. */
export interface KeptOrder extends Order {
  token: string
  /** Coupons, goods and points that a cancelled order gives back. */
  giveBack: () => void
  /** Bought at a store's counter: once paid, nothing has to be sent. */
  atCounter?: boolean
}

const words: Record<OrderStatus, string> = {
  0: '待付款',
  1: '待发货',
  2: '待收货',
  3: '待评价',
  4: '申请取消',
  5: '已取消',
  6: '售后中',
  7: '售后完成',
  8: '已完成',
}

export function setStatus(order: Order, status: OrderStatus, at = now()) {
  order.status = status
  order.status_text = words[status]
  if (status === 1) order.pay_at = at
  if (status === 2) order.send_at = at
  if (status === 3) order.confirm_at = at
  if (status === 5) order.cancel_at = at
}

export function cancelOrder(order: KeptOrder) {
  setStatus(order, 5)
  order.giveBack()
}

const FREE_EXPRESS = 99
const MINUTES_TO_PAY = 24 * 60
const SCORE_WORTH = 0.01

/** What the mall gives to spend on part of a purchase. */
const SHOPPING_GOLD = { code: 'shopping_gold', name: '购物金', logo: '' }

function grouped<Row>(rows: Row[], key: (row: Row) => number | string): Row[][] {
  const groups = new Map<string, Row[]>()
  for (const row of rows) groups.set(String(key(row)), [...(groups.get(String(key(row))) ?? []), row])
  return [...groups.values()]
}

/** Where an order differs from one that the mall sends by courier. */
export interface OrderTerms {
  /** What it costs to bring goods of this worth. */
  sending?: (amount: number) => number
  /** Where it is picked up, unless it goes to an address. */
  pickup?: string
  /** What the buyer says the goods cost, such as at a store's counter. */
  price?: string
}

const byCourier = (amount: number) => (amount >= FREE_EXPRESS ? 0 : 8)

/** What an order would cost, for the form that asks again after every choice. */
export function preview(member: Member, ask: OrderAsk, { sending = byCourier, price }: OrderTerms = {}): OrderPreview {
  const address = addressFor(addresses(member), ask.user_address_id)
  if (address && !address.detail) refuse('请先完善收货地址', 1, { address_id: address.id })

  /** Pays as much of each part as may be paid like this, until nothing is left. */
  const purse = (wanted: unknown, worth: number, share: number) => {
    let left = wanted ? worth : 0
    return (amount: number) => {
      const paid = Math.min(left, Math.floor(amount * share * 100) / 100)
      left -= paid
      return paid
    }
  }
  const payPoints = purse(Number(ask.use_score), holding(member, 'score') * SCORE_WORTH, 0.2)
  const { code } = SHOPPING_GOLD
  const payGold = purse(ask.deduct_currencies?.includes(code), holding(member, code), 0.1)
  const used = new Set<number>()

  const parts = ask.list.flatMap(part =>
    grouped(part.goods_list, line => line.mch_id ?? part.mch_id).map(ofMerchant => {
      const groups = grouped(ofMerchant, ({ id }) => id).map((lines): PreviewGroup => {
        const goods = findGoods(lines[0]!.id)
        const goods_list = lines.map(({ goods_attr_id, num }) => {
          const sku = findSku(goods, goods_attr_id || goods.skus[0]!.id)
          if (!Number.isInteger(Number(num)) || num < 1) refuse('购买数量不对')
          if (sku.stock < num) refuse(`${goods.name}库存不足`)
          return {
            id: goods.id,
            name: goods.name,
            num,
            unit_price: price ?? sku.price,
            goods_attr: { pic_url: sku.pic_url, cover_pic: sku.pic_url },
            attr_list: sku.attr_list.map(({ attr_name }) => ({ attr_name })),
          }
        })
        const amount = goods_list.reduce((sum, { unit_price, num }) => sum + Number(unit_price) * num, 0)
        const coupons = usableCoupons(member, amount)
        const wanted = part.use_coupon_list.find(use => Number(use.goods_id) === goods.id)?.user_coupon_id
        const coupon = coupons.find(({ id }) => id === Number(wanted) && !used.has(id))
        if (coupon) used.add(coupon.id)
        return {
          goods_id: goods.id,
          goods_list,
          coupon_list: coupons,
          usable_user_coupon_id: coupon?.id ?? 0,
          total_price: priceWith(coupon, amount).toFixed(2),
        }
      })
      const amount = groups.reduce((sum, { total_price }) => sum + Number(total_price), 0)
      const express = sending(amount)
      const relief = amount >= 500 ? 20 : 0
      const [points, gold] = [payPoints(amount), payGold(amount)]
      return {
        mch_id: Number(ofMerchant[0]!.mch_id ?? part.mch_id),
        same_goods_list: groups,
        delivery: { send_type: 'express' },
        express_price: express.toFixed(2),
        total_full_relief_price: relief.toFixed(2),
        total_price: (amount + express - relief - points - gold).toFixed(2),
        score: { use: Boolean(Number(ask.use_score)), deduction_price: points.toFixed(2) },
        [code]: { used_deduct_money: gold.toFixed(2) },
      }
    }),
  )
  return {
    list: parts,
    is_auth_phone: Boolean(member.mobile),
    currency_list: holding(member, code) ? [SHOPPING_GOLD] : [],
    score_enable: 1,
    user_address: address ?? [],
    total_price: parts.reduce((sum, part) => sum + Number(part.total_price), 0).toFixed(2),
  }
}

const kept = perMember<KeptOrder[]>(member => firstOrders(member))

/** A member's orders; those that waited for their payment too long have closed by themselves. */
export function orders(member: Member): KeptOrder[] {
  for (const order of kept(member)) if (order.status === 0 && order.cancel_at < now()) cancelOrder(order)
  return kept(member)
}

/** Makes an order of what the preview shows: goods leave the shelf, coupons and points are spent. */
export function placeOrder(
  member: Member,
  ask: OrderAsk & { list: { remark?: string }[] },
  terms: OrderTerms = {},
): KeptOrder {
  const { pickup } = terms
  const shown = preview(member, ask, terms)
  const address = addressFor(addresses(member), ask.user_address_id)
  if (!pickup && !address) refuse('请添加收货地址!')
  const lines = ask.list.flatMap(part => part.goods_list)
  const taken = lines.map(line => {
    const goods = findGoods(line.id)
    const sku = findSku(goods, line.goods_attr_id || goods.skus[0]!.id)
    takeStock(goods, sku, line.num)
    return () => takeStock(goods, sku, -line.num)
  })
  const groups = shown.list.flatMap(part => part.same_goods_list)
  const coupons = couponWallet(member).coupons.filter(({ id }) =>
    groups.some(group => group.usable_user_coupon_id === id),
  )
  coupons.forEach(coupon => (coupon.is_use = 1))
  const deduction = shown.list.reduce((sum, part) => sum + Number(part.score.deduction_price), 0)
  const points = Math.round(deduction / SCORE_WORTH)
  const { code } = SHOPPING_GOLD
  const gold = shown.list.reduce(
    (sum, part) => sum + Number((part[code] as { used_deduct_money: string }).used_deduct_money),
    0,
  )
  if (points) move(member, 'score', -points, '购物抵扣', 'order')
  if (gold) move(member, code, -gold, '购物抵扣', 'order')

  const sum = (pick: (part: (typeof shown.list)[number]) => string) =>
    shown.list.reduce((total, part) => total + Number(pick(part)), 0).toFixed(2)
  const full = groups
    .flatMap(group => group.goods_list)
    .reduce((total, { unit_price, num }) => total + Number(unit_price) * num, 0)
  const discounted = groups.reduce((total, group) => total + Number(group.total_price), 0)
  const order = newOrder(member, {
    lines: groups.flatMap(group => group.goods_list.map(line => ({ ...line, goods_id: group.goods_id }))),
    name: address?.name ?? member.nickname,
    mobile: address?.mobile ?? member.mobile,
    address: pickup ?? wholeAddress(address!),
    remark: ask.list[0]?.remark ?? '',
    full,
    total: Number(shown.total_price),
  })
  order.express_price = sum(part => part.express_price)
  order.score_deduction_price = deduction.toFixed(2)
  order.coupon_discount_price = (full - discounted).toFixed(2)
  order.giveBack = () => {
    taken.forEach(putBack => putBack())
    coupons.forEach(coupon => (coupon.is_use = 0))
    if (points) move(member, 'score', points, '取消订单退回', 'order')
    if (gold) move(member, code, gold, '取消订单退回', 'order')
  }
  orders(member).unshift(order)
  return order
}

interface NewOrder {
  lines: {
    goods_id: number
    name: string
    num: number
    unit_price: string
    goods_attr: { pic_url: string }
    attr_list: { attr_name: string }[]
    sign?: string
  }[]
  name: string
  mobile: string
  address: string
  remark: string
  full: number
  total: number
}

/** Who sells what, by first-level category; each shop has its picture. */
const shops: Record<number, [name: string, picture: number]> = {
  1: ['云杉里服饰', 1],
  2: ['云杉里服饰', 1],
  3: ['澳粒数码', 7],
  4: ['小满超市', 12],
  5: ['木与棉家居', 11],
  6: ['如贝美妆', 8],
  7: ['山野鲜果', 3],
  8: ['纸上书房', 5],
}

function storeOf(goodsId: number): Order['store_data'] {
  const [name, id] = shops[Math.floor(findGoods(goodsId).category / 10)]!
  return { id, mch_id: id, name, logo_img: picture(`store-${id}.webp`), type: 'mch' }
}

const counts = perMember(() => ({ orders: 0 }))

/** An order that waits to be paid. Programmes with forms of their own make theirs here, too. */
export function newOrder(member: Member, { lines, full, total, ...rest }: NewOrder): KeptOrder {
  const id = ++counts(member).orders
  const items = lines.map((line, at): OrderItem => ({
    id: id * 10 + at,
    goods_id: line.goods_id,
    num: line.num,
    goods_info: {
      name: line.name,
      pic_url: line.goods_attr.pic_url,
      attr_list: line.attr_list,
      total_original_price: (Number(line.unit_price) * line.num).toFixed(2),
      num: line.num,
    },
    refund_status: 0,
    diy_refund_status: 0,
    sign: line.sign ?? '',
  }))
  return {
    ...rest,
    id,
    token: randomUUID(),
    order_no: `D${new Date().toISOString().slice(0, 10).replaceAll('-', '')}${String(member.id).padStart(3, '0')}${String(id).padStart(5, '0')}`,
    status: 0,
    status_text: words[0],
    created_at: now(),
    pay_at: '',
    send_at: '',
    confirm_at: '',
    cancel_at: now(MINUTES_TO_PAY),
    is_offline: 0,
    send_type_text: '快递配送',
    total_goods_original_price: full.toFixed(2),
    member_deduction_price_total: '0.00',
    score_deduction_price: '0.00',
    coupon_discount_price: '0.00',
    express_price: '0.00',
    order_rand_amount: '0.00',
    total_pay_price: total.toFixed(2),
    order_source: '',
    store_data: storeOf(lines[0]!.goods_id),
    detail: items,
    order_goods_list: items,
    giveBack: () => {},
  }
}

export const findOrder = (member: Member, id: number | string): KeptOrder =>
  orders(member).find(order => order.id === Number(id)) ?? refuse('订单不存在')

const DAY = 24 * 60

/** Every member starts with an order in each state, so that each page has something to show. */
function firstOrders(member: Member): KeptOrder[] {
  const buy = (goodsIds: number[], status: OrderStatus, minutesAgo: number) => {
    const lines = goodsIds.map(id => {
      const goods = findGoods(id)
      const sku = goods.skus[0]!
      return {
        goods_id: id,
        name: goods.name,
        num: 1,
        unit_price: sku.price,
        goods_attr: { pic_url: sku.pic_url },
        attr_list: sku.attr_list.map(({ attr_name }) => ({ attr_name })),
      }
    })
    const total = lines.reduce((sum, { unit_price }) => sum + Number(unit_price), 0)
    const order = newOrder(member, {
      lines,
      name: member.nickname,
      mobile: member.mobile,
      address: '浙江省 杭州市 西湖区 文三路 100 号 2 幢 501 室',
      remark: '',
      full: total,
      total,
    })
    order.created_at = now(-minutesAgo)
    order.cancel_at = now(MINUTES_TO_PAY - minutesAgo)
    if (status === 5) setStatus(order, 5, now(30 - minutesAgo))
    else {
      if (status >= 1) setStatus(order, 1, now(2 - minutesAgo))
      if (status >= 2) ship(order, now(9 * 60 - minutesAgo))
      if (status >= 3) setStatus(order, 3, now(3 * DAY - minutesAgo))
      if (status === 8) setStatus(order, 8)
    }
    return order
  }
  const first = [
    buy([1, 12], 2, 2 * DAY),
    buy([29], 0, 12),
    buy([49], 1, 5 * 60),
    buy([58], 3, 6 * DAY),
    buy([17], 8, 21 * DAY),
    buy([62], 5, 12 * DAY),
  ]
  // A booking, and goods that the supply chain sends.
  const booking = buy([61], 1, 26 * 60)
  Object.assign(booking, { is_offline: 1, send_type_text: '到店服务' })
  Object.assign(booking.detail![0]!, { sign: 'booking' })
  booking.detail![0]!.goods_info.name = '头皮深层护理 60 分钟'
  const supplied = buy([37], 3, 9 * DAY)
  supplied.order_source = 'vure_dedu'
  // Every kind of record has one with the id 1.
  first[4]!.detail![0]!.id = 1
  return [...first, booking, supplied]
}

/** The merchant hands the parcel to the courier. */
export function ship(order: KeptOrder, at = now()) {
  setStatus(order, 2, at)
  order.detailExpress = [
    {
      id: order.id,
      send_type: 1,
      express_no: `XD${order.order_no.slice(1)}`,
      express_code: 'XD',
      express: '迅达快递',
      mobile: order.mobile,
      express_content: '',
    },
  ]
}
