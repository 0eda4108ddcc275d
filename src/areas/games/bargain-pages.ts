import type { PageTable } from '@/shell/stack'

/** Goods that friends make cheaper. */
export const bargainPages = {} satisfies PageTable
