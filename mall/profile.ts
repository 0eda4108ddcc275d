/*
 * Finds members by id or mobile number and refuses unknown ones, so callers of memberById need no
 * check for a missing member.
 */
import { coupon } from '../src/server/coupon.ts'
import { answer, refuse } from './answer.ts'
import { findMember, type Member, members } from './members.ts'

export const memberById = (id: string | number): Member =>
  members.find(member => member.id === Number(id)) ?? refuse('会员不存在')

answer(coupon.user_get_user, ask => {
  const { id, nickname, avatar } =
    'mobile' in ask ? (findMember(ask.mobile) ?? refuse('会员不存在')) : memberById(ask.user_id)
  return { id, nickname, avatar_url: avatar }
})
