import { scratchCardApi, ScratchPrizeType, type ScratchWin, ScratchWinStatus } from '../../src/server/scratch-card.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { timeText } from '../clock.ts'
import { memberById } from '../members.ts'
import { yuan } from '../money.ts'
import { coupon, goods, isOrdered, lottery, money, nothing, RULES, skuOf, type Win } from './lottery.ts'

const game = lottery('刮刮卡', [
  money('red_packet', 5),
  money('balance', 2),
  coupon(5),
  money('score', 50),
  goods(23),
  nothing,
])

const types = {
  red_packet: ScratchPrizeType.redPacket,
  balance: ScratchPrizeType.balance,
  coupon: ScratchPrizeType.coupon,
  score: ScratchPrizeType.points,
  goods: ScratchPrizeType.goods,
  none: ScratchPrizeType.nothing,
}
/** Names of prizes in the list of all winners, which shows the amount beside them. */
const kinds: Partial<Record<Win['prize']['kind'], string>> = { red_packet: '红包', balance: '余额', score: '积分' }

/** Goods that their winner has claimed. */
const claimed = new WeakSet<Win>()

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
    status: isOrdered(win)
      ? ScratchWinStatus.ordered
      : claimed.has(win)
        ? ScratchWinStatus.claimed
        : ScratchWinStatus.won,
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
  claimed.add(game.winsOf(member).find(win => win.id === Number(id) && isPrize(win)) ?? refuse('没有找到这件奖品'))
  return null
})

answer(scratchCardApi.preview, (ask, { member }) => game.preview(member, ask))
answer(scratchCardApi.submit, (ask, { member }) => game.order(member, ask))
