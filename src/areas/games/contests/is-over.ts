import { type Contest, ContestStatus } from '@/server/contest'

/** A contest that hasn't begun yet can be entered, too. */
export const isOver = ({ status }: Contest) => status === ContestStatus.ended || status === ContestStatus.cancelled
