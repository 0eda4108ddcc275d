import type { DrawResult } from '@/server/group-draw'

/** Whether at least one draw of the order has taken place. */
export const hasWinners = ({ qi_shu_list, rows }: DrawResult) =>
  [{ qi_shu_list }, ...(rows ?? [])].some(draw => draw.qi_shu_list?.length)
