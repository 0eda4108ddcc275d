import { LiveStatus } from '../../src/server/live.ts'
import { onEveryRequest, perMember, refuse, sharedList } from '../answer.ts'
import { DAY, HOUR, now } from '../clock.ts'
import { type Member, initialMembers } from '../members.ts'
import { picture, sampleVideo } from '../pictures.ts'
import { Crowd } from './crowd.ts'

export const categories = ['好物', '美食', '穿搭', '家居'].map((name, at) => ({ id: at + 1, name }))

interface Anchor {
  id: number
  isAnchor: boolean
  name: string
  head: string
  since: number
  followers: Crowd
  showcase: number[]
}

export const anchorOf = perMember<Anchor>(member => {
  const isAnchor = initialMembers.indexOf(member) >= 0 && member.id <= 3
  return {
    id: 100 + member.id,
    isAnchor,
    name: isAnchor ? member.nickname : '',
    head: isAnchor ? member.avatar : '',
    since: now() - 90 * DAY,
    followers: new Crowd(
      isAnchor ? initialMembers.map(({ id }) => id).filter(id => id !== member.id && id !== 3) : [],
      now() - 9 * DAY,
    ),
    showcase: isAnchor
      ? [
          [50, 19, 20, 22, 1, 12, 49, 58, 17, 37],
          [65, 49, 68, 53, 66, 62],
          [52, 55, 17, 20],
        ][member.id - 1]!
      : [],
  }
})

/** Refuses members who are no anchors. */
export function needAnchor(member: Member): Anchor {
  const anchor = anchorOf(member)
  return anchor.isAnchor ? anchor : refuse('你还不是主播')
}

export interface Live {
  id: number
  by: number
  title: string
  introduce: string
  cover: string
  /** The recording. Demo anchors' lives play it, too. Empty until something was recorded. */
  recording: string
  category: number
  status: number
  start: number
  end: number
  goods: number[]
  onScreen?: number
  /** Viewers from before the mall's start. While the live is running they are still present. */
  before: number
  watchers: Crowd
  likes: number
  /** Subscribers, in addition to `announced`, the number from before the mall's start. */
  subscribers: Set<number>
  announced: number
  shares: number
  gifts: { from: number; name: string; money: number; type: number; at: number }[]
  claims: Map<number, number>
  hidden?: boolean
  /** The co-host's member id. */
  guest?: number
  /** The demo plays the anchor until that member enters the room. */
  isPlayed?: boolean
}

const shown = (...of: Parameters<typeof sampleVideo>) => ({
  recording: sampleVideo(...of).url,
  cover: sampleVideo(...of).cover,
})

let count = 0

export const newLive = (by: number, given: Partial<Live>): Live => ({
  id: ++count,
  by,
  title: '',
  introduce: '',
  cover: '',
  recording: '',
  category: 1,
  status: LiveStatus.announced,
  start: now(),
  end: 0,
  goods: [],
  before: 0,
  watchers: new Crowd(),
  likes: 0,
  subscribers: new Set(),
  announced: 0,
  shares: 0,
  gifts: [],
  claims: new Map(),
  ...given,
})

const gift = (from: number, name: string, money: number, type: number, minutes: number) => ({
  from,
  name,
  money,
  type,
  at: now() - minutes * 60,
})

export const lives = sharedList<Live>(() => {
  return [
    newLive(1, {
      title: '冬日通勤好物，一件件讲给你听',
      introduce: '今晚只聊每天都用得上的东西',
      ...shown('outside'),
      status: LiveStatus.running,
      isPlayed: true,
      start: now() - 0.5 * HOUR,
      goods: [50, 19, 20, 22],
      onScreen: 50,
      before: 46,
      announced: 412,
      watchers: new Crowd(initialMembers.map(({ id }) => id).filter(id => id !== 1)),
      likes: 3520,
      gifts: [gift(2, '玫瑰', 1, 0, 12), gift(4, '掌声', 10, 1, 20)],
    }),
    newLive(2, {
      title: '一杯手冲的早晨',
      ...shown('kitchen', 1),
      status: LiveStatus.running,
      isPlayed: true,
      start: now() - HOUR,
      goods: [65, 49, 68, 53, 66],
      onScreen: 65,
      before: 38,
      likes: 12_400,
    }),
    newLive(3, {
      title: '小户型收纳，看完就会',
      ...shown('home', 2),
      status: LiveStatus.recorded,
      start: now() - 50 * HOUR,
      end: now() - 48.5 * HOUR,
      goods: [52, 55, 17, 20],
      before: 2210,
      likes: 986,
    }),
    newLive(2, {
      title: '年货节：水果和点心专场',
      introduce: '先试吃，再下单',
      cover: picture('goods-63.webp'),
      category: 2,
      start: now() + 26 * HOUR,
      goods: [66, 62],
      announced: 286,
      subscribers: new Set([3, 4, 5]),
    }),
    newLive(1, {
      title: '跨年穿搭直播预告',
      introduce: '三套衣服，从公司到聚会',
      cover: shown('clothes', 1).cover,
      category: 3,
      start: now() + 50 * HOUR,
      goods: [1, 12, 17],
      announced: 132,
      subscribers: new Set([2, 4]),
      shares: 6,
    }),
    newLive(1, {
      title: '秋季上新第一场',
      ...shown('clothes', 2),
      category: 3,
      status: LiveStatus.recorded,
      start: now() - 240 * HOUR,
      end: now() - 238 * HOUR,
      goods: [1, 12, 58],
      before: 1730,
      watchers: new Crowd([2, 3, 4], now() - 239 * HOUR),
      likes: 2088,
      gifts: [gift(3, '玫瑰', 1, 0, 14_300)],
    }),
    newLive(3, {
      title: '逛逛我的书房',
      ...shown('home', 1),
      category: 4,
      status: LiveStatus.running,
      isPlayed: true,
      start: now() - 0.2 * HOUR,
      goods: [52, 55, 20],
      before: 17,
      likes: 95,
    }),
  ]
})

// An announced live expires an hour after its start time.
onEveryRequest(lives, one => {
  if (one.status === LiveStatus.announced && one.start < now() - HOUR) one.status = LiveStatus.expired
})

/** Visible to everybody. A live created for "now" isn't until it starts. */
export const isPublic = ({ hidden, status, start }: Live) =>
  !hidden && (status > 0 || (status === LiveStatus.announced && start > now()))

export const findLive = (id: number | string): Live =>
  lives().find(one => one.id === Number(id) && !one.hidden) ?? refuse('直播不存在')

export function ownLive(member: Member, id: number | string): Live {
  const live = findLive(id)
  return live.by === member.id ? live : refuse('只能查看自己的直播')
}

/** All lives of a member, whatever their state. */
export const ownLives = (member: Member) => lives().filter(({ by, hidden }) => by === member.id && !hidden)

export const runningLive = (member: Member) => ownLives(member).find(({ status }) => status === LiveStatus.running)

export const watched = ({ before, watchers }: Live) => before + watchers.size

/** Reads ids joined by commas. */
export const idsOf = (text: string | number) => String(text).split(',').filter(Boolean).map(Number)
