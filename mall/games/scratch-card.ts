import { scratchCardApi, type ScratchWin } from '../../src/server/scratch-card.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { timeText } from '../clock.ts'
import { memberById } from '../members.ts'
import { coupon, goods, isOrdered, lottery, money, nothing, RULES, skuOf, type Win } from './lottery.ts'
import { yuan } from '../money.ts'

const game = lottery('刮刮卡', [
  money('red_packet', 5),
  money('balance', 2),
  coupon(5),
  money('score', 50),
  goods(23),
  nothing,
])

const types = { red_packet: 1, balance: 2, coupon: 3, score: 4, goods: 5, none: 6 } as const
/** Lists of everybody's wins name the kind, and the amount beside it. */
const kinds: Partial<Record<Win['prize']['kind'], string>> = { red_packet: '红包', balance: '余额', score: '积分' }

/** Prizes that their winner has said to want. */
const received = new WeakSet<Win>()

function rowOf(win: Win): ScratchWin {
  const { id, member, at, prize } = win
  const { kind, name, amount } = prize
  const row = {
    id,
    type: types[kind],
    title: `您已刮中${name}奖励`,
    name,
    price: yuan(amount),
    num: kind === 'score' ? amount : 1,
    raffled_at: timeText(at),
    nickname: memberById(member).nickname,
    status: isOrdered(win) ? 2 : Number(received.has(win)),
  }
  return kind === 'goods' ? { ...row, goods_id: prize.of, goods: { attr_id: skuOf(prize) } } : row
}

const isPrize = ({ prize }: Win) => prize !== nothing

answer(scratchCardApi.home, ({ page }, visit) => ({
  ...pageOf(
    game
      .wins()
      .filter(isPrize)
      .map(win => ({ ...rowOf(win), name: kinds[win.prize.kind] ?? win.prize.name })),
    page,
  ),
  background_imgs: { image: '', color: '' },
  oppty: game.chances(visit.guest ? undefined : visit.member),
}))

answer(scratchCardApi.settings, () => ({
  setting: { rule: `<ol>${RULES.map(rule => `<li>${rule}</li>`).join('')}</ol>` },
}))

answer(scratchCardApi.draw, (_, { member }) => {
  const { kind, name, picture } = game.draw(member)
  return { list: { type: types[kind], name, pic: picture } }
})

answer(scratchCardApi.wins, ({ page }, { member }) => pageOf(game.winsOf(member).filter(isPrize).map(rowOf), page))

answer(scratchCardApi.receive, ({ id }, { member }) => {
  received.add(game.winsOf(member).find(one => one.id === Number(id) && isPrize(one)) ?? refuse('没有找到这件奖品'))
  return null
})

answer(scratchCardApi.preview, (ask, { member }) => game.preview(member, ask))
answer(scratchCardApi.submit, (ask, { member }) => game.order(member, ask))
