import { cover } from '@/shell/cover'
import { choosePlace, type Place } from '@/shell/location'
import { type Region, regionTree } from './regions'

export interface PlaceRegion {
  /** Province, city, district. Empty if the place is in no known region. */
  region: Region[]
  /** The rest of the address. */
  detail: string
}

const ENDING = /(省|市|(壮族|回族|维吾尔)?自治区|特别行政区)$/

/** What follows a region's name in an address. People write it short, such as 广东, or leave it out. */
const textsAfter = (text: string, name: string) =>
  [name, name.replace(ENDING, ''), ''].filter(part => text.startsWith(part)).map(part => text.slice(part.length))

/** The ways in which an address can begin with one of the regions. The last part is always written in full. */
function waysDown(regions: Region[], text: string): PlaceRegion[] {
  return regions.flatMap(region => {
    const { name, children } = region
    if (!children?.length) return text.startsWith(name) ? { region: [region], detail: text.slice(name.length) } : []
    return textsAfter(text, name)
      .flatMap(rest => waysDown(children, rest))
      .map(way => ({ ...way, region: [region, ...way.region] }))
  })
}

/** Removes the blanks of a text, except between two numbers or words: a house and its flat. */
const joined = (text: string) => text.replace(/\s+/g, ' ').replace(/\B | \B/g, '')

/** Finds an address in the mall's list of regions. Without the list, the region is unknown. */
export async function regionOf({ address, name }: Pick<Place, 'address' | 'name'>): Promise<PlaceRegion> {
  const text = joined(address)
  const regions = await regionTree()
    .finally(cover())
    .catch(() => [])
  const ways = waysDown(regions, text)
    // Only a city is clear without its province: 东区 may be a part of an estate, and 中山市场 is a market.
    .filter(({ region }) => !text.startsWith(region.at(-1)!.name) || /^[^区]+市(?!场)/.test(text))
    .sort((one, other) => one.detail.length - other.detail.length)
  const best = ways[0]
  // 鼓楼区 is in two cities of 江苏省.
  const isClear = ways.every(way => way.detail !== best!.detail || way.region.at(-2) === best!.region.at(-2))
  const { region, detail } = best && isClear ? best : { region: [], detail: text }
  return { region, detail: address.includes(name) ? detail : joined(`${detail} ${name}`) }
}

/** Lets the user choose a place on the map, and finds its region. Undefined if cancelled. */
export async function chooseRegion(): Promise<PlaceRegion | undefined> {
  const place = await choosePlace()
  return place && regionOf(place)
}
