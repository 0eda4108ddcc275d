import type { Address } from '../src/server/address.ts'
import type { UserCoupon } from '../src/server/coupon.ts'
import type { OrderAsk, OrderLine, OrderPreview, PreviewGroup, PreviewPart } from '../src/server/order.ts'
import { addresses, addressFor } from './addresses.ts'
import { perMember, refuse } from './answer.ts'
import { couponWallet, priceAfterCoupon, couponApplies, usableCoupons } from './coupons.ts'
import { findGoods, findSku } from './goods.ts'
import { type Holder, holding } from './ledger.ts'
import type { Member } from './members.ts'
import { merchantOf } from './merchants.ts'
import { cents, sum, total, yuan } from './money.ts'

/** The value of goods from which on a merchant sends them for free. */
const FREE_EXPRESS = 99
const POSTAGE = 8
/** What one point is worth, in yuan. */
const SCORE_WORTH = 0.01
/** The value of goods from which on the price is reduced, and by how much. */
const LARGE_PURCHASE = 500
const LARGE_PURCHASE_DISCOUNT = 20

/** Credit from the mall for part of a purchase. */
export const SHOPPING_GOLD = { code: 'shopping_gold', name: '购物金', logo: '' }

export function grouped<Row>(rows: Row[], key: (row: Row) => number | string): Row[][] {
  const groups = new Map<string, Row[]>()
  for (const row of rows) groups.set(String(key(row)), [...(groups.get(String(key(row))) ?? []), row])
  return [...groups.values()]
}

/** How an order differs from the usual one, which the mall's merchants send by courier. */
export interface OrderTerms {
  /** One seller for all goods. By default each merchant sells their own. */
  seller?: Holder
  /** The postage for goods of this value. */
  sending?: (amount: number) => number
  /** Whether the address is in the delivery area. */
  reaches?: (address: Address) => boolean
  /** The pickup address, for orders that aren't delivered. */
  pickup?: string
  /** A special price for one piece, such as in a group or at a counter. Such orders contain one kind of goods. */
  price?: string
  /** Allows goods that aren't sold in the shop, such as prizes. */
  sellsApart?: boolean
  /** Turns off the discount on large purchases. */
  relief?: false
}

const byCourier = (amount: number) => (amount >= FREE_EXPRESS ? 0 : POSTAGE)

const goodsOfLine = (line: OrderLine) => {
  const goods = findGoods(line.id)
  if (goods.isOffShelf) refuse(`${goods.name}已下架`)
  return { ...line, num: Number(line.num), goods, sku: findSku(goods, line.goods_attr_id || goods.skus[0]!.id) }
}
type Bought = ReturnType<typeof goodsOfLine>

/** One seller's part of a purchase, with its price and what is used besides money. */
interface Part {
  seller: Holder
  lines: Bought[]
  coupons: UserCoupon[]
  full: number
  points: number
  gold: number
  shown: PreviewPart
}

/**
 * Splits a purchase by seller and calculates the prices. Preview and order both use it, so that they agree to the cent.
 */
