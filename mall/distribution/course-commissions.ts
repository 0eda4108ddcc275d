import { CommissionType } from '../../src/server/distribution.ts'
import { upline } from '../programmes.ts'
import { courseProgramme } from '../school/commissions.ts'

/** Commissions on courses bought by direct and indirect customers. */
export const courseDistributors = courseProgramme({
  title: '课程分销佣金',
  kind: 'course_distribution',
  shares: upline({
    [CommissionType.direct]: { level: 1, rate: 0.1 },
    [CommissionType.indirect]: { level: 2, rate: 0.05 },
  }),
})
