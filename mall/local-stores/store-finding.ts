import { type LocalHome, storeApi, StoreSearch, type Whereabouts } from '../../src/server/store.ts'
import { answer, pageOf, perMember, type Visit } from '../answer.ts'
import { storeCategories, stores } from '../data/stores.ts'
import { picture } from '../pictures.ts'
import { goodsOf, isInCategory, MALL_STORE, type Store, storeGoods, storesNear } from './stores.ts'

const banners = [
  { picUrl: picture('local-1.webp'), shopId: 4 },
  { picUrl: picture('local-2.webp'), shopId: 10 },
  { picUrl: picture('local-3.webp'), goodsId: 302 },
]

/** The first product of each store. */
const popularGoods = stores.filter(({ id }) => id !== MALL_STORE).flatMap(store => goodsOf(store).slice(0, 1))

const STORES_A_PAGE = 5

answer(storeApi.home, ({ lat, lng, page = 1 }): { data: LocalHome } => {
  const near = storesNear({ lat, lng })
  return {
    data: {
      store_diy_name: '附近好店',
      banner_list: banners,
      swiperHeight: 150,
      bgImg: picture('join-store.webp'),
      bg_height: 90,
      bgImgIsShow: 1,
      recommend_goods_list: popularGoods.map(storeGoods),
      recommend_store_list: near.filter(({ open_status }) => open_status).slice(0, 4),
      store_list: near.slice((page - 1) * STORES_A_PAGE, page * STORES_A_PAGE),
      ad_open_list: { is_open: 0, list: [] },
      order_broadcast: { background: '#414141', color: '#EBEBEB', opacity: 0.8, opened: 1, type: 1, width: 188 },
    },
  }
})

answer(storeApi.categories, ({ parent_id, page, limit }) =>
  pageOf(
    storeCategories.filter(({ id }) => Math.floor(id / 10) === Number(parent_id)),
    page,
    limit,
  ),
)

answer(storeApi.storesInCategory, ({ c_id, lat, lng, page }) => {
  const found = storesNear(
    { lat, lng },
    stores.filter(store => isInCategory(store, c_id)),
  )
  const { list, page_count } = pageOf(found, page, page ? STORES_A_PAGE : found.length)
  return { data: { store_list: list }, page_count }
})

answer(storeApi.nearbyStores, place => ({ data: { store_list: storesNear(place) } }))

/** The words that a member has searched for, newest last. */
const searchedWords = perMember<string[]>(({ id }) => (id === 1 ? ['咖啡', '水果'] : []))

answer(storeApi.searchedWords, (_, { member }) => ({
  data: { key_word_list: searchedWords(member).map(key_word => ({ key_word })) },
}))

answer(storeApi.forgetSearches, (_, { member }) => {
  searchedWords(member).length = 0
  return null
})

function remember(word: string, visit: Visit) {
  if (word && !visit.guest && !searchedWords(visit.member).includes(word)) searchedWords(visit.member).push(word)
}

/** Whether the word is part of the name of the store's category. */
const isOfKind = (word: string) => (store: Store) =>
  storeCategories.some(({ id, name }) => name.includes(word) && isInCategory(store, id))

const hasInName =
  (word: string) =>
  ({ name }: { name: string }) =>
    name.includes(word)

const storesWith = (word: string, place: Whereabouts) =>
  storesNear(
    place,
    stores.filter(store => hasInName(word)(store) || isOfKind(word)(store) || goodsOf(store).some(hasInName(word))),
  )

/** Products with the word in their name, then other products of stores in such a category. */
const goodsWith = (word: string) => [
  ...new Set([...stores.flatMap(goodsOf).filter(hasInName(word)), ...stores.filter(isOfKind(word)).flatMap(goodsOf)]),
]

answer(storeApi.findGoods, ({ key_word, type, lat, lng }, visit) => {
  const word = String(key_word).trim()
  remember(word, visit)
  if (Number(type) === StoreSearch.stores) return { list: storesWith(word, { lat, lng }) as never }
  return { list: goodsWith(word).map(storeGoods) }
})
