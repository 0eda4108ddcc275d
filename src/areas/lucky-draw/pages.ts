import type { PageTable } from '@/shell/stack'
import { groupPages } from './group-pages'
import { prizePages } from './prize-pages'
import { rafflePages } from './raffle-pages'

export default { ...groupPages, ...rafflePages, ...prizePages } satisfies PageTable
