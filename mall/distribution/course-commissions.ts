import { upline } from '../programmes.ts'
import { courseProgramme } from '../school/commissions.ts'

/** Commissions on courses that customers buy, and their customers. */
export const courseDistributors = courseProgramme({
  title: '课程分销佣金',
  kind: 'course_distribution',
  shares: upline({ 1: { level: 1, rate: 0.1 }, 2: { level: 2, rate: 0.05 } }),
})
