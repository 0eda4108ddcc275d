import { change, endpoint, type PageOf } from './endpoint'

/** Where buyers of a chain pick up their products. */
export interface PickupPoint {
  id: number
  name: string
  province: string
  city: string
  county: string
  address: string
  linkman: string
  mobile: string
}

export const pickupPointApi = {
  list: endpoint<{ page?: number; keyword?: string }, PageOf<PickupPoint>>('plugin/relay/api/relay-pick-up/list'),
  detail: endpoint<{ id: number }, PickupPoint>('plugin/relay/api/relay-pick-up/detail'),
  /** Without an id it adds a point. The position isn't used. */
  save: change<Omit<PickupPoint, 'id'> & { id?: number; longitude: 0; latitude: 0 }>(
    'plugin/relay/api/relay-pick-up/edit',
  ),
  remove: change<{ id: number }>('plugin/relay/api/relay-pick-up/del'),
}
