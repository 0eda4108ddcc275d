import { liveApi, type LiveGift, GiftType, LiveStatus } from '../../src/server/live.ts'
import { answer, onEveryRequest, perMember, refuse, type Visit } from '../answer.ts'
import { now } from '../clock.ts'
import { transferAmount, move } from '../ledger.ts'
import { type Member, memberById } from '../members.ts'
import { isPaid } from '../order-book.ts'
import { everyOrder, type KeptOrder } from '../orders.ts'
import { picture } from '../pictures.ts'
import { anchorOf, categories, findLive, isPublic, type Live, lives } from './lives.ts'
import { sendMessage } from './messenger.ts'
import { goodsOf, publicAnchor, recordOf } from './records.ts'
import { streamOf } from './streams.ts'

const gifts: LiveGift[] = [
  { id: 1, name: '玫瑰', icon: picture('fresh-roses.webp'), money: '1.00', type: GiftType.balance },
  { id: 2, name: '奖杯', icon: picture('menu-trophy.webp'), money: '9.90', type: GiftType.balance },
  { id: 3, name: '皇冠', icon: picture('menu-crown.webp'), money: '66.00', type: GiftType.balance },
  { id: 4, name: '礼物盒', icon: picture('menu-gift.webp'), money: '10', type: GiftType.points },
]
const AWARD = { watch_award_seconds: 60, watch_award_pick_times: 3, watch_award: 5, enable_watch_award: 1 }

const viewerOf = (visit: Visit) => (visit.guest ? undefined : visit.member)

answer(liveApi.list, ({ category_id }, visit) => {
  const viewer = viewerOf(visit)
  const isOwn = ({ by }: Live) => Number(by === viewer?.id)
  return {
    banner: ['banner-1.webp', 'banner-5.webp'].map(name => ({ img_path: picture(name) })),
    category: categories,
    live: {
      list: lives()
        .filter(one => isPublic(one) && (!Number(category_id) || one.category === Number(category_id)))
        // A member's own live comes last.
        .toSorted((one, other) => isOwn(one) - isOwn(other))
        .map(one => recordOf(one, viewer)),
    },
  }
})

answer(liveApi.visit, ({ record_id }, { member }) => {
  const record = recordOf(findLive(record_id), member)
  const { nickname, avatar, id } = member
  return {
    record,
    user_info: {
      account: `m${id}`,
      nickname,
      avatar_url: avatar,
      is_focus: record.anchor.is_focus!,
      push_url: streamOf(record.id, id).push_url,
    },
  }
})

answer(liveApi.detail, ({ id }) => {
  findLive(id)
  return { gift: gifts }
})
/** The last live that each member has entered. */
const lastVisit = perMember<{ live?: Live }>(() => ({}))

/** An order counts for the buyer's last live if that live sells all its products. */
export function soldIn(member: Member, { detail = [] }: KeptOrder) {
  const { live } = lastVisit(member)
  return live && detail.every(({ goods_id }) => live.goods.includes(goods_id)) ? live.id : undefined
}

answer(liveApi.enter, ({ record_id }, { member }) => {
  const one = findLive(record_id)
  lastVisit(member).live = one
  one.watchers.add(member.id)
  sendMessage(one, 'IN', `${member.nickname}进入直播间！`, member)
  if (one.isPlayed) sendMessage(one, 'TEXT', `欢迎${member.nickname}，想看哪件告诉我`)
  return null
})
answer(liveApi.goods, ({ record_id }) => {
  const list = findLive(record_id).goods.map(goodsOf)
  return { list, page_count: 1 }
})

answer(liveApi.follow, ({ record_id }, visit) => {
  const { by } = findLive(record_id)
  const { id } = visit.member
  if (by === id) refuse('不能关注自己')
  const { followers } = anchorOf(memberById(by))
  if (!followers.delete(id)) followers.add(id)
  visit.msg = followers.has(id) ? '关注成功' : '已取消关注'
  return null
})

answer(liveApi.like, ({ record_id, num = 1 }, visit) => {
  const one = findLive(record_id)
  const likes = Math.min(100, Math.max(1, Number(num) || 1))
  one.likes += likes
  sendMessage(one, 'LIKE', likes, visit.member)
  visit.msg = '点赞成功'
  return null
})

answer(liveApi.gift, ({ record_id, gift_id, gift_number }, { member }) => {
  const one = findLive(record_id)
  const gift = gifts.find(({ id }) => id === Number(gift_id)) ?? refuse('礼物不存在')
  const number = Number(gift_number)
  if (one.status !== LiveStatus.running) refuse('直播已结束')
  if (one.by === member.id) refuse('不能给自己送礼物')
  if (!Number.isInteger(number) || number < 1) refuse('请选择数量')
  const money = Number(gift.money) * number
  const account = gift.type === GiftType.points ? 'score' : 'balance'
  transferAmount(account, money, [member, '直播打赏'], [memberById(one.by), '直播打赏'], 'gift', one.title)
  one.gifts.unshift({ from: member.id, name: gift.name, money, type: gift.type, at: now() })
  const { nickname, avatar } = member
  sendMessage(one, 'REWARD', { user: nickname, avatar, reward: gift.name, icon: gift.icon, count: number }, member)
  return null
})

answer(liveApi.rewardInfo, ({ record_id }, { member }) => ({
  ...AWARD,
  has_pick_times: findLive(record_id).claims.get(member.id) ?? 0,
}))
const lastClaims = new Map<string, number>()
answer(liveApi.claimReward, ({ record_id }, { member }) => {
  const one = findLive(record_id)
  const claimed = one.claims.get(member.id) ?? 0
  const key = `${one.id} ${member.id}`
  if (claimed >= AWARD.watch_award_pick_times) refuse('已领完')
  if (Date.now() - (lastClaims.get(key) ?? 0) < (AWARD.watch_award_seconds - 5) * 1000) refuse('还没到时间')
  lastClaims.set(key, Date.now())
  one.claims.set(member.id, claimed + 1)
  move(member, 'score', AWARD.watch_award, '观看直播奖励', 'reward')
  return null
})

answer(liveApi.status, ({ id }) => ({ status: findLive(id).status }))
answer(liveApi.share, ({ record_id }) => {
  findLive(record_id).shares++
  return null
})

answer(liveApi.subscription, ({ id }, visit) => {
  const one = findLive(id)
  const { nick_name, head_img } = publicAnchor(one.by)
  return {
    id: one.id,
    title: one.title,
    cover_img: one.cover,
    head_img,
    nick_name,
    start_time: one.start,
    is_subscribe: !visit.guest && one.subscribers.has(visit.member.id) ? 1 : 0,
    subscription_num: one.announced + one.subscribers.size,
    goods_list: one.goods.map(goodsOf),
  }
})
answer(liveApi.subscribe, ({ id }, visit) => {
  const one = findLive(id)
  if (one.status !== LiveStatus.announced) refuse('直播已经开始')
  one.subscribers.add(visit.member.id)
  visit.msg = '预约成功'
  return null
})

/** Reports every purchase to its live, once. */
const told = new Set<KeptOrder>()
onEveryRequest(everyOrder, order => {
  if (!order.live || !isPaid(order) || told.has(order)) return
  told.add(order)
  sendMessage(findLive(order.live), 'USER_BUYS', 'user pay ok', memberById(order.buyer))
})
