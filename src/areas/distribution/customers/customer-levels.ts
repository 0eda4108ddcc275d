import type { CustomerCounts } from '@/server/customer'

/** The number of customers on each level, and how many of them were lost. */
export const customerLevels = (of: CustomerCounts) => [
  { name: of.level1_zn || '0', count: of.user_direct_total || 0, lost: of.loss_user_direct_total || 0 },
  { name: of.level2_zn || '0', count: of.user_indirect_total || 0, lost: of.loss_user_indirect_total || 0 },
  { name: of.level_team_zn || '0', count: of.user_team_total || 0, lost: of.loss_user_team_total || 0 },
]
