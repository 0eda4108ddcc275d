import type { PageTable } from '@/shell/stack'
import { writingPages } from './writing-pages'

export default { ...writingPages } satisfies PageTable
