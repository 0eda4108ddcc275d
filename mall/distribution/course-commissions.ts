import { upline } from '../programmes.ts'
import { courseProgramme } from '../school/commissions.ts'

/** What members earn with the courses of their customers, and of their customers' customers. */
export const courseDistributors = courseProgramme({
  title: '课程分销佣金',
  kind: 'course_distribution',
  shares: upline({ 1: { level: 1, rate: 0.1 }, 2: { level: 2, rate: 0.05 } }),
})
