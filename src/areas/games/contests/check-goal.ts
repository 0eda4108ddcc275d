import { PerformanceType } from '@/server/contest'
import { must } from '@/shared/requests/use-action'

/** A goal in customers is a whole number; one in money may have decimals. */
export function checkGoal(goal: string, type: number | undefined) {
  const isNumber = goal.trim() !== '' && Number(goal) >= 0
  if (type === PerformanceType.customers) must(isNumber && Number.isInteger(Number(goal)), '我的目标必须为非负整数')
  if (type === PerformanceType.sales) must(isNumber, '我的目标必须为非负数')
}
