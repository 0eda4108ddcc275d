import type { PageTable } from '@/shell/stack'
import { groupPages } from './group-pages'

export default { ...groupPages } satisfies PageTable
