import { choosePlace, type Place } from '@/shell/location'
import { getAddrInfo } from '@/shell/place-address'
import { type Region, regionTree } from './regions'

export interface PlaceRegion {
  /** Province, city, district. Empty if the place is in no known region. */
  region: Region[]
  detail: string
}

/** Names under which region lists group districts that belong to no city, such as the counties of 重庆市. */
const GROUP = /^(市辖区|县)$|直辖/

/** Finds regions by name: province, city, district. Empty unless all are found. */
export async function findRegions([provinceName, cityName, districtName]: string[]): Promise<Region[]> {
  // Many people write an address without its province.
  const province = (await regionTree()).find(({ name, children }) =>
    provinceName ? name === provinceName : children?.some(city => city.name === cityName),
  )
  if (!province) return []
  const cities = province.children ?? []
  if (!cities.length) return [province]
  const city = cities.find(({ name }) => name === cityName)
  // Some cities have no districts.
  if (city && !city.children?.length) return [province, city]
  for (const parent of cities.filter(({ name }) => name === cityName || GROUP.test(name))) {
    const district = parent.children?.find(({ name }) => name === (districtName || cityName))
    if (district) return [province, parent, district]
  }
  return []
}

/** The province, city and district of a place on the map. */
export async function regionOf(place: Place): Promise<PlaceRegion> {
  const { REGION_PROVINCE, REGION_CITY, REGION_COUNTRY: district, ADDRESS } = getAddrInfo(place)
  const region = await findRegions([REGION_PROVINCE, REGION_CITY, district])
  return { region, detail: region.length ? ADDRESS : '' }
}

/** Lets the user choose a place on the map, and finds its region. Undefined if cancelled. */
export async function chooseRegion(): Promise<PlaceRegion | undefined> {
  const place = await choosePlace()
  return place && regionOf(place)
}
