import type { PageTable } from '@/shell/stack'
import { bargainPages } from './bargain-pages'
import { contestPages } from './contest-pages'
import { lotteryPages } from './lottery-pages'
import { rebatePages } from './rebate-pages'

export default { ...contestPages, ...bargainPages, ...rebatePages, ...lotteryPages } satisfies PageTable
