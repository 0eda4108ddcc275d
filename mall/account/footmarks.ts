import { viewedGoodsApi } from '../../src/server/viewed-goods.ts'
import { answer, pageOf, perMember, refuse } from '../answer.ts'
import { findGoods, goodsCard } from '../goods.ts'
import type { Member } from '../members.ts'

/** Viewed products, newest first. Only the demo member has some from the start. */
const viewed = perMember<{ id: number; goods_id: number }[]>(member =>
  (member.id === 1 ? [12, 3, 40, 21, 66, 8, 53, 30, 17, 45, 5, 61, 26] : []).map((goods_id, at, { length }) => ({
    id: length - at,
    goods_id,
  })),
)

/** Moves a product that was viewed before to the top of the list. */
export function rememberGoods(member: Member, goods_id: number) {
  const all = viewed(member)
  const id = Math.max(0, ...all.map(one => one.id)) + 1
  const before = all.findIndex(one => one.goods_id === goods_id)
  if (before >= 0) all.splice(before, 1)
  all.unshift({ id, goods_id })
}

answer(viewedGoodsApi.list, ({ page }, { member }) => {
  const rows = viewed(member).map(({ id, goods_id }) => {
    const { name, cover_pic, price } = goodsCard(findGoods(goods_id))
    return { footmark_id: id, goods_id, goods_name: name, cover_pic, price }
  })
  return pageOf(rows, page)
})

answer(viewedGoodsApi.remove, ({ id }, { member }) => {
  const all = viewed(member)
  const at = all.findIndex(one => one.id === Number(id))
  if (at < 0) refuse('浏览记录不存在')
  all.splice(at, 1)
  return null
})
