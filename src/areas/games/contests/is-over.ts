import { type Contest, ContestStatus } from '@/server/contest'

/** Says that a contest is over; undefined before its end. */
export const overText = ({ status }: Contest): string | undefined =>
  ({ [ContestStatus.ended]: '活动已结束', [ContestStatus.cancelled]: '活动已取消' })[status]

export const isOver = (contest: Contest) => overText(contest) !== undefined
