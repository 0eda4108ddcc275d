import { gridLotteryApi, type GridPrize, GridPrizeType, type GridWin } from '../../src/server/grid-lottery.ts'
import { answer, pageOf } from '../answer.ts'
import { offers } from '../coupons.ts'
import { memberById } from '../members.ts'
import { yuan } from '../money.ts'
import { coupon, goods, isOrdered, lottery, money, nothing, type Prize, RULES, skuOf, type Win } from './lottery.ts'

const prizes = [
  money('red_packet', 1.88),
  coupon(2),
  money('score', 20),
  goods(54),
  nothing,
  money('score', 100),
  coupon(4),
  money('red_packet', 8.8),
]
const game = lottery('幸运九宫格', prizes)

const types = {
  red_packet: GridPrizeType.redPacket,
  balance: GridPrizeType.redPacket,
  coupon: GridPrizeType.coupon,
  score: GridPrizeType.points,
  goods: GridPrizeType.goods,
  none: GridPrizeType.nothing,
}

const cellOf = (prize: Prize): GridPrize => ({
  id: prizes.indexOf(prize) + 1,
  type: types[prize.kind],
  name: prize.name,
  image_url: prize.picture,
})

function rowOf(win: Win): GridWin {
  const { id, member, at, prize } = win
  const { kind, name, amount, of } = prize
  const row = {
    id,
    type: types[kind],
    name,
    created_at: at,
    user: { nickname: memberById(member).nickname },
    status: 0,
  }
  if (kind === 'goods')
    return {
      ...row,
      goods: { price: yuan(amount) },
      goods_id: of,
      attr_id: skuOf(prize),
      status: Number(isOrdered(win)),
    }
  if (kind === 'score') return { ...row, num: amount }
  if (kind !== 'coupon') return { ...row, price: yuan(amount) }
  const { type, min_price: coupon_min_price, sub_price, discount } = offers.find(({ id }) => id === of)!
  return { ...row, coupon: { type, coupon_min_price, sub_price, discount: 10 * Number(discount) } }
}

answer(gridLotteryApi.list, (_, visit) => ({
  list: prizes.map(cellOf),
  oppty: game.chances(visit.guest ? undefined : visit.member),
}))

answer(gridLotteryApi.settings, () => ({
  setting: { rule: RULES.map((rule, at) => `${at + 1}. ${rule}`).join('\n'), config: { image: '', color: '' } },
}))

answer(gridLotteryApi.wins, ({ type, page }, visit) => {
  const won = type === 'my' ? game.winsOf(visit.member) : game.wins().filter(({ prize }) => prize !== nothing)
  return pageOf(won.map(rowOf), page)
})

answer(gridLotteryApi.draw, (_, { member }) => ({ ...cellOf(game.draw(member)), oppty: game.chances(member) }))

answer(gridLotteryApi.preview, (ask, { member }) => game.preview(member, ask))
answer(gridLotteryApi.submit, (ask, { member }) => game.order(member, ask))
