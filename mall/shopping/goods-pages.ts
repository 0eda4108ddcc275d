import { fundraisingApi } from '../../src/server/fundraising.ts'
import { goodsApi, type GoodsDetail, type ListedGoods } from '../../src/server/goods.ts'
import { orderApi } from '../../src/server/order.ts'
import { answer, pageOf, refuse, type Visit } from '../answer.ts'
import { addressOf } from '../booking/services.ts'
import { categories } from '../data/catalogue.ts'
import { couponWallet, offers, couponApplies } from '../coupons.ts'
import { DIRECT_RATE } from '../distribution/commissions.ts'
import { favouriteOf } from '../account/favourites.ts'
import { rememberGoods } from '../account/footmarks.ts'
import {
  brands,
  goodsCard,
  departmentOf,
  findGoods,
  findSku,
  isLabelled,
  recordOf,
  stock,
  type StockedGoods,
} from '../goods.ts'
import { merchantAt, merchantOf } from '../merchants.ts'
import { yuan } from '../money.ts'
import { picture } from '../pictures.ts'
import { posterOf } from '../posters.ts'
import { reviewsOf, reviewPage } from '../reviews.ts'

/** Id of the product that is sold to members of a higher level only. */
export const MEMBERS_ONLY = 58

/** The coupons for a product. */
export const couponsFor = (found: StockedGoods, visit: Visit) => {
  const taken = visit.guest ? undefined : couponWallet(visit.member).taken
  return offers
    .filter(offer => couponApplies(offer, found))
    .map(offer => ({ ...offer, is_receive: taken?.has(offer.id) ? 1 : 0 }))
}

answer(goodsApi.detail, ({ id, goods_attr_id }, visit): GoodsDetail => {
  const found = findGoods(id)
  if (found.isPrivate) refuse(found.soldOnly!)
  const merchant = merchantOf(found)
  if (found.isOffShelf && !merchantAt(visit.headers['mch-access-token'], merchant.id)) refuse('商品已下架')
  if (!visit.guest) rememberGoods(visit.member, found.id)
  const record = recordOf(found)
  return {
    goods: {
      ...record,
      min_price: goods_attr_id ? findSku(found, goods_attr_id).price : record.min_price,
      price_type: found.id === MEMBERS_ONLY ? '会员专享' : record.price_type,
      max_income: found.tags.includes('热销') ? yuan(found.price * DIRECT_RATE) : 0,
      coupon_list: couponsFor(found, visit),
      collect: favouriteOf(visit, found.id),
      ...(!merchant.id && {
        store: {
          logo: picture('logo.webp'),
          name: merchant.name,
          customer_num: stock.length,
          address: '浙江省杭州市西湖区文三路 100 号',
        },
      }),
      ...(found.category < 20 && { publicity_pic: picture('banner-1.webp'), publicity_link: '/pages/coupon/list' }),
    },
    mchDetail: merchant.id
      ? {
          mch_id: merchant.id,
          store_name: merchant.name,
          store_cover_url: merchant.logo,
        }
      : undefined,
    isOpenPurchase: merchant.isOpen ? 1 : 0,
  }
})

answer(goodsApi.comments, ({ goods_id, status, page, limit }) => reviewPage(reviewsOf(goods_id), status, page, limit))

/** The values that products are sorted by, for each `order_key`. */
const sorters: Record<string, (one: StockedGoods) => number> = {
  payment_num: one => one.sales,
  price: one => one.price,
}

const namedBy = (words: string[], { name }: StockedGoods) =>
  words.filter(word => name.toLowerCase().includes(word)).length

function listed(one: StockedGoods): ListedGoods {
  const { goods_stock, attr_groups } = recordOf(one)
  return { ...goodsCard(one), goods_stock, unit: '件', attr_groups }
}

/** The text that a search looks in. */
function textOf(one: StockedGoods) {
  const department = categories.find(({ id }) => id === departmentOf(one))!
  const category = department.children.find(({ id }) => id === one.category)!
  const kinds = one.attributes.flatMap(({ values }) => values.map(({ name }) => name))
  return [one.name, one.alias, one.brand, department.name, category.name, ...kinds].join(' ').toLowerCase()
}

/** Pairs of characters, because people write 冬季大衣 in one word. Pairs with a digit match too much. */
const partsOf = (word: string) =>
  Array.from({ length: word.length - 1 }, (_, at) => word.slice(at, at + 2)).filter(part => !/\d/.test(part))

answer(goodsApi.list, ({ keyword = '', cat_id, label, brand_id, order_key = '', order_by, page, limit }) => {
  const asked = String(keyword).toLowerCase().split(/\s+/)
  const isNamed = (one: StockedGoods) => asked.every(word => textOf(one).includes(word))
  // When no product matches all keywords, products that match a part are shown.
  const isKnown = stock.some(isNamed)
  const words = isKnown ? asked : asked.flatMap(partsOf)
  const brand = brands.find(({ id }) => id === Number(brand_id))
  const found = stock.filter(
    one =>
      !one.isOffShelf &&
      (isKnown ? isNamed(one) : words.some(word => textOf(one).includes(word))) &&
      (!Number(cat_id) || [one.category, departmentOf(one)].includes(Number(cat_id))) &&
      (!label || isLabelled(one, label)) &&
      (!brand || brand.name === one.brand),
  )
  const sorter = sorters[order_key]
  const sign = order_by === 'asc' ? 1 : -1
  if (sorter) found.sort((one, other) => sign * (sorter(one) - sorter(other)))
  // Products that have the keyword in their name come first.
  else found.sort((one, other) => namedBy(words, other) - namedBy(words, one))
  // The client offers the brands of the first product's category, so products bear the requested one.
  const inPlace = found.map(one => ({
    ...listed(one),
    cat_id: one.category === Number(cat_id) ? one.category : departmentOf(one),
  }))
  return pageOf(inPlace, page, limit)
})

// Each `type` of page gets other recommendations.
answer(goodsApi.recommend, ({ page, type = '' }) => {
  const start = (type.length * 11) % stock.length
  const turned = [...stock.slice(start), ...stock.slice(0, start)]
  return pageOf(turned.filter(({ isOffShelf }, at) => at % 3 === 0 && !isOffShelf).map(goodsCard), page)
})

answer(goodsApi.poster, ({ goods_id }, visit) => posterOf(findGoods(goods_id), visit, addressOf(goods_id)))
answer(fundraisingApi.poster, ({ goods_id, fundraising_id }, visit) =>
  posterOf(findGoods(goods_id), visit, `/pages/goods/detail?proId=${goods_id}&fundraising_id=${fundraising_id}`),
)

answer(orderApi.checkLimits, ({ goods_id, nums }) => {
  const { skus, atMost = Infinity } = findGoods(goods_id)
  if (nums > atMost) refuse(`每次限购${atMost}件`)
  const most = Math.max(...skus.map(sku => sku.stock))
  if (nums > most) refuse(`库存不足，最多可以购买${most}件`)
  return null
})

answer(orderApi.checkMemberLevel, ({ goods_id }, { member }) => {
  if (findGoods(goods_id).id === MEMBERS_ONLY && !member.level) refuse('该商品为指定会员购买')
  return null
})
