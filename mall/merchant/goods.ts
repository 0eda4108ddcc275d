import { deskApi, type DeskGoods, GoodsReview } from '../../src/server/merchant.ts'
import { ReviewStatus } from '../../src/server/review-status.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { applicationList } from '../applications.ts'
import type { StockedGoods } from '../goods.ts'
import type { Merchant } from '../merchants.ts'
import { yuan } from '../money.ts'
import { picture } from '../pictures.ts'
import { goodsOf, shelf } from './shops.ts'

const left = ({ skus }: StockedGoods) => skus.reduce((sum, sku) => sum + sku.stock, 0)

/** Applications to put goods on sale. */
const applications = applicationList<null, StockedGoods>({
  fault: ({ by }) => !left(by) && '商品没有库存，请先增加库存。',
  accept: ({ by }) => void (by.isOffShelf = false),
})

function reviewOf(one: StockedGoods): DeskGoods['mch_goods'] {
  const last = applications.last(one)
  if (!last || last.state === ReviewStatus.approved) return { status: GoodsReview.none, remark: '' }
  return {
    status: last.state === ReviewStatus.refused ? GoodsReview.refused : GoodsReview.pending,
    remark: last.reason,
  }
}

const own = (merchant: Merchant, id: number) =>
  goodsOf(merchant).find(one => one.id === Number(id)) ?? refuse('商品不存在')

/** Shoppers use the same address, but never send a `status`. */
answer(deskApi.goods, (ask, visit) => {
  if (!('status' in ask)) return shelf(ask) as never
  const { merchant } = visit
  const { page, status, is_sold_out, keyword } = ask
  const mine = goodsOf(merchant).map(one => ({ one, mch_goods: reviewOf(one) }))
  const wanted = mine.filter(
    ({ one }) =>
      one.name.includes(String(keyword)) &&
      Boolean(Number(status)) === !one.isOffShelf &&
      (!Number(is_sold_out) || !left(one)),
  )
  const rows = wanted.map(({ one, mch_goods }) => ({
    id: one.id,
    cover_pic: picture(one.pictures[0]!),
    name: one.name,
    price: yuan(one.price),
    goods_num: left(one),
    mch_goods,
  }))
  return pageOf(rows, page)
})

answer(deskApi.setOnSale, ({ id }, visit) => {
  const one = own(visit.merchant, id)
  if (one.isOffShelf) refuse('商品上架需要审核')
  one.isOffShelf = true
  visit.msg = '下架成功'
  return null
})

answer(deskApi.applyForSale, ({ id }, visit) => {
  const one = own(visit.merchant, id)
  if (!one.isOffShelf) refuse('商品已在销售中')
  applications.send(one, null)
  visit.msg = '已提交审核'
  return null
})

answer(deskApi.saveVariants, ({ goods_id, attr_data }, { merchant }) => {
  const one = own(merchant, goods_id)
  const changes = (JSON.parse(attr_data) as { id: number; price: string; stock: string }[]).map(change => ({
    sku: one.skus.find(({ id }) => id === Number(change.id)) ?? refuse('商品规格不存在'),
    price: Number(change.price),
    stock: Number(change.stock),
  }))
  for (const { price, stock: num } of changes) {
    if (!(price > 0)) refuse('请输入正确的价格')
    if (!Number.isInteger(num) || num < 0) refuse('请输入正确的库存')
  }
  for (const { sku, price, stock: num } of changes) Object.assign(sku, { price: yuan(price), stock: num })
  one.price = Math.min(...one.skus.map(({ price }) => Number(price)))
  return null
})
