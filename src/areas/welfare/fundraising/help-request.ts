import type { HelpRequest } from '@/server/love-donation'

/** The addresses in a list that came as JSON text; a broken one counts as none. */
export function picturesIn(text: string | undefined): string[] {
  try {
    const list: unknown = JSON.parse(text || '[]')
    return Array.isArray(list) ? list.map(String) : []
  } catch {
    return []
  }
}

/** How much of the goal has come in, in percent. */
export const progressOf = ({ cur_price, total_price }: HelpRequest) =>
  Number(total_price) ? Math.min(100, (Number(cur_price) / Number(total_price)) * 100) : 0

const states: Record<string, string> = { 0: '申请中', 1: '已审核', [-1]: '已驳回' }
export const stateOf = ({ status }: HelpRequest) => states[String(status)] ?? '已完成'
