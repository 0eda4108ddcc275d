import type { GoodsBlockItem } from '../../src/server/goods.ts'
import { storeApi } from '../../src/server/store.ts'
import { answer, pageOf, perMember, refuse } from '../answer.ts'
import { offersFor, storeOffers } from '../coupons.ts'
import { storeCategories, stores } from '../data/stores.ts'
import { findGoods, goodsCard, recordOf } from '../goods.ts'
import { initialMembers } from '../members.ts'
import { picture } from '../pictures.ts'
import { reviewsOf } from '../reviews.ts'
import { distanceTo, findStore, goodsOf, storeGoods, storeOf } from './stores.ts'

/** Newest first. */
export const favouriteStores = perMember<number[]>(member => (initialMembers.includes(member) ? [2] : []))

/** The numbers of each store's banner pictures, by store id. */
const banners: Record<number, number[] | undefined> = { 2: [2], 4: [2], 10: [1, 2] }

answer(storeApi.detail, ({ id, lat, lng }, visit) => {
  const store = findStore(id)
  const goods = goodsOf(store)
  const { name, announcement, latitude, longitude, address, mobile, content, open_time, close_time } = store
  const sign = picture(store.sign)
  return {
    store_bg: sign,
    banner_list: (banners[store.id] ?? []).map((banner, index) => ({
      picUrl: picture(`store-banner-${banner}.webp`),
      url: '',
      goodsId: goods[index]!.id,
    })),
    banner_style: 1,
    banner_height: 0,
    group_goods_list: [
      { name: '店长推荐', list: goods.slice(0, 4).map(storeGoods) },
      { name: '邻居常买', list: goods.slice(4, 8).map(storeGoods) },
    ].filter(({ list }) => list.length),
    coupon_list: offersFor(visit, storeOffers),
    store_data: {
      name,
      logo_img: sign,
      announcement,
      virtual_sales: store.sales,
      open_status: store.isOpen ? 1 : 0,
      service_list: store.services,
      is_collect: !visit.guest && favouriteStores(visit.member).includes(store.id) ? 1 : 0,
      share_title: `${name}，就在你附近`,
      share_images: sign,
      latitude,
      longitude,
      province: '浙江省',
      city: '杭州市',
      district: '西湖区',
      address,
      distance: distanceTo(store, { lat, lng }),
      mobile,
      store_images: [sign, ...goods.slice(0, 3).map(({ pictures }) => picture(pictures[0]!))],
      content,
      category_name: storeCategories.find(category => category.id === store.category)!.name,
      open_time,
      close_time,
    },
  }
})

answer(storeApi.allGoods, ({ id, page }) => {
  const store = findStore(id)
  const { list, page_count } = pageOf(goodsOf(store).map(storeGoods), page)
  return {
    goods_list: list,
    category_list: store.shelves.map(({ id: shelfId, name }) => ({ id: shelfId, name })),
    pagination: { page_count },
  }
})

answer(storeApi.goodsInCategory, ({ id, c_id }) => {
  const { shelves } = findStore(id)
  const isAsked = ({ id: shelfId }: { id: number }) => shelfId === Number(c_id)
  const shelf = shelves.find(category => isAsked(category) || category.parts?.some(isAsked))
  if (!shelf) return refuse('没有这个分类')
  const shown = shelf.parts?.find(isAsked) ?? shelf
  return {
    goods_list: shown.goods.map(findGoods).map(storeGoods),
    child_list: (shelf.parts ?? []).map(({ id: partId, name }) => ({ id: partId, name })),
  }
})

answer(storeApi.addFavourite, ({ store_id }, { member }) => {
  const { id } = findStore(store_id)
  if (!favouriteStores(member).includes(id)) favouriteStores(member).unshift(id)
  return null
})

answer(storeApi.removeFavourite, ({ store_id }, { member }) => {
  const favourites = favouriteStores(member)
  const index = favourites.indexOf(Number(store_id))
  if (index < 0) refuse('收藏不存在')
  favourites.splice(index, 1)
  return null
})

/** The first two products of each store. */
const popularGoods = stores.flatMap(store => goodsOf(store).slice(0, 2))

answer(storeApi.nearbyGoods, place => ({
  data: {
    goods_list: popularGoods
      .map(goods => ({ ...storeGoods(goods), distance: distanceTo(storeOf(goods.id), place) }))
      .sort((one, other) => Number(one.distance) - Number(other.distance)),
  },
}))

answer(storeApi.goods, ({ id }, visit) => {
  const goods = findGoods(id)
  const store = storeOf(goods.id)
  return {
    goods: {
      ...recordOf(goods),
      service_list: store.services,
      coupon_list: offersFor(visit, storeOffers),
      is_able_to_buy: store.isOpen ? 1 : 0,
    },
    store: { id: store.id, name: store.name, mobile: store.mobile, virtual_sales: store.sales },
    recommend_list: goodsOf(store)
      .filter(other => other.id !== goods.id)
      .slice(0, 4)
      .map(storeGoods),
  }
})

const LEAST_GOOD_SCORE = 4

answer(storeApi.comments, ({ goods_id }) => {
  const comments = reviewsOf(goods_id)
  const goodCount = comments.filter(({ score }) => Number(score) >= LEAST_GOOD_SCORE).length
  return {
    comments,
    comment_count: [
      { index: 0, name: '全部', count: comments.length },
      { index: 1, name: '好评', count: goodCount },
    ],
    good_rate: Math.round((goodCount / comments.length) * 100),
  }
})

/** Half of the popular products: two of every four, from `start` on. */
const recommended = (start: 0 | 2): GoodsBlockItem[] =>
  popularGoods.filter((_, index) => index % 4 === start || index % 4 === start + 1).map(goodsCard)

answer(storeApi.cartRecommended, ({ page }) => pageOf(recommended(0), page))
answer(storeApi.recommended, ({ page }) => pageOf(recommended(2), page))
