import type { PageTable } from '@/shell/stack'
import { bargainPages } from './bargain-pages'
import { contestPages } from './contest-pages'
import { lotteryPages } from './lottery-pages'

export default { ...contestPages, ...bargainPages, ...lotteryPages } satisfies PageTable
