import { fundraisingApi } from '../../src/server/fundraising.ts'
import { goodsApi, type GoodsDetail, type ListedGoods } from '../../src/server/goods.ts'
import { orderApi } from '../../src/server/order.ts'
import { favouriteOf } from '../account/favourites.ts'
import { rememberGoods } from '../account/footmarks.ts'
import { answer, pageOf, refuse, type Visit } from '../answer.ts'
import { addressOf } from '../booking/services.ts'
import { couponWallet, offers, couponApplies } from '../coupons.ts'
import { categories } from '../data/catalogue.ts'
import { DIRECT_RATE } from '../distribution/commissions.ts'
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
import { goodsOf, ownStoreOf } from '../local-stores/stores.ts'
import { merchantAt, merchantOf } from '../merchants.ts'
import { yuan } from '../money.ts'
import { picture } from '../pictures.ts'
import { posterOf } from '../posters.ts'
import { reviewsOf, reviewPage } from '../reviews.ts'

/** Id of the product that is sold to members of a higher level only. */
export const MEMBERS_ONLY = 58

/** Id of the department whose products show an advertisement. */
const CLOTHING = 1

/** The coupons for a product. */
export const couponsFor = (goods: StockedGoods, visit: Visit) => {
  const taken = visit.guest ? undefined : couponWallet(visit.member).taken
  return offers
    .filter(offer => couponApplies(offer, goods))
    .map(offer => ({ ...offer, is_receive: taken?.has(offer.id) ? 1 : 0 }))
}

answer(goodsApi.detail, ({ id, goods_attr_id }, visit): GoodsDetail => {
  const goods = findGoods(id)
  if (goods.isPrivate) refuse(goods.soldOnly!)
  const merchant = merchantOf(goods)
  // Merchants can look at their own products.
  if (goods.isOffShelf && !merchantAt(visit.headers['mch-access-token'], merchant.id)) refuse('商品已下架')
  if (!visit.guest) rememberGoods(visit.member, goods.id)
  const record = recordOf(goods)
  const store = ownStoreOf(goods.id)
  return {
    goods: {
      ...record,
      min_price: goods_attr_id ? findSku(goods, goods_attr_id).price : record.min_price,
      price_type: goods.id === MEMBERS_ONLY ? '会员专享' : record.price_type,
      max_income: goods.tags.includes('热销') ? yuan(goods.price * DIRECT_RATE) : 0,
      coupon_list: couponsFor(goods, visit),
      collect: favouriteOf(visit, goods.id),
      ...(!merchant.id && {
        store: {
          logo: picture(store?.sign ?? 'logo.webp'),
          name: (store ?? merchant).name,
          customer_num: (store ? goodsOf(store) : stock).length,
          address: `浙江省杭州市西湖区${store?.address ?? '文三路 100 号'}`,
        },
      }),
      ...(departmentOf(goods) === CLOTHING && {
        publicity_pic: picture('banner-1.webp'),
        publicity_link: '/pages/coupon/list',
      }),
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
const sorters: Record<string, (goods: StockedGoods) => number> = {
  payment_num: goods => goods.sales,
  price: goods => goods.price,
}

/** How many of the words the product's name has. */
const countNamed = (words: string[], { name }: StockedGoods) =>
  words.filter(word => name.toLowerCase().includes(word)).length

function listedGoods(goods: StockedGoods): ListedGoods {
  const { goods_stock, attr_groups } = recordOf(goods)
  return { ...goodsCard(goods), goods_stock, unit: '件', attr_groups }
}

/** The text that a search looks in. */
function textOf(goods: StockedGoods) {
  const department = categories.find(({ id }) => id === departmentOf(goods))!
  const category = department.children.find(({ id }) => id === goods.category)!
  const attributes = goods.attributes.flatMap(({ values }) => values.map(({ name }) => name))
  return [goods.name, goods.alias, goods.brand, department.name, category.name, ...attributes].join(' ').toLowerCase()
}

/** Pairs of characters, because people write 冬季大衣 in one word. Pairs with a digit match too much. */
const pairsOf = (word: string) =>
  Array.from({ length: Math.max(0, word.length - 1) }, (_, start) => word.slice(start, start + 2)).filter(
    pair => !/\d/.test(pair),
  )

answer(goodsApi.list, ({ keyword = '', cat_id, label, brand_id, order_key = '', order_by, page, limit }) => {
  const asked = String(keyword).toLowerCase().split(/\s+/)
  const hasAllWords = (goods: StockedGoods) => asked.every(word => textOf(goods).includes(word))
  // When no product has all words, products that have a part of one are shown.
  const isKnown = stock.some(hasAllWords)
  const words = isKnown ? asked : asked.flatMap(pairsOf)
  const brand = brands.find(({ id }) => id === Number(brand_id))
  const matching = stock.filter(
    goods =>
      !goods.isOffShelf &&
      (isKnown ? hasAllWords(goods) : words.some(word => textOf(goods).includes(word))) &&
      (!Number(cat_id) || [goods.category, departmentOf(goods)].includes(Number(cat_id))) &&
      (!label || isLabelled(goods, label)) &&
      (!brand || brand.name === goods.brand),
  )
  const sorter = sorters[order_key]
  const sign = order_by === 'asc' ? 1 : -1
  if (sorter) matching.sort((a, b) => sign * (sorter(a) - sorter(b)))
  // Products that have the keyword in their name come first.
  else matching.sort((a, b) => countNamed(words, b) - countNamed(words, a))
  // The client offers the brands of the first product's category, so products bear the requested one.
  const rows = matching.map(goods => ({
    ...listedGoods(goods),
    cat_id: goods.category === Number(cat_id) ? goods.category : departmentOf(goods),
  }))
  return pageOf(rows, page, limit)
})

// Every third product. Each `type` of page starts elsewhere, so that it gets other ones.
answer(goodsApi.recommend, ({ page, type = '' }) => {
  const start = (type.length * 11) % stock.length
  const rotated = [...stock.slice(start), ...stock.slice(0, start)]
  return pageOf(rotated.filter(({ isOffShelf }, index) => index % 3 === 0 && !isOffShelf).map(goodsCard), page)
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
