import type { Address } from '@/server/address'

/** The whole address in one line. */
export const addressText = ({ province, city, district, town, detail }: Address) =>
  [province, city, district, town, detail].join('')
