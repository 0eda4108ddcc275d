import { must } from '@/shared/requests/use-action'

/** People are counted whole, money is not. */
export function checkGoal(goal: string, type: number | undefined) {
  const isNumber = goal.trim() !== '' && Number(goal) >= 0
  if (type === 1) must(isNumber && Number.isInteger(Number(goal)), '我的目标必须为非负整数')
  if (type === 2) must(isNumber, '我的目标必须为非负数')
}