export function splitBySeller(
  member: Member,
  ask: OrderAsk,
  { seller, sending = byCourier, price, relief: relieves }: OrderTerms,
): Part[] {
  /** Spends a credit on one part after another, up to a share of each. */
  const purse = (wanted: unknown, worth: number, share: number) => {
    let left = wanted ? cents(worth) : 0
    return (amount: number) => {
      const paid = Math.min(left, Math.floor(amount * share * 100))
      left -= paid
      return paid / 100
    }
  }
  // Points pay up to a fifth of the price, shopping gold up to a tenth.
  const payPoints = purse(Number(ask.use_score), holding(member, 'score') * SCORE_WORTH, 0.2)
  const { code } = SHOPPING_GOLD
  const payGold = purse(ask.deduct_currencies?.includes(code), holding(member, code), 0.1)

  const all = ask.list.flatMap(part => part.goods_list).map(goodsOfLine)
  if (!all.length) refuse('请选择商品')
  if (all.length > 100) refuse('一次最多购买100种商品')
  if (price !== undefined && all.length > 1) refuse('每次只能购买一种商品')
  for (const { num, goods, sku } of all) {
    if (!Number.isInteger(num) || num < 1) refuse('购买数量不对')
    const wanted = all.reduce((sum, line) => sum + (line.sku === sku ? line.num : 0), 0)
    if (sku.stock < wanted) refuse(`${goods.name}库存不足`)
  }

  const uses = ask.list.flatMap(part => part.use_coupon_list).filter(use => Number(use.user_coupon_id))
  const own = couponWallet(member).coupons
  for (const use of uses) if (!own.some(({ id }) => id === Number(use.user_coupon_id))) refuse('优惠券不存在')
  const used = new Set<UserCoupon>()

  return grouped(all, ({ goods }) => (seller ? 0 : merchantOf(goods).id)).map(lines => {
    const groups = grouped(lines, ({ id }) => id).map((same): PreviewGroup => {
      const { goods } = same[0]!
      const goods_list = same.map(({ num, sku }) => ({
        id: goods.id,
        name: goods.name,
        num,
        unit_price: price ?? sku.price,
        goods_attr: { pic_url: sku.pic_url, cover_pic: sku.pic_url },
        attr_list: sku.attr_list.map(({ attr_name }) => ({ attr_name })),
      }))
      const amount = goodsTotal(goods_list)
      const coupon_list = usableCoupons(member, amount).filter(({ coupon_data }) => couponApplies(coupon_data, goods))
      const wanted = uses.find(use => Number(use.goods_id) === goods.id)
      const coupon = coupon_list.find(usable => usable.id === Number(wanted?.user_coupon_id) && !used.has(usable))
      if (coupon) used.add(coupon)
      return {
        goods_id: goods.id,
        goods_list,
        coupon_list,
        usable_user_coupon_id: coupon?.id ?? 0,
        coupon: wanted && !coupon ? { coupon_error: '该优惠券不可用' } : undefined,
        total_price: yuan(priceAfterCoupon(coupon, amount)),
      }
    })
    const amount = sum(groups, ({ total_price }) => total_price)
    const express = sending(amount)
    const relief = amount >= LARGE_PURCHASE && relieves !== false ? LARGE_PURCHASE_DISCOUNT : 0
    const [points, gold] = [payPoints(amount), payGold(amount)]
    return {
      seller: seller ?? merchantOf(lines[0]!.goods),
      lines,
      coupons: own.filter(({ id }) => groups.some(group => group.usable_user_coupon_id === id)),
      full: sum(groups, ({ goods_list }) => goodsTotal(goods_list)),
      points: Math.round(points / SCORE_WORTH),
      gold,
      shown: {
        mch_id: seller ? 0 : merchantOf(lines[0]!.goods).id,
        same_goods_list: groups,
        delivery: { send_type: 'express' },
        express_price: yuan(express),
        total_full_relief_price: yuan(relief),
        total_price: yuan(amount + express - relief - points - gold),
        score: { use: Boolean(Number(ask.use_score)), deduction_price: yuan(points) },
        [code]: { used_deduct_money: yuan(gold) },
      },
    }
  })
}

export const goodsTotal = (lines: { unit_price: string; num: number }[]) =>
  sum(lines, ({ unit_price, num }) => Number(unit_price) * num)

/** The prices last shown to a member in an order form. */
const seen = perMember(() => new Map<string, number>())
const seenKey = (parts: Part[], { price = '' }: OrderTerms) =>
  [price, ...parts.flatMap(({ lines }) => lines.map(({ sku, num }) => `${sku.id}x${num}`)).toSorted()].join()
const fullOf = (parts: Part[]) => sum(parts, ({ full }) => full)

/** Refuses an order whose prices have changed since the preview. */
export function checkShownPrice(member: Member, parts: Part[], terms: OrderTerms) {
  if ((seen(member).get(seenKey(parts, terms)) ?? fullOf(parts)) !== fullOf(parts))
    refuse('商品价格已变动，请核对后再提交')
}

/** The preview for an order form. */
export function preview(member: Member, ask: OrderAsk, terms: OrderTerms = {}): OrderPreview {
  const address = addressFor(addresses(member), ask.user_address_id)
  if (address && !address.detail) refuse('请先完善收货地址', 1, { address_id: address.id })
  const parts = splitBySeller(member, ask, terms)
  seen(member).set(seenKey(parts, terms), fullOf(parts))
  return {
    list: parts.map(({ shown }) => shown),
    is_auth_phone: Number(Boolean(member.mobile)),
    currency_list: holding(member, SHOPPING_GOLD.code) ? [SHOPPING_GOLD] : [],
    score_enable: holding(member, 'score') ? 1 : 0,
    user_address: address ?? [],
    total_price: total(parts, ({ shown }) => shown.total_price),
  }
}
