import { choosePlace, type Place } from '@/shell/location'
import { getAddrInfo } from '@/shell/place-address'
import { type Region, regionTree } from './regions'

export interface PlaceRegion {
  /** From the province down; empty when the place lies in no known region. */
  region: Region[]
  detail: string
}

/** Finds regions by their names, from the province down; none unless all are known. */
export async function regionsNamed(names: string[]): Promise<Region[]> {
  const regions: Region[] = []
  let level = await regionTree()
  for (const name of names) {
    // Some cities have no districts.
    if (!level.length) break
    const found = level.find(one => one.name === name)
    if (!found) return []
    regions.push(found)
    level = found.children ?? []
  }
  return regions
}

/** The province, city and district that a place on the map lies in. */
export async function regionOf(place: Place): Promise<PlaceRegion> {
  const { REGION_PROVINCE, REGION_CITY, REGION_COUNTRY, ADDRESS } = getAddrInfo(place)
  const region = await regionsNamed([REGION_PROVINCE, REGION_CITY, REGION_COUNTRY])
  return { region, detail: region.length ? ADDRESS : '' }
}

/** Lets the user mark a place on a map, and finds its region; undefined when they give up. */
export async function chooseRegion(): Promise<PlaceRegion | undefined> {
  const place = await choosePlace()
  return place && regionOf(place)
}
