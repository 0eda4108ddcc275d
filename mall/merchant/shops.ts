import {
  merchantApi,
  type NewGoods,
  type ShopGoods,
  type ShopGoodsAsk,
  ShopGoodsSort,
} from '../../src/server/merchant.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { DAY, dayText, now } from '../clock.ts'
import { catalogue, categories } from '../data/catalogue.ts'
import { departmentOf, type StockedGoods, stock, addUnlistedGoods } from '../goods.ts'
import { type Merchant, merchantOf, merchants } from '../merchants.ts'
import { yuan } from '../money.ts'
import { picture } from '../pictures.ts'
import { papers, visitors } from './business.ts'

const findMerchant = (id: unknown) => merchants.find(merchant => merchant.id === Number(id)) ?? refuse('商户不存在')

/** Unlisted goods of the first merchant: one isn't on sale yet, the other is sold out. */
const unlisted = addUnlistedGoods(
  [
    { id: 9401, copiedFrom: 50, name: '316不锈钢保温杯礼盒', stock: 60 },
    { id: 9402, copiedFrom: 51, name: '釉下彩早餐碗两只装', stock: 0 },
  ].map(({ copiedFrom, ...own }) => ({ ...catalogue.find(({ id }) => id === copiedFrom)!, ...own, sales: 0 })),
)
unlisted[0]!.isOffShelf = true
for (const sku of unlisted[1]!.skus) sku.stock = 0

export const goodsOf = (merchant: Merchant) => [
  ...stock.filter(product => merchantOf(product) === merchant),
  ...(merchant === merchants[0] ? unlisted : []),
]

const onShelf = (merchant: Merchant) => goodsOf(merchant).filter(({ isOffShelf }) => !isOffShelf)

const describe = ({ brands }: Merchant) =>
  brands.length ? `主营${brands.join('、')}，品牌授权，48 小时内发货，七天无理由退货。` : '新店开张，欢迎光临。'

/** The number of goods shown with each shop in the list. */
const SHOWN_GOODS = 4

answer(merchantApi.list, ({ sort_type, page, keyword, common_cat_id, status }) => {
  const matching = merchants.filter(merchant => {
    // The category of its application, and those of its goods.
    const kinds = [Number(papers(merchant).mch_common_cat_id), ...onShelf(merchant).map(departmentOf)]
    return (
      merchant.name.includes(String(keyword)) &&
      [0, ...kinds].includes(Number(common_cat_id)) &&
      (Number(status) === -1 || Boolean(Number(status)) === merchant.isOpen)
    )
  })
  // Smart sorting: merchants with the most goods first.
  if (Number(sort_type)) matching.sort((a, b) => onShelf(b).length - onShelf(a).length)
  const rows = matching.map(merchant => ({
    id: merchant.id,
    status: merchant.isOpen ? 1 : 0,
    store: { name: merchant.name, cover_url: merchant.logo, description: describe(merchant) },
    goodsList: onShelf(merchant)
      .slice(0, SHOWN_GOODS)
      .map(({ id, pictures }) => ({ id, goodsWarehouse: { cover_pic: picture(pictures[0]!) } })),
  }))
  return { ...pageOf(rows, page), count: rows.length }
})

answer(merchantApi.detail, ({ id }) => {
  const merchant = findMerchant(id)
  const goods = onShelf(merchant)
  const { background, service_mobile } = papers(merchant)
  return {
    detail: {
      goods_count: goods.length,
      order_goods_count: goods.reduce((sum, { sales }) => sum + sales, 0),
      store: {
        name: merchant.name,
        cover_url: merchant.logo,
        pic_url: background ? [{ pic_url: background }] : [],
        // Each shop has another place in the demo mall's town.
        latitude: 30.2741 + merchant.id / 500,
        longitude: 120.1271 - merchant.id / 400,
        mobile: service_mobile,
        description: describe(merchant),
      },
    },
  }
})

answer(merchantApi.addVisit, ({ mch_id }) => {
  visitors(findMerchant(mch_id)).today++
  return null
})

const shopCard = ({ id, name, pictures, price, sales }: StockedGoods): ShopGoods => ({
  id,
  name,
  cover_pic: picture(pictures[0]!),
  price: yuan(price),
  sales: `已售${sales}`,
})

/** How many goods arrive in a day, and how many days stand on a page of new goods. */
const GOODS_A_DAY = 4
const DAYS_A_PAGE = 2

/** A shop's goods, filtered and sorted, or grouped by the day of their arrival. */
export function shelf({ mch_id, page, sort, price_sort_type, cat_id, keyword = '' }: ShopGoodsAsk) {
  const goods = onShelf(findMerchant(mch_id)).filter(
    ({ name, category }) => name.includes(String(keyword)) && (!Number(cat_id) || category === Number(cat_id)),
  )
  const order = Number(sort)
  if (order === ShopGoodsSort.newest) {
    const days: NewGoods[] = []
    goods.reverse().forEach((product, index) => {
      if (index % GOODS_A_DAY === 0) days.push({ value: dayText(now() - (index + 1) * DAY), goods_list: [] })
      days.at(-1)!.goods_list.push(shopCard(product))
    })
    return pageOf(days, page, DAYS_A_PAGE)
  }
  if (order === ShopGoodsSort.price) goods.sort((a, b) => (a.price - b.price) * (Number(price_sort_type) ? 1 : -1))
  if (order === ShopGoodsSort.sales) goods.sort((a, b) => b.sales - a.sales)
  return pageOf(goods.map(shopCard), page)
}

answer(merchantApi.goodsCategories, ({ mch_id }) => {
  const usedCategories = new Set(onShelf(findMerchant(mch_id)).map(({ category }) => category))
  const list = categories.map(({ id, name, children }) => ({
    label: name,
    value: id,
    children: children
      .filter(child => usedCategories.has(child.id))
      .map(child => ({ label: child.name, value: child.id, pic_url: picture(child.picture) })),
  }))
  return { list: list.filter(({ children }) => children.length) }
})
