import { orderApi } from '../../src/server/order.ts'
import { ReviewStatus } from '../../src/server/review-status.ts'
import { answer, refuse } from '../answer.ts'
import { applicationList } from '../applications.ts'
import { levels } from '../levels.ts'

/** Applications for a member level. Members rise one level at a time. */
const applications = applicationList<{ level: number }>({
  fault({ by, form: { level } }) {
    const next = by.level + 1
    return level > next && `请先成为${levels[next]!.name}，再申请${levels[level]!.name}`
  },
  accept({ by, form: { level } }) {
    by.level = Math.max(by.level, level)
  },
})

answer(orderApi.applyForLevel, ({ name, mobile, member_level }, visit) => {
  const { member } = visit
  if (!name.trim() || !/^1\d{10}$/.test(mobile)) refuse('请填写姓名和手机号')
  if (applications.last(member)?.state === ReviewStatus.inReview) refuse('您的申请正在审核中，请耐心等待')
  const level = Number(member_level) || member.level + 1
  if (!levels[level]) refuse('没有这个会员等级')
  if (level <= member.level) refuse(`您已经是${levels[member.level]!.name}了`)
  applications.send(member, { level })
  visit.msg = '提交成功'
  return null
})

answer(orderApi.levelApplication, (_, { member }) => {
  const latest = applications.last(member)
  return latest ? { check: latest.state, refuse: latest.reason, member_level: latest.form.level } : null
})
