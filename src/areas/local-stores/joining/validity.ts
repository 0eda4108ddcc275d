import { type StoreJoinState, StoreStatus, ValidityType } from '@/server/store'

export const ENDLESS = '无限期'

/** The end of the store's validity, as text. */
export function endOf({ status, validity_type, validity_end }: StoreJoinState) {
  if (status === StoreStatus.expired) return '已过期'
  return validity_type === ValidityType.endless ? ENDLESS : (validity_end ?? '')
}
