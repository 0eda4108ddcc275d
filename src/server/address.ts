/** A delivery address of the member. */
export interface Address {
  id: number
  name: string
  mobile: string
  province_id: number
  province: string
  city_id: number
  city: string
  district_id: number
  district: string
  town_id: number
  town: string
  detail: string
  is_default: number
  /** The whole address as one text. In lists only. */
  user_address?: string
}
