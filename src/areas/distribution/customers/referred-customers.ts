import type { CustomerCounts } from '@/server/customer'

/**
 * The customers whom a member referred, those referred by them, and the whole team: the mall's name for each group, its
 * size, and how many were lost. What is missing shows as 0.
 */
export const referredCustomers = (counts: CustomerCounts) => [
  { name: counts.level1_zn || '0', count: counts.user_direct_total || 0, lost: counts.loss_user_direct_total || 0 },
  { name: counts.level2_zn || '0', count: counts.user_indirect_total || 0, lost: counts.loss_user_indirect_total || 0 },
  { name: counts.level_team_zn || '0', count: counts.user_team_total || 0, lost: counts.loss_user_team_total || 0 },
]
