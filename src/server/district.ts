import { endpoint } from './endpoint'

/** One entry of the flat list of provinces, cities and districts. */
export interface RegionNode {
  id: number
  name: string
  level: 'province' | 'city' | 'district'
  /** A city's province, a district's city. */
  parent_id: number
}

export interface Town {
  id: number
  name: string
}

/** The whole list; it belongs to the mall's group "user". */
export const addressInfo = endpoint<void, RegionNode[]>('api/user/address-info')

export const districtApi = {
  /** The real mall puts the towns beside `data`, as `list`. */
  towns: endpoint<{ district_id: number | string }, Town[]>('district/town-list'),
}
