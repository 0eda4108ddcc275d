import type { Sku } from '../../src/server/goods.ts'
import { groupBuyApi, type GroupBuyOffer, GroupOfferStatus } from '../../src/server/group-buy.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { DAY, HOUR, MINUTE, now, timeOf, timeText } from '../clock.ts'
import { findGoods, recordOf, stock } from '../goods.ts'
import { yuan } from '../money.ts'
import { picture } from '../pictures.ts'
import { couponsFor } from '../shopping/goods-pages.ts'

/** Groups pay 80% of the usual price. */
const reduced = (price: number | string) => yuan(Number(price) * 0.8)

/** Group offers for every fifth product. Every fourth offer starts tomorrow. */
const offers: GroupBuyOffer[] = stock
  .filter(({ id }) => id % 5 === 2)
  .map((goods, index) => ({
    group_buy_goods: {
      id: index + 1,
      goods_id: goods.id,
      people: 2 + (index % 3),
      price: reduced(goods.price),
      sales: Math.floor(goods.sales / 4),
      start_at: timeText(now() + (index % 4 === 3 ? DAY : -DAY)),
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
      const secondsLeft = timeOf(offer.group_buy_goods.start_at) - now()
      const start_at_format =
        secondsLeft > 0 ? `${Math.floor(secondsLeft / HOUR)}小时${Math.floor((secondsLeft % HOUR) / MINUTE)}分` : ''
      return { ...offer, group_buy_goods: { ...offer.group_buy_goods, start_at_format } }
    })

answer(groupBuyApi.list, ({ status, page }) =>
  pageOf(
    groupOffers().filter(
      ({ group_buy_goods: { start_at_format } }) =>
        Number(status) === (start_at_format ? GroupOfferStatus.upcoming : GroupOfferStatus.running),
    ),
    page,
  ),
)

/** The running offer for a product. */
export const offerOf = (goodsId: number | string) => {
  const { group_buy_goods: offer } =
    groupOffers().find(({ group_buy_goods }) => group_buy_goods.goods_id === Number(goodsId)) ??
    refuse('该商品没有拼团活动')
  return offer.start_at_format ? refuse(`${offer.start_at_format}钟后开抢`) : offer
}

/** The group price of a variant. */
export const groupPrice = ({ price }: Sku) => reduced(price)

answer(groupBuyApi.detail, ({ id }, visit) => {
  const { id: now_active_id, people, price, sales, end_at } = offerOf(id)
  const goods = findGoods(id)
  const record = recordOf(goods)
  const attr_list = record.attr_list.map(sku => ({
    ...sku,
    group_buy_price: groupPrice(sku),
    original_stock: sku.stock,
  }))
  return {
    goods: {
      ...record,
      coupon_list: couponsFor(goods, visit),
      attr_list,
      goods_stock: attr_list.reduce((sum, sku) => sum + sku.stock, 0),
      group_buy: { group_buy_price: price, people, cumulative_sales: sales, end_at, now_active_id },
    },
  }
})
