import { viewedGoodsApi } from '../../src/server/viewed-goods.ts'
import { answer, pageOf, perMember, refuse } from '../answer.ts'
import { findGoods, goodsCard } from '../goods.ts'
import type { Member } from '../members.ts'

/** Viewed products, newest first. Only the demo member has some from the start. */
const viewed = perMember<{ id: number; goods_id: number }[]>(member =>
  (member.id === 1 ? [12, 3, 40, 21, 66, 8, 53, 30, 17, 45, 5, 61, 26] : []).map((goods_id, index, { length }) => ({
    id: length - index,
    goods_id,
  })),
)

/** Moves a product that was viewed before to the top of the list. */
export function rememberGoods(member: Member, goods_id: number) {
  const entries = viewed(member)
  const id = Math.max(0, ...entries.map(entry => entry.id)) + 1
  const former = entries.findIndex(entry => entry.goods_id === goods_id)
  if (former >= 0) entries.splice(former, 1)
  entries.unshift({ id, goods_id })
}

answer(viewedGoodsApi.list, ({ page }, { member }) => {
  const rows = viewed(member).map(({ id, goods_id }) => {
    const { name, cover_pic, price } = goodsCard(findGoods(goods_id))
    return { footmark_id: id, goods_id, goods_name: name, cover_pic, price }
  })
  return pageOf(rows, page)
})

answer(viewedGoodsApi.remove, ({ id }, { member }) => {
  const entries = viewed(member)
  const index = entries.findIndex(entry => entry.id === Number(id))
  if (index < 0) refuse('浏览记录不存在')
  entries.splice(index, 1)
  return null
})
