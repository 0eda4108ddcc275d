import type { Address } from '@/server/address'

type Place = Pick<Address, 'province' | 'city' | 'district' | 'town' | 'detail'>

/** The whole address in one line. */
export const addressText = ({ province, city, district, town, detail }: Place) =>
  [province, city, district, town, detail].filter(Boolean).join('')
