import { type MemberLevelReview, order } from '../../src/server/order.ts'
import { answer, perMember, refuse } from '../answer.ts'
import { levels } from '../levels.ts'
import type { Member } from '../members.ts'

const lastReview = perMember<{ review?: MemberLevelReview & { member_level: number } }>(() => ({}))

/** The clerk's word: levels are climbed one by one. */
export function reviewLevel(member: Member) {
  const { review } = lastReview(member)
  if (!review || review.check !== 0) return
  const next = member.level + 1
  if (review.member_level > next) {
    review.check = 2
    review.refuse = `请先成为${levels[next]!.name}，再申请${levels[review.member_level]!.name}`
  } else {
    review.check = 1
    member.level = Math.max(member.level, review.member_level)
  }
}

answer(order.upgradeMemberLevel, ({ name, mobile, member_level }, visit) => {
  const { member } = visit
  if (!name.trim() || !/^1\d{10}$/.test(mobile)) refuse('请填写姓名和手机号')
  const mine = lastReview(member)
  if (mine.review?.check === 0) refuse('您的申请正在审核中，请耐心等待')
  const level = Number(member_level) || member.level + 1
  if (!levels[level]) refuse('没有这个会员等级')
  if (level <= member.level) refuse(`您已经是${levels[member.level]!.name}了`)
  mine.review = { check: 0, refuse: '', member_level: level }
  // The clerk sits close by; the process need not wait for it.
  setTimeout(() => reviewLevel(member), 8000).unref()
  visit.msg = '提交成功'
  return null
})

answer(order.getMemberLevelApplyLast, (_, { member }) => lastReview(member).review ?? null)
