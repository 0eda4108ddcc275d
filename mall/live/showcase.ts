import { anchorApi } from '../../src/server/live.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { categories as departments } from '../data/catalogue.ts'
import { departmentOf, findGoods, stock } from '../goods.ts'
import { idsOf, needAnchor, runningLive } from './lives.ts'
import { goodsOf } from './records.ts'

answer(anchorApi.showcase, ({ page, limit }, { member }) => {
  const { showcase } = needAnchor(member)
  return pageOf(showcase.map(goodsOf), page, limit)
})
answer(anchorApi.marketCategories, () => departments.map(({ id, name }) => ({ id, name })))
answer(anchorApi.market, ({ page, cat_id, keyword }, { member }) => {
  needAnchor(member)
  const rows = stock.filter(
    goods =>
      !goods.isOffShelf &&
      (!Number(cat_id) || departmentOf(goods) === Number(cat_id)) &&
      goods.name.includes(keyword || ''),
  )
  return pageOf(
    rows.map(({ id }) => goodsOf(id)),
    page,
  )
})
answer(anchorApi.addGoods, ({ goods_id }, visit) => {
  const { showcase } = needAnchor(visit.member)
  const added = idsOf(goods_id).filter(id => !showcase.includes(findGoods(id).id))
  showcase.unshift(...added.toReversed())
  const running = runningLive(visit.member)
  running?.goods.push(...added.filter(id => !running.goods.includes(id)))
  visit.msg = '添加成功'
  return null
})
answer(anchorApi.removeGoods, ({ goods_id }, visit) => {
  const { showcase } = needAnchor(visit.member)
  const index = showcase.indexOf(Number(goods_id))
  if (index < 0) refuse('商品不在橱窗里')
  showcase.splice(index, 1)
  const running = runningLive(visit.member)
  if (running) {
    running.goods = running.goods.filter(id => id !== Number(goods_id))
    if (running.onScreen === Number(goods_id)) running.onScreen = undefined
  }
  visit.msg = '删除成功'
  return null
})
