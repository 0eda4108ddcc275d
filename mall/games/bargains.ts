import { bargainApi, type BargainConfig, BargainStatus, type BargainSummary } from '../../src/server/bargain.ts'
import { type OrderAsk, OrderStatus } from '../../src/server/order.ts'
import { answer, onEveryRequest, pageOf, refuse, sharedList } from '../answer.ts'
import { DAY, HOUR, MINUTE, now, timeText } from '../clock.ts'
import { findGoods, recordOf, stock, type StockedGoods } from '../goods.ts'
import { type Member, memberById, idleMembers, initialMembers } from '../members.ts'
import { cents, yuan } from '../money.ts'
import { cancelOrder, type KeptOrder, placeOrder } from '../orders.ts'
import { picture } from '../pictures.ts'
import { type OrderTerms, preview } from '../pricing.ts'

/** One member's bargain on some goods. Amounts are in cents. */
interface KeptBargain {
  id: number
  goodsId: number
  /** The kind of goods that is bought. */
  sku: number
  /** Its price when the bargain began. */
  fullPrice: number
  /** The lowest price that friends can reach. */
  lowestPrice: number
  initiator: number
  endsAt: number
  /** The initiator's cut comes first. */
  cuts: { member: number; amount: number; at: number }[]
  /** The initiator's order. */
  order?: KeptOrder
}

/** How long a bargain runs. */
const DURATION = DAY
/** After so many cuts the next one reaches the lowest price. */
const HELPERS = 6
/** The end of all offers. */
const OFFERS_END = now() + 7 * DAY

const offers = stock.filter(({ id }) => id % 9 === 3)

const offerOf = (goodsId: number | string) =>
  offers.find(({ id }) => id === Number(goodsId)) ?? refuse('该商品没有砍价活动')

/** Sku and prices for a new bargain. The lowest price is 60 %, in whole yuan. */
function termsOf({ skus }: StockedGoods) {
  const sku = skus.find(({ stock: left }) => left) ?? skus[0]!
  const fullPrice = cents(sku.price)
  return { sku: sku.id, stock: sku.stock, fullPrice, lowestPrice: Math.max(100, Math.floor(fullPrice * 0.006) * 100) }
}

function begin(goods: StockedGoods, { id: initiator }: Member, ago = 0): KeptBargain {
  const { sku, fullPrice, lowestPrice } = termsOf(goods)
  return {
    id: ++count,
    goodsId: goods.id,
    sku,
    fullPrice,
    lowestPrice,
    initiator,
    endsAt: now() - ago + DURATION,
    cuts: [],
  }
}

/** Some goods can be bought before the lowest price is reached. */
const canBuyEarly = (goodsId: number) => goodsId % 2 === 0

/** An amount in cents as a price. */
const priceText = (amount: number) => yuan(amount / 100)

let count = 0
const bargains = sharedList(firstBargains)

const cutOf = ({ cuts }: KeptBargain) => cuts.reduce((all, { amount }) => all + amount, 0)
const priceOf = (bargain: KeptBargain) => bargain.fullPrice - cutOf(bargain)
const leftOf = (bargain: KeptBargain) => priceOf(bargain) - bargain.lowestPrice

const isBought = ({ order }: KeptBargain) => Boolean(order?.pay_at)
/** Any status that the client doesn't know means a bargain without a purchase. */
const EXPIRED = 2
const statusOf = (bargain: KeptBargain) =>
  isBought(bargain) ? BargainStatus.bought : bargain.endsAt <= now() ? EXPIRED : BargainStatus.running

const findBargain = (id: number | string) =>
  bargains().find(bargain => bargain.id === Number(id)) ?? refuse('砍价活动不存在')

const isRunning = (bargain: KeptBargain) => statusOf(bargain) === BargainStatus.running

const runningOf = (member: Member, goodsId: number) =>
  bargains().find(bargain => bargain.initiator === member.id && bargain.goodsId === goodsId && isRunning(bargain))

