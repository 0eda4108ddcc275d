import { OrderStatus, type OrderSubmitResult } from '../../src/server/order.ts'
import type { PrizeOrderAsk, PrizeOrderPreview } from '../../src/server/prize-order.ts'
import { refuse, sharedList } from '../answer.ts'
import { DAY, dayText, HOUR, now, openedAt } from '../clock.ts'
import { giveCoupon, offers } from '../coupons.ts'
import { pictures } from '../data/catalogue.ts'
import { findGoods } from '../goods.ts'
import { addPastMovements, move, nameOf } from '../ledger.ts'
import { type Member, initialMembers } from '../members.ts'
import { merchantOf } from '../merchants.ts'
import { paidForGoods } from '../order-book.ts'
import { shopOrders, type KeptOrder, placeOrder } from '../orders.ts'
import { picture } from '../pictures.ts'
import { type OrderTerms, preview } from '../pricing.ts'

type Money = 'red_packet' | 'balance' | 'score'

export interface Prize {
  kind: Money | 'coupon' | 'goods' | 'none'
  name: string
  picture: string
  /** The money, the points, or the value. */
  amount: number
  /** The id of the coupon or the goods. */
  of?: number
}

const MONEY = {
  red_packet: ['元红包', pictures.nav.红包],
  balance: ['元余额', pictures.nav.充值],
  score: ['积分', pictures.nav.积分],
} as const

export const money = (kind: Money, amount: number): Prize => {
  const [unit, logo] = MONEY[kind]
  return { kind, name: `${amount}${unit}`, picture: picture(logo), amount }
}

export function coupon(id: number): Prize {
  const { name, sub_price } = offers.find(offer => offer.id === id)!
  return { kind: 'coupon', name, picture: picture(pictures.nav.优惠券), amount: Number(sub_price), of: id }
}

export function goods(id: number): Prize {
  const { name, price, pictures: own } = findGoods(id)
  // The first word is short enough for the board.
  return { kind: 'goods', name: name.split(' ')[0]!, picture: picture(own[0]!), amount: price, of: id }
}

export const nothing: Prize = { kind: 'none', name: '谢谢参与', picture: picture('prize-none.webp'), amount: 0 }

export interface Win {
  id: number
  member: number
  prize: Prize
  at: number
  /** The order for goods that were won. */
  order?: KeptOrder
}

/** A prize can be ordered again after its order was cancelled. */
export const isOrdered = ({ order }: Win) => Boolean(order && order.status !== OrderStatus.cancelled)

const DAILY_CHANCES = 3
export const RULES = [
  `每天有 ${DAILY_CHANCES} 次机会，当天每付款一笔订单再得 1 次，当天有效。`,
  '红包、余额、积分和优惠券即时到账。',
  '实物奖品请在中奖记录中填写收货地址，免费寄送。',
]

/** Prizes and their postage are free. */
const FREE: OrderTerms = { price: '0.00', sending: () => 0, relief: false }

/** A lottery whose prizes are equally likely. */
export function lottery(title: string, prizes: readonly Prize[]) {
  let count = 0
  const win = (member: number, prize: Prize, at: number): Win => ({ id: ++count, member, prize, at })
  const wins = sharedList(() => {
    // The first member has goods to claim. The others have won money, points and coupons.
    const unclaimed = win(
      1,
      prizes.find(({ kind }) => kind === 'goods')!,
      now() - 26 * HOUR,
    )
    const paid = prizes.filter(({ kind }) => ['balance', 'score', 'coupon'].includes(kind))
    const others = Array.from({ length: 23 }, (_, at) =>
      win(initialMembers[1 + (at % 6)]!.id, paid[at % paid.length]!, now() - (27 + at * 5) * HOUR),
    )
    return [unclaimed, ...others]
  })
  const winsOf = ({ id }: Member) => wins().filter(({ member }) => member === id)
  addPastMovements(member =>
    winsOf(member).flatMap(({ prize: { kind, amount }, at }) =>
      kind in MONEY ? [[(openedAt - at) / DAY, kind, amount, title, 'reward']] : [],
    ),
  )

  /** Visitors see a member's daily chances. */
  function chances(member?: Member) {
    if (!member) return DAILY_CHANCES
    const today = dayText()
    const bought = shopOrders().filter(
      order => order.buyer === member.id && order.pay_at.startsWith(today) && paidForGoods(order) > 0,
    )
    return Math.max(0, DAILY_CHANCES + bought.length - winsOf(member).filter(({ at }) => dayText(at) === today).length)
  }

  /** Builds the order line from the prize; the client's goods are ignored. */
  function lineOf(member: Member, { list, user_address_id }: PrizeOrderAsk) {
    const { pond_id, scratch_id = pond_id, remark } = list[0]!
    const won = winsOf(member).find(({ id }) => id === Number(scratch_id))
    if (won?.prize.kind !== 'goods') return refuse('没有找到这件奖品')
    if (isOrdered(won)) refuse('奖品已兑换，请在订单中查看')
    const line = { id: won.prize.of!, goods_attr_id: skuOf(won.prize), num: 1, cart_id: 0 }
    const part = { mch_id: 0, goods_list: [line], use_coupon_list: [], remark }
    return { won, ask: { list: [part], user_address_id, use_score: 0, deduct_currencies: [] } }
  }

  return {
    wins,
    winsOf,
    chances,

    draw(member: Member): Prize {
      if (!chances(member)) refuse('抽奖次数不足')
      const prize = prizes[Math.floor(Math.random() * prizes.length)]!
      if (prize.kind === 'coupon') giveCoupon(member, prize.of!)
      else if (prize.kind in MONEY) move(member, prize.kind, prize.amount, title, 'reward')
      wins().unshift(win(member.id, prize, now()))
      return prize
    },

    preview(member: Member, asked: PrizeOrderAsk): PrizeOrderPreview {
      const { won, ask } = lineOf(member, asked)
      const { list, user_address, total_price } = preview(member, ask, FREE)
      return {
        list: list.map(({ express_price, same_goods_list }) => ({
          mch: { name: nameOf(merchantOf(findGoods(won.prize.of!))) },
          express_price,
          goods_list: same_goods_list.flatMap(({ goods_list }) =>
            goods_list.map(({ name, num, attr_list, unit_price, goods_attr: { cover_pic } }) => ({
              cover_pic,
              name,
              attr_list,
              total_price: unit_price,
              num,
            })),
          ),
        })),
        user_address,
        total_price,
      }
    },

    order(member: Member, asked: PrizeOrderAsk): OrderSubmitResult {
      const { won, ask } = lineOf(member, asked)
      const [order] = placeOrder(member, ask, FREE)
      won.order = order!
      return { token: order!.token, queue_id: order!.id, order_id: order!.id }
    },
  }
}

/** The id of the sku that is sent. */
export function skuOf({ of }: Prize) {
  const { skus } = findGoods(of!)
  return (skus.find(({ stock }) => stock) ?? skus[0]!).id
}
