import type { PageTable } from '@/shell/stack'

export default {} satisfies PageTable
