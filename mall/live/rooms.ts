import { liveApi, type LiveGift, GiftType, LiveStatus } from '../../src/server/live.ts'
import { answer, pageOf, perMember, refuse, type Visit } from '../answer.ts'
import { now } from '../clock.ts'
import { move, transferAmount } from '../ledger.ts'
import { type Member, memberById } from '../members.ts'
import type { KeptOrder } from '../orders.ts'
import { picture } from '../pictures.ts'
import { anchorOf, categories, findLive, isPublic, type Live, lives } from './lives.ts'
import { accountOf } from './messenger.ts'
import { goodsOf, publicAnchor, recordOf } from './records.ts'
import { streamOf } from './streams.ts'

const gifts: LiveGift[] = [
  { id: 1, name: '玫瑰', icon: picture('fresh-roses.webp'), money: '1.00', type: GiftType.balance },
  { id: 2, name: '奖杯', icon: picture('menu-trophy.webp'), money: '9.90', type: GiftType.balance },
  { id: 3, name: '皇冠', icon: picture('menu-crown.webp'), money: '66.00', type: GiftType.balance },
  { id: 4, name: '礼物盒', icon: picture('menu-gift.webp'), money: '10', type: GiftType.points },
]
/** Five points for each minute, three times. */
const AWARD = { watch_award_seconds: 60, watch_award_pick_times: 3, watch_award: 5, enable_watch_award: 1 }

const viewerOf = (visit: Visit) => (visit.guest ? undefined : visit.member)

answer(liveApi.list, ({ category_id }, visit) => {
  const viewer = viewerOf(visit)
  const isOwn = ({ ownerId }: Live) => Number(ownerId === viewer?.id)
  return {
    banner: ['banner-1.webp', 'banner-5.webp'].map(name => ({ img_path: picture(name) })),
    category: categories,
    live: {
      list: lives()
        .filter(live => isPublic(live) && (!Number(category_id) || live.category === Number(category_id)))
        // A member's own live comes last.
        .toSorted((first, second) => isOwn(first) - isOwn(second))
        .map(live => recordOf(live, viewer)),
    },
  }
})

answer(liveApi.visit, ({ record_id }, { member, headers }) => {
  const record = recordOf(findLive(record_id), member)
  const { nickname, avatar, id } = member
  return {
    record,
    user_info: {
      account: accountOf(member),
      // It ends with the login.
      usersig: headers['x-access-token']!,
      nickname,
      avatar_url: avatar,
      is_focus: record.anchor!.is_focus!,
      push_url: streamOf(record.id, id).push_url,
    },
  }
})

answer(liveApi.gifts, ({ id }) => {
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
  const live = findLive(record_id)
  lastVisit(member).live = live
  live.watchers.add(member.id)
  return null
})
answer(liveApi.goods, ({ record_id, page, limit }) => pageOf(findLive(record_id).goods.map(goodsOf), page, limit))

answer(liveApi.follow, ({ record_id }, visit) => {
  const { ownerId } = findLive(record_id)
  const { id } = visit.member
  if (ownerId === id) refuse('不能关注自己')
  const { followers } = anchorOf(memberById(ownerId))
  if (!followers.delete(id)) followers.add(id)
  visit.msg = followers.has(id) ? '关注成功' : '已取消关注'
  return null
})

/** More taps in one request are not counted. */
const MOST_LIKES = 100
answer(liveApi.like, ({ record_id, num = 1 }, visit) => {
  const live = findLive(record_id)
  const likes = Math.min(MOST_LIKES, Math.max(1, Number(num) || 1))
  live.likes += likes
  visit.msg = '点赞成功'
  return null
})

answer(liveApi.gift, ({ record_id, gift_id, gift_number }, { member }) => {
  const live = findLive(record_id)
  const gift = gifts.find(({ id }) => id === Number(gift_id)) ?? refuse('礼物不存在')
  const number = Number(gift_number)
  if (live.status !== LiveStatus.running) refuse('直播已结束')
  if (live.ownerId === member.id) refuse('不能给自己送礼物')
  if (!Number.isInteger(number) || number < 1) refuse('请选择数量')
  const money = Number(gift.money) * number
  const account = gift.type === GiftType.points ? 'score' : 'balance'
  transferAmount(account, money, [member, '直播打赏'], [memberById(live.ownerId), '直播打赏'], 'gift', live.title)
  live.gifts.unshift({ from: member.id, name: gift.name, money, type: gift.type, at: now() })
  return null
})

answer(liveApi.rewardInfo, ({ record_id }, { member }) => ({
  ...AWARD,
  has_pick_times: findLive(record_id).claims.get(member.id) ?? 0,
}))
/** When each member last claimed a reward in a live, in milliseconds. */
const lastClaims = new Map<string, number>()
answer(liveApi.claimReward, ({ record_id }, { member }) => {
  const live = findLive(record_id)
  const claimed = live.claims.get(member.id) ?? 0
  const key = `${live.id} ${member.id}`
  if (claimed >= AWARD.watch_award_pick_times) refuse('已领完')
  // Five seconds less than the phone waits, as the request before may have been slow.
  if (Date.now() - (lastClaims.get(key) ?? 0) < (AWARD.watch_award_seconds - 5) * 1000) refuse('还没到时间')
  lastClaims.set(key, Date.now())
  live.claims.set(member.id, claimed + 1)
  move(member, 'score', AWARD.watch_award, '观看直播奖励', 'reward')
  return null
})

answer(liveApi.status, ({ id }) => ({ status: findLive(id).status }))
answer(liveApi.share, ({ record_id }) => {
  findLive(record_id).shares++
  return null
})

answer(liveApi.subscription, ({ id }, visit) => {
  const live = findLive(id)
  const { nick_name, head_img } = publicAnchor(live.ownerId)
  return {
    id: live.id,
    title: live.title,
    cover_img: live.cover,
    head_img,
    nick_name,
    start_time: live.start,
    is_subscribe: !visit.guest && live.subscribers.has(visit.member.id) ? 1 : 0,
    subscription_num: live.earlierSubscribers + live.subscribers.size,
    goods_list: live.goods.map(goodsOf),
  }
})
answer(liveApi.subscribe, ({ id }, visit) => {
  const live = findLive(id)
  if (live.status !== LiveStatus.announced) refuse('直播已经开始')
  live.subscribers.add(visit.member.id)
  visit.msg = '预约成功'
  return null
})
