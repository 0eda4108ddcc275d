import { choosePlace, type Place } from '@/shell/location'
import { getAddrInfo } from '@/shell/place-address'
import { type Region, regionTree } from './regions'

export interface PlaceRegion {
  /** Province, city, district. Empty if the place is in no known region. */
  region: Region[]
  detail: string
}

/** Finds regions by name: province, city, district. Empty unless all are found. */
export async function findRegions(names: string[]): Promise<Region[]> {
  const regions: Region[] = []
  let level = await regionTree()
  for (const name of names) {
    // Some cities have no districts.
    if (!level.length) break
    const found = level.find(region => region.name === name)
    if (!found) return []
    regions.push(found)
    level = found.children ?? []
  }
  return regions
}

/** The province, city and district of a place on the map. */
export async function regionOf(place: Place): Promise<PlaceRegion> {
  const { REGION_PROVINCE, REGION_CITY, REGION_COUNTRY, ADDRESS } = getAddrInfo(place)
  const region = await findRegions([REGION_PROVINCE, REGION_CITY, REGION_COUNTRY])
  return { region, detail: region.length ? ADDRESS : '' }
}

/** Lets the user choose a place on the map, and finds its region. Undefined if cancelled. */
export async function chooseRegion(): Promise<PlaceRegion | undefined> {
  const place = await choosePlace()
  return place && regionOf(place)
}
