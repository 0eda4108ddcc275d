import { group, type GroupBuyOffer } from '../../src/server/group.ts'
import { answer, pageOf } from '../answer.ts'
import { stock } from '../goods.ts'
import { now } from '../orders.ts'
import { picture } from '../pictures.ts'

const DAY = 24 * 60

/** Goods that groups buy for less; every fourth offer starts tomorrow. */
export const groupOffers: GroupBuyOffer[] = stock
  .filter(({ id }) => id % 5 === 2)
  .map((goods, at) => ({
    group_buy_goods: {
      id: at + 1,
      goods_id: goods.id,
      people: 2 + (at % 3),
      price: (goods.price * 0.8).toFixed(2),
      sales: Math.floor(goods.sales / 4),
      start_at: now(at % 4 === 3 ? DAY : -DAY),
      end_at: now(7 * DAY),
      start_at_format: at % 4 === 3 ? '24小时0分' : '',
    },
    goods_warehouse: { name: goods.name, cover_pic: picture(goods.pictures[0]!) },
  }))

answer(group.getList, ({ status, page }) =>
  pageOf(
    groupOffers.filter(({ group_buy_goods }) => (group_buy_goods.start_at_format ? 0 : 1) === Number(status)),
    page,
  ),
)