/** Takes a share of what is left, the last cut all of it. */
function cut(bargain: KeptBargain, member: Member) {
  const left = leftOf(bargain)
  // The shares differ a little, as if friends had luck: 30 to 48 percent.
  const share = bargain.cuts.length ? 0.3 + ((bargain.id * 7 + bargain.cuts.length * 3) % 10) / 50 : 0.35
  const isLast = bargain.cuts.length >= HELPERS || left < 100
  const amount = isLast ? left : Math.max(1, Math.round(left * share))
  bargain.cuts.push({ member: member.id, amount, at: now() })
  return amount
}

// Each minute another sample member cuts the price. Those that testers log in as come last.
onEveryRequest(bargains, bargain => {
  const last = bargain.cuts.at(-1)
  if (!last || !isRunning(bargain) || !leftOf(bargain) || now() - last.at < MINUTE) return
  const friend = idleMembers().findLast(({ id }) => !bargain.cuts.some(({ member }) => member === id))
  if (friend) cut(bargain, friend)
})

answer(bargainApi.settings, (): BargainConfig => ({
  title: '砍价活动',
  color: '',
  rule: [
    '1. 选择喜欢的商品，点击“立即砍价”，即可发起砍价并为自己砍下第一刀。',
    '2. 把砍价分享给好友，每位好友对同一个砍价只能帮砍一次。',
    '3. 砍价发起后 24 小时内有效，砍到最低价后请在有效期内付款，逾期未付款视为砍价失败。',
    '4. 部分商品支持未到最低价时按当前价购买。',
  ].join('\n'),
}))

answer(bargainApi.banners, () => [
  { pic_url: picture('banner-bargain.webp'), banner: { page_url: '/plugins2/bargain/joinBargain?id=4&pid=4' } },
])

answer(bargainApi.goods, ({ page }) =>
  pageOf(
    offers
      .filter(({ isOffShelf }) => !isOffShelf)
      .map(goods => ({
        goods_id: goods.id,
        cover_pic: picture(goods.pictures[0]!),
        name: goods.name,
        price: priceText(termsOf(goods).fullPrice),
        min_price: priceText(termsOf(goods).lowestPrice),
      })),
    page,
  ),
)

answer(bargainApi.detail, ({ goods_id }, visit) => {
  const goods = offerOf(goods_id)
  if (goods.isOffShelf) refuse('商品已下架')
  const { name, pic_list, detail, video_url = '' } = recordOf(goods)
  const { lowestPrice, stock: left } = termsOf(goods)
  return {
    goods_id: goods.id,
    name,
    min_price: priceText(lowestPrice),
    stock: left,
    // Most joined before the mall started.
    join_num: 12 + ((goods.id * 37) % 369) + bargains().filter(({ goodsId }) => goodsId === goods.id).length,
    pic_url: pic_list,
    video_url,
    detail,
    end_time: OFFERS_END,
    bargain_order_id: visit.guest ? 0 : (runningOf(visit.member, goods.id)?.id ?? 0),
    app_share_title: `${name}，最低¥${priceText(lowestPrice)}`,
    app_share_pic: '',
  }
})

/** A member has only one running bargain on the same goods. */
answer(bargainApi.start, ({ goods_id }, { member }) => {
  const goods = offerOf(goods_id)
  const running = runningOf(member, goods.id)
  if (running) return { bargain_order_id: running.id }
  if (goods.isOffShelf || !termsOf(goods).stock) refuse('商品已售罄，请看看其他商品')
  const bargain = begin(goods, member)
  bargains().unshift(bargain)
  return { bargain_order_id: bargain.id }
})

answer(bargainApi.cut, ({ bargain_order_id }, { member }) => {
  const bargain = findBargain(bargain_order_id)
  if (bargain.cuts.some(cutting => cutting.member === member.id)) return 1
  if (!isRunning(bargain)) refuse('砍价已结束')
  if (!leftOf(bargain)) refuse('已经砍到最低价啦')
  const isOwn = bargain.initiator === member.id
  if (!isOwn && !bargain.cuts.length) refuse('发起人还没有开始砍价')
  const info = { price: priceText(cut(bargain, member)) }
  return isOwn ? { info } : { info, bargain: { nickname: memberById(bargain.initiator).nickname } }
})

