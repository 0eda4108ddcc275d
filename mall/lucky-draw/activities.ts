import type { DrawPrize } from '../../src/server/group-draw.ts'
import { refuse } from '../answer.ts'
import { stock, addUnlistedGoods, type StockedGoods } from '../goods.ts'
import { yuan } from '../money.ts'

/** A draw for a product of the shop at a lower price. */
export interface DrawActivity extends DrawPrize {
  id: number
  goods: StockedGoods
  warehouse: StockedGoods
  /** Members who pay, and winners among them. */
  group_num: number
  random_win_num: number
  fail_attend_prize: string
}

/** Goods that are sold in draws have ids of their own: this, and the id of the shop's. */
const FIRST_ID = 14_000
const drawn = stock.filter(({ id }) => id % 5 === 4)
const stocked = addUnlistedGoods(
  drawn.map(goods => ({
    ...goods,
    id: FIRST_ID + goods.id,
    price: Math.max(1, Math.round(goods.price * 0.6)),
    // Sold by the mall itself, which draws and ships automatically.
    brand: '',
    tags: [],
  })),
)

for (const goods of stocked) goods.soldOnly = '该商品只能拼团购买'

export const activities: DrawActivity[] = stocked.map((goods, at) => ({
  id: at + 1,
  goods,
  warehouse: drawn[at]!,
  group_num: 3 + (at % 3),
  random_win_num: 1 + (at % 2),
  fail_attend_prize: at % 3 ? yuan(goods.price * 0.02) : String(10 + at),
  fail_attend_prize_type: at % 3 ? 'balance' : 'score',
}))

/** Names of the accounts that a compensation can go to. */
export const accountNames = { balance: '余额', score: '积分' }

export const activityOf = (activityId: number | string, goodsId?: number | string) =>
  activities.find(({ id, goods }) => id === Number(activityId) && (!goodsId || goods.id === Number(goodsId))) ??
  refuse('活动不存在')
