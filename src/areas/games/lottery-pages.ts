import type { PageTable } from '@/shell/stack'

/** Draws, the daily sign-in and flash sales. */
export const lotteryPages = {} satisfies PageTable
