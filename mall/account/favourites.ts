import type { PageOf } from '../../src/server/endpoint.ts'
import { favouriteApi } from '../../src/server/favourite.ts'
import type { Goods } from '../../src/server/goods.ts'
import { type FavouriteStore, storeApi } from '../../src/server/store.ts'
import { answer, pageOf, perMember, refuse, type Visit } from '../answer.ts'
import { findGoods, goodsCard } from '../goods.ts'
import { favouriteStores } from '../local-stores/store-front.ts'
import { findStore, nearbyStore } from '../local-stores/stores.ts'
import { initialMembers } from '../members.ts'

/** The ids of favourite products, newest first. The demo member has several. */
const favourites = perMember<{ id: number; goods_id: number }[]>(member =>
  (member.id === 1 ? [53, 44, 20, 68, 7] : initialMembers.includes(member) ? [7] : []).map(
    (goods_id, index, { length }) => ({
      id: length - index,
      goods_id,
    }),
  ),
)

/** The field `collect` of a product's details. */
export function favouriteOf(visit: Visit, goodsId: number): Goods['collect'] {
  const favourite = visit.guest ? undefined : favourites(visit.member).find(({ goods_id }) => goods_id === goodsId)
  return { is_collect: favourite ? 1 : 0, collect_id: favourite?.id ?? 0 }
}

/** The demo data has the ids up to 5. */
let lastId = 5

answer(favouriteApi.list, ({ page }, { member }) => {
  const rows = favourites(member).map(({ id, goods_id }) => {
    const { name, cover_pic, price } = goodsCard(findGoods(goods_id))
    return { collect_id: id, goods_id, goods_name: name, cover_pic, price }
  })
  return pageOf(rows, page)
})

answer(storeApi.favourites, ({ page, ...place }, visit) => {
  const rows = favouriteStores(visit.member).map(id => {
    const { open_status, goods_list: _goods, ...store } = nearbyStore(findStore(id), place)
    return { ...store, operate_status: open_status ?? 0 }
  })
  visit.beside = pageOf(rows, page) satisfies PageOf<FavouriteStore>
  return null
})

answer(favouriteApi.add, ({ goods_id }, visit) => {
  const saved = favourites(visit.member)
  const { id } = findGoods(goods_id)
  if (saved.some(favourite => favourite.goods_id === id)) refuse('您已收藏过该商品')
  saved.unshift({ id: ++lastId, goods_id: id })
  visit.msg = '收藏成功'
  return null
})

answer(favouriteApi.remove, ({ id }, visit) => {
  const saved = favourites(visit.member)
  const index = saved.findIndex(favourite => favourite.id === Number(id))
  if (index < 0) refuse('收藏不存在')
  saved.splice(index, 1)
  visit.msg = '取消收藏成功'
  return null
})
