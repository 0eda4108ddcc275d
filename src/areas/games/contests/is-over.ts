import { type Contest, ContestStatus } from '@/server/contest'

export const isOver = ({ status }: Contest) => status === ContestStatus.ended || status === ContestStatus.cancelled
