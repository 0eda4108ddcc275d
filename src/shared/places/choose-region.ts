import { choosePlace } from '@/shell/location'
import { getAddrInfo } from '@/shell/place-address'
import { type Region, regionTree } from './regions'

export interface PlaceRegion {
  /** From the province down; empty when the place lies in no known region. */
  region: Region[]
  detail: string
}

/** Lets the user mark a place on a map, and finds its province, city and district; undefined when they give up. */
export async function chooseRegion(): Promise<PlaceRegion | undefined> {
  const place = await choosePlace()
  if (!place) return undefined
  const { REGION_PROVINCE, REGION_CITY, REGION_COUNTRY, ADDRESS } = getAddrInfo(place)
  const region: Region[] = []
  let level = await regionTree()
  for (const name of [REGION_PROVINCE, REGION_CITY, REGION_COUNTRY]) {
    // Some cities have no districts.
    if (!level.length) break
    const found = level.find(one => one.name === name)
    if (!found) return { region: [], detail: '' }
    region.push(found)
    level = found.children ?? []
  }
  return { region, detail: ADDRESS }
}
