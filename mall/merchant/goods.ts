import { deskApi, type DeskGoods, GoodsReview } from '../../src/server/merchant.ts'
import { ReviewStatus } from '../../src/server/review-status.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { applicationList } from '../applications.ts'
import type { StockedGoods } from '../goods.ts'
import type { Merchant } from '../merchants.ts'
import { yuan } from '../money.ts'
import { picture } from '../pictures.ts'
import { goodsOf, shelf } from './shops.ts'

const stockOf = ({ skus }: StockedGoods) => skus.reduce((sum, sku) => sum + sku.stock, 0)

/** Applications to put goods on sale. */
const applications = applicationList<null, StockedGoods>({
  fault: ({ by }) => !stockOf(by) && '商品没有库存，请先增加库存。',
  accept: ({ by }) => void (by.isOffShelf = false),
})

function reviewOf(product: StockedGoods): DeskGoods['mch_goods'] {
  const application = applications.last(product)
  if (!application || application.state === ReviewStatus.approved) return { status: GoodsReview.none, remark: '' }
  return {
    status: application.state === ReviewStatus.refused ? GoodsReview.refused : GoodsReview.pending,
    remark: application.reason,
  }
}

const findOwn = (merchant: Merchant, id: number) =>
  goodsOf(merchant).find(product => product.id === Number(id)) ?? refuse('商品不存在')

/** Shoppers use the same address, but never send a `status`. */
answer(deskApi.goods, (ask, visit) => {
  if (!('status' in ask)) return shelf(ask) as never
  const { merchant } = visit
  const { page, status, is_sold_out, keyword } = ask
  const matching = goodsOf(merchant).filter(
    product =>
      product.name.includes(String(keyword)) &&
      Boolean(Number(status)) === !product.isOffShelf &&
      (!Number(is_sold_out) || !stockOf(product)),
  )
  const rows = matching.map(product => ({
    id: product.id,
    cover_pic: picture(product.pictures[0]!),
    name: product.name,
    price: yuan(product.price),
    goods_num: stockOf(product),
    mch_goods: reviewOf(product),
  }))
  return pageOf(rows, page)
})

answer(deskApi.toggleSale, ({ id }, visit) => {
  const product = findOwn(visit.merchant, id)
  if (product.isOffShelf) refuse('商品上架需要审核')
  product.isOffShelf = true
  visit.msg = '下架成功'
  return null
})

answer(deskApi.applyForSale, ({ id }, visit) => {
  const product = findOwn(visit.merchant, id)
  if (!product.isOffShelf) refuse('商品已在销售中')
  applications.send(product, null)
  visit.msg = '已提交审核'
  return null
})

answer(deskApi.saveVariants, ({ goods_id, attr_data }, { merchant }) => {
  const product = findOwn(merchant, goods_id)
  const changes = (JSON.parse(attr_data) as { id: number; price: string; stock: string }[]).map(change => ({
    sku: product.skus.find(({ id }) => id === Number(change.id)) ?? refuse('商品规格不存在'),
    price: Number(change.price),
    stock: Number(change.stock),
  }))
  for (const { price, stock } of changes) {
    if (!(price > 0)) refuse('请输入正确的价格')
    if (!Number.isInteger(stock) || stock < 0) refuse('请输入正确的库存')
  }
  for (const { sku, price, stock } of changes) Object.assign(sku, { price: yuan(price), stock })
  product.price = Math.min(...product.skus.map(({ price }) => Number(price)))
  return null
})
