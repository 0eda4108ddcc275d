import { GiftType, LiveStatus } from '../../src/server/live.ts'
import { onEveryRequest, perMember, refuse, sharedList } from '../answer.ts'
import { DAY, HOUR, MINUTE, now } from '../clock.ts'
import { type Member, initialMembers } from '../members.ts'
import { picture, sampleVideo } from '../pictures.ts'
import { Crowd } from './crowd.ts'

export const categories = ['好物', '美食', '穿搭', '家居'].map((name, index) => ({ id: index + 1, name }))

interface Anchor {
  /** Not the member id. */
  id: number
  isAnchor: boolean
  name: string
  head: string
  since: number
  followers: Crowd
  /** Ids of products. */
  showcase: number[]
}

/** The showcases of the demo's anchors, by member id. */
const SHOWCASES: Record<number, number[]> = {
  1: [50, 19, 20, 22, 1, 12, 49, 58, 17, 37],
  2: [65, 49, 68, 53, 66, 62],
  3: [52, 55, 17, 20],
}

/** A demo member who follows no anchor yet. */
const NO_FOLLOWER = 3

export const anchorOf = perMember<Anchor>(member => {
  const showcase = initialMembers.includes(member) ? SHOWCASES[member.id] : undefined
  const isAnchor = showcase !== undefined
  return {
    id: 100 + member.id,
    isAnchor,
    name: isAnchor ? member.nickname : '',
    head: isAnchor ? member.avatar : '',
    since: now() - 90 * DAY,
    followers: new Crowd(
      isAnchor ? initialMembers.map(({ id }) => id).filter(id => id !== member.id && id !== NO_FOLLOWER) : [],
      now() - 9 * DAY,
    ),
    showcase: [...(showcase ?? [])],
  }
})

/** Refuses members who are no anchors. */
export function needAnchor(member: Member): Anchor {
  const anchor = anchorOf(member)
  return anchor.isAnchor ? anchor : refuse('你还不是主播')
}

export interface Live {
  id: number
  /** The anchor's member id. */
  ownerId: number
  title: string
  introduce: string
  cover: string
  /** The recording. Demo anchors' lives play it, too. Empty until something was recorded. */
  recording: string
  category: number
  /** `LiveStatus` */
  status: number
  start: number
  /** 0 until it has ended. */
  end: number
  /** Ids of products. */
  goods: number[]
  /** The id of the product on screen. */
  onScreen?: number
  /** Viewers from before the mall's start. While the live is running they are still present. */
  earlierViewers: number
  watchers: Crowd
  likes: number
  subscribers: Set<number>
  /** Subscribers from before the mall's start. */
  earlierSubscribers: number
  shares: number
  /** `from` is a member id, `type` a `GiftType`. */
  gifts: { from: number; name: string; money: number; type: number; at: number }[]
  /** How many watch rewards each member has claimed. */
  claims: Map<number, number>
  /** Deleted by the anchor. */
  hidden?: boolean
  /** The co-host's member id. */
  guest?: number
  /** The demo plays the anchor until that member enters the room. */
  isPlayed?: boolean
}

/** A sample video as a live's recording, with its cover. */
const filmed = (...sample: Parameters<typeof sampleVideo>) => {
  const { url, cover } = sampleVideo(...sample)
  return { recording: url, cover }
}

let count = 0

export const newLive = (ownerId: number, details: Partial<Live>): Live => ({
  id: ++count,
  ownerId,
  title: '',
  introduce: '',
  cover: '',
  recording: '',
  category: 1,
  status: LiveStatus.announced,
  start: now(),
  end: 0,
  goods: [],
  earlierViewers: 0,
  watchers: new Crowd(),
  likes: 0,
  subscribers: new Set(),
  earlierSubscribers: 0,
  shares: 0,
  gifts: [],
  claims: new Map(),
  ...details,
})

const gift = (from: number, name: string, money: number, type: number, minutesAgo: number) => ({
  from,
  name,
  money,
  type,
  at: now() - minutesAgo * MINUTE,
})

