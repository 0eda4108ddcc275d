import { endpoint, posted } from './endpoint'

/** A province, city or district. The mall sends them as one flat list. */
export interface RegionNode {
  id: number
  name: string
  level: 'province' | 'city' | 'district'
  parent_id: number
}

export interface Town {
  id: number
  name: string
}

/** All provinces, cities and districts. */
export const addressInfo = posted<void, RegionNode[]>('api/user/address-info')

export const districtApi = {
  /** Real malls send the towns as `list` beside `data`. */
  towns: endpoint<{ district_id: number | string }, Town[]>('district/town-list'),
}
