import type { Amount } from '@/server/endpoint'

/** Free places in a team. `limit`: the most members it may have; -1: no limit. */
export const placesLeft = (limit: Amount | undefined, members: number) =>
  Number(limit) < 0 ? Infinity : Number(limit) - members