export const lives = sharedList<Live>(() => {
  return [
    newLive(1, {
      title: '冬日通勤好物，一件件讲给你听',
      introduce: '今晚只聊每天都用得上的东西',
      ...filmed('outside'),
      status: LiveStatus.running,
      isPlayed: true,
      start: now() - 0.5 * HOUR,
      goods: [50, 19, 20, 22],
      onScreen: 50,
      earlierViewers: 46,
      earlierSubscribers: 412,
      watchers: new Crowd(initialMembers.map(({ id }) => id).filter(id => id !== 1)),
      likes: 3520,
      gifts: [gift(2, '玫瑰', 1, GiftType.balance, 12), gift(4, '掌声', 10, GiftType.points, 20)],
    }),
    newLive(2, {
      title: '一杯手冲的早晨',
      ...filmed('kitchen', 1),
      status: LiveStatus.running,
      isPlayed: true,
      start: now() - HOUR,
      goods: [65, 49, 68, 53, 66],
      onScreen: 65,
      earlierViewers: 38,
      likes: 12_400,
    }),
    newLive(3, {
      title: '小户型收纳，看完就会',
      ...filmed('home', 2),
      status: LiveStatus.recorded,
      start: now() - 50 * HOUR,
      end: now() - 48.5 * HOUR,
      goods: [52, 55, 17, 20],
      earlierViewers: 2210,
      likes: 986,
    }),
    newLive(2, {
      title: '年货节：水果和点心专场',
      introduce: '先试吃，再下单',
      cover: picture('goods-63.webp'),
      category: 2,
      start: now() + 26 * HOUR,
      goods: [66, 62],
      earlierSubscribers: 286,
      subscribers: new Set([3, 4, 5]),
    }),
    newLive(1, {
      title: '跨年穿搭直播预告',
      introduce: '三套衣服，从公司到聚会',
      cover: filmed('clothes', 1).cover,
      category: 3,
      start: now() + 50 * HOUR,
      goods: [1, 12, 17],
      earlierSubscribers: 132,
      subscribers: new Set([2, 4]),
      shares: 6,
    }),
    newLive(1, {
      title: '秋季上新第一场',
      ...filmed('clothes', 2),
      category: 3,
      status: LiveStatus.recorded,
      start: now() - 240 * HOUR,
      end: now() - 238 * HOUR,
      goods: [1, 12, 58],
      earlierViewers: 1730,
      watchers: new Crowd([2, 3, 4], now() - 239 * HOUR),
      likes: 2088,
      gifts: [gift(3, '玫瑰', 1, GiftType.balance, 14_300)],
    }),
    newLive(3, {
      title: '逛逛我的书房',
      ...filmed('home', 1),
      category: 4,
      status: LiveStatus.running,
      isPlayed: true,
      start: now() - 0.2 * HOUR,
      goods: [52, 55, 20],
      earlierViewers: 17,
      likes: 95,
    }),
  ]
})

// An announced live expires an hour after its start time.
onEveryRequest(lives, live => {
  if (live.status === LiveStatus.announced && live.start < now() - HOUR) live.status = LiveStatus.expired
})

/** Visible to everybody. A live created for "now" isn't until it starts. */
export const isPublic = ({ hidden, status, start }: Live) =>
  !hidden && (status > LiveStatus.announced || (status === LiveStatus.announced && start > now()))

export const findLive = (id: number | string): Live =>
  lives().find(live => live.id === Number(id) && !live.hidden) ?? refuse('直播不存在')

export function ownLive(member: Member, id: number | string): Live {
  const live = findLive(id)
  return live.ownerId === member.id ? live : refuse('只能查看自己的直播')
}

/** All lives of a member, whatever their state. */
export const ownLives = (member: Member) => lives().filter(({ ownerId, hidden }) => ownerId === member.id && !hidden)

export const runningLive = (member: Member) => ownLives(member).find(({ status }) => status === LiveStatus.running)

/** How many have watched a live. */
export const watched = ({ earlierViewers, watchers }: Live) => earlierViewers + watchers.size

/** Reads ids joined by commas. */
export const idsOf = (text: string | number) => String(text).split(',').filter(Boolean).map(Number)