answer(bargainApi.list, ({ page, status }, { member }) => {
  const listsRunning = Number(status) === 1
  const own = bargains().filter(bargain => bargain.initiator === member.id && isRunning(bargain) === listsRunning)
  return pageOf(
    own.map((bargain): BargainSummary => {
      const { id, name, pictures } = findGoods(bargain.goodsId)
      return {
        bargain_order_id: bargain.id,
        goods_id: id,
        goods_name: name,
        cover_pic: picture(pictures[0]!),
        min_price: priceText(bargain.lowestPrice),
        bargain_price: priceText(cutOf(bargain)),
        reset_price: priceText(leftOf(bargain)),
        finish_time_at: bargain.endsAt,
        status: statusOf(bargain),
      }
    }),
    page,
  )
})

answer(bargainApi.activity, ({ bargain_order_id, page }) => {
  const bargain = findBargain(bargain_order_id)
  const { id, name, pictures } = findGoods(bargain.goodsId)
  const { avatar, nickname } = memberById(bargain.initiator)
  const cuts = bargain.cuts.map(({ member, amount }) => {
    const friend = memberById(member)
    return { avatar: friend.avatar, nickname: friend.nickname, price: priceText(amount) }
  })
  return {
    goods_id: id,
    goods_attr_id: bargain.sku,
    goods_name: name,
    cover_pic: picture(pictures[0]!),
    initiator_avatar: avatar,
    initiator_nickname: nickname,
    now_price: priceText(priceOf(bargain)),
    min_price: priceText(bargain.lowestPrice),
    bargain_price: priceText(cutOf(bargain)),
    worse_price: priceText(leftOf(bargain)),
    bargain_price_per: Math.round((cutOf(bargain) / (bargain.fullPrice - bargain.lowestPrice)) * 100),
    status: statusOf(bargain),
    type: canBuyEarly(id) ? 1 : 0,
    finish_time_at: bargain.endsAt,
    total_people: cuts.length,
    list: pageOf(cuts, page).list,
    app_share_title: `帮我砍一刀：${name}`,
    app_share_pic: '',
  }
})

/** The member's bargain on the ordered goods, with its price. */
function buying({ list }: Pick<OrderAsk, 'list'>, member: Member) {
  const line = list[0]?.goods_list[0] ?? refuse('请选择商品')
  const bargain = runningOf(member, Number(line.id)) ?? refuse('砍价已结束，请重新发起')
  if (!bargain.cuts.length || (leftOf(bargain) && !canBuyEarly(bargain.goodsId)))
    refuse('还没有砍到最低价，再邀请好友帮忙吧')
  if (Number(line.goods_attr_id) !== bargain.sku) refuse('请从砍价页面下单')
  if (Number(line.num) !== 1 || list.length > 1 || list[0]!.goods_list.length > 1) refuse('每次砍价只能购买一件')
  const terms: OrderTerms = { price: priceText(priceOf(bargain)), relief: false }
  return { bargain, terms }
}

answer(bargainApi.preview, (ask, { member }) => preview(member, ask, buying(ask, member).terms))

answer(bargainApi.submit, (ask, { member }) => {
  const { bargain, terms } = buying(ask, member)
  const [order] = placeOrder(member, { ...ask, user_address_id: ask.user_address_id ?? 0 }, terms)
  // A new order replaces the unpaid one.
  if (bargain.order?.status === OrderStatus.unpaid) cancelOrder(bargain.order)
  bargain.order = order!
  // The order can be paid until the bargain ends.
  order!.cancel_at = timeText(bargain.endsAt)
  return { token: order!.token, queue_id: order!.id, order_id: order!.id }
})

/** Sample bargains: the first member's in each state, and one of another member. */
function firstBargains(): KeptBargain[] {
  const begun = (member: Member, at: number, ago: number, helpers: number) => {
    const bargain = begin(offers[at]!, member, ago)
    const others = initialMembers.filter(({ id }) => id > 2 && id !== member.id).toReversed()
    for (const by of [member, ...others.slice(0, helpers)]) cut(bargain, by)
    return bargain
  }
  const [first] = initialMembers as [Member]
  const running = begun(first, 0, 5 * HOUR, 2)
  const atLowest = begun(first, 1, 8 * HOUR, 5)
  atLowest.cuts.at(-1)!.amount += leftOf(atLowest)
  return [running, atLowest, begun(first, 2, 3 * DAY, 1), begun(initialMembers[3]!, 3, 2 * HOUR, 1)]
}
