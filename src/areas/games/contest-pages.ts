import type { PageTable } from '@/shell/stack'

/** Contests between members, and between teams of them. */
export const contestPages = {} satisfies PageTable
