import { randomUUID } from 'node:crypto'
import { refuse } from './answer.ts'
import { DAY, now } from './clock.ts'
import { picture } from './pictures.ts'

export interface Member {
  id: number
  nickname: string
  mobile: string
  password: string
  avatar: string
  birthday: string
  id_card: string
  balance: number
  score: number
  level: number
  /** Six digits, or empty when none is set. */
  paymentPassword: string
  /** Unix time in seconds. */
  joinedAt: number
}

/** By name. */
const daysSinceJoining = { 林小满: 99, 周一航: 75, 许知夏: 45, 陈默: 36, 苏木: 32, 何景行: 27, 唐糖: 24, 顾南: 24 }

/** The first member has the most, to try things with. The second has no payment password yet. */
export const members: Member[] = Object.entries(daysSinceJoining).map(([nickname, days], at) => ({
  id: at + 1,
  nickname,
  mobile: `1380000000${at + 1}`,
  password: '123456',
  avatar: picture(`avatar-${at + 1}.webp`),
  birthday: '1995-06-18',
  id_card: '',
  balance: at ? 200 : 5000,
  score: at ? 1000 : 3000,
  level: at ? 0 : 1,
  paymentPassword: at === 1 ? '' : '123456',
  joinedAt: now() - days * DAY,
}))

/** Members with a past: they have orders, money and coupons from the start. New members have nothing. */
export const initialMembers: readonly Member[] = [...members]

const logins = new Map<string, number>()

export function logIn(member: Member): string {
  const token = randomUUID()
  logins.set(token, member.id)
  return token
}

export const memberOf = (token: string | undefined) => members.find(({ id }) => id === logins.get(token ?? ''))

/** Whether anybody is logged in as this member. All others are played by the demo mall. */
export const isLoggedIn = ({ id }: Member) => [...logins.values()].includes(id)

/** Initial members without a login. Only these may be made to join a group or a raffle. */
export const idleMembers = () => initialMembers.filter(member => !isLoggedIn(member))

export const findMember = (mobile: string | number) => members.find(member => member.mobile === String(mobile))

export const memberById = (id: string | number): Member =>
  members.find(member => member.id === Number(id)) ?? refuse('会员不存在')

/** 13800000001 becomes 138****0001. */
export const maskMobile = (mobile: string) => mobile.replace(/(\d{3})\d{4}/, '$1****')

/** Ends a member's logins, except for the one with the token `own`. */
export function endLogins(member: Member, own?: string) {
  for (const [token, id] of logins) if (id === member.id && token !== own) logins.delete(token)
}

/** Closes an account and frees its phone number. */
export function closeAccount(member: Member) {
  endLogins(member)
  Object.assign(member, { mobile: `closed-${member.id}`, password: randomUUID() })
}

export const isClosed = ({ mobile }: Member) => mobile.startsWith('closed-')

export function addMember(mobile: string, password = ''): Member {
  const id = members.length + 1
  const member: Member = {
    id,
    nickname: `会员${mobile.slice(-4)}`,
    mobile,
    password,
    avatar: picture('avatar-8.webp'),
    birthday: '',
    id_card: '',
    balance: 0,
    score: 0,
    level: 0,
    paymentPassword: '',
    joinedAt: now(),
  }
  members.push(member)
  return member
}
