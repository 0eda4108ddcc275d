import { Referral } from '../../src/server/customer.ts'
import type { TeamMember } from '../../src/server/programme.ts'
import { dayText, timeText } from '../clock.ts'
import { maskMobile, type Member, memberById } from '../members.ts'
import { yuan } from '../money.ts'
import { piecesKept } from '../order-book.ts'
import type { KeptOrder } from '../orders.ts'
import { type Earning, sharedOf } from '../programmes.ts'
import { customersOf } from '../referrals.ts'

/** A member's direct and indirect customers. */
export const teamOf = (member: Member) => [...customersOf(member), ...customersOf(member, Referral.indirect)]

/** 0 without customers, 1 with customers, 2 if these have customers, too. */
export const rankOf = (member: Member) =>
  customersOf(member, Referral.indirect).length ? 2 : customersOf(member).length ? 1 : 0

/** The time of the first referral. Earlier dividends don't go to this member. */
export const firstReferralAt = (member: Member) => Math.min(...customersOf(member).map(({ joinedAt }) => joinedAt))

/** `level` is the rank plus 1, or 0 for all members. */
export const onLevel = (team: Member[], level: number | string) =>
  team.filter(member => !Number(level) || rankOf(member) + 1 === Number(level))

export const levelsOf = (member: Member, ranks: string[]) =>
  ranks.map((name, rank) => ({ level: rank + 1, name, count: onLevel(teamOf(member), rank + 1).length }))

export const personOf = (member: Member, ranks: string[]) => ({
  nickname: member.nickname,
  avatar_url: member.avatar,
  user_id: member.id,
  level_name: ranks[rankOf(member)]!,
})

export const joinedOn = (member: Member) => dayText(member.joinedAt)

export const teamMember = (member: Member, total_price: string): TeamMember => ({
  nickname: member.nickname,
  avatar_url: member.avatar,
  user_id: member.id,
  mobile: maskMobile(member.mobile),
  created_at: timeText(member.joinedAt),
  team_count: teamOf(member).length,
  first_team_count: customersOf(member).length,
  other_team_count: customersOf(member, Referral.indirect).length,
  total_price,
})

/** The items of an order that weren't returned, or all items if none is left. */
export function keptLines(order: KeptOrder) {
  const keptItems = order.detail!.filter(line => piecesKept(order, line))
  return keptItems.length ? keptItems : order.detail!
}

/** The fields that every programme's log has. `goods_price` is the sum that the shares are calculated from. */
export function orderLog(order: KeptOrder) {
  const { id, buyer, created_at, order_no } = order
  const { avatar, nickname, id: user_id } = memberById(buyer)
  const goods_name = keptLines(order)[0]!.goods_info.name
  const goods_price = yuan(sharedOf(order))
  return { id, avatar_url: avatar, nickname, user_id, created_at, goods_name, goods_price, order_no }
}

/** A commission. Refunded ones stay in the log with the amount 0. */
export const commissionLog = ({ order, amount, isSettled, isLost }: Earning) => ({
  ...orderLog(order),
  status: isLost ? '已退款' : isSettled ? '已结算' : '未结算',
  price: yuan(isLost ? 0 : amount),
})
