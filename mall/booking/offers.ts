import { groupBuyApi, type GroupBuyOffer } from '../../src/server/group-buy.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import type { Sku } from '../../src/server/goods.ts'
import { DAY, HOUR, MINUTE, now, timeOf, timeText } from '../clock.ts'
import { findGoods, recordOf, stock } from '../goods.ts'
import { yuan } from '../money.ts'
import { picture } from '../pictures.ts'
import { couponsFor } from '../shopping/goods-pages.ts'

const cheaper = (price: number | string) => yuan(Number(price) * 0.8)

/** Group offers. Every fourth one starts tomorrow. */
const offers: GroupBuyOffer[] = stock
  .filter(({ id }) => id % 5 === 2)
  .map((goods, at) => ({
    group_buy_goods: {
      id: at + 1,
      goods_id: goods.id,
      people: 2 + (at % 3),
      price: cheaper(goods.price),
      sales: Math.floor(goods.sales / 4),
      start_at: timeText(now() + (at % 4 === 3 ? DAY : -DAY)),
      end_at: timeText(now() + 30 * DAY),
      start_at_format: '',
    },
    goods_warehouse: { name: goods.name, cover_pic: picture(goods.pictures[0]!) },
  }))

/** Offers that were running when the demo mall started. */
export const openingOffers = offers.filter(({ group_buy_goods: { start_at } }) => timeOf(start_at) < now())

/** Running and upcoming offers, with the time until they start. */
export const groupOffers = () =>
  offers
    .filter(({ group_buy_goods: { end_at } }) => timeOf(end_at) > now())
    .map((offer): GroupBuyOffer => {
      const left = timeOf(offer.group_buy_goods.start_at) - now()
      const start_at_format = left > 0 ? `${Math.floor(left / HOUR)}小时${Math.floor((left % HOUR) / MINUTE)}分` : ''
      return { ...offer, group_buy_goods: { ...offer.group_buy_goods, start_at_format } }
    })

answer(groupBuyApi.list, ({ status, page }) =>
  pageOf(
    groupOffers().filter(({ group_buy_goods }) => (group_buy_goods.start_at_format ? 0 : 1) === Number(status)),
    page,
  ),
)

export const offerOf = (goodsId: number | string) => {
  const { group_buy_goods: found } =
    groupOffers().find(({ group_buy_goods }) => group_buy_goods.goods_id === Number(goodsId)) ??
    refuse('该商品没有拼团活动')
  return found.start_at_format ? refuse(`${found.start_at_format}钟后开抢`) : found
}

/** The group price of a variant. */
export const groupPrice = ({ price }: Sku) => cheaper(price)

answer(groupBuyApi.detail, ({ id }, visit) => {
  const { id: now_active_id, people, price, sales, end_at } = offerOf(id)
  const found = findGoods(id)
  const record = recordOf(found)
  const attr_list = record.attr_list.map(sku => ({
    ...sku,
    group_buy_price: groupPrice(sku),
    original_stock: sku.stock,
  }))
  return {
    goods: {
      ...record,
      coupon_list: couponsFor(found, visit),
      attr_list,
      goods_stock: attr_list.reduce((sum, sku) => sum + sku.stock, 0),
      group_buy: { group_buy_price: price, people, cumulative_sales: sales, end_at, now_active_id },
    },
  }
})
