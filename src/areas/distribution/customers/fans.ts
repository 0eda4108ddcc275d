import type { FanCounts } from '@/server/customer'

/** The three levels of customers, with how many have left. */
export const fanLevels = (of: FanCounts) => [
  { name: of.level1_zn || '0', count: of.user_direct_total || 0, lost: of.loss_user_direct_total || 0 },
  { name: of.level2_zn || '0', count: of.user_indirect_total || 0, lost: of.loss_user_indirect_total || 0 },
  { name: of.level_team_zn || '0', count: of.user_team_total || 0, lost: of.loss_user_team_total || 0 },
]
