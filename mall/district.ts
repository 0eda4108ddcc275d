import { areaList } from '@vant/area-data'
import { addressInfo, districtApi, type RegionNode, type Town } from '../src/server/district.ts'
import { answer } from './answer.ts'

const { province_list, city_list, county_list } = areaList

/** Cities without districts: towns come directly below them. */
const UNDIVIDED = ['4419', '4420', '4604', '6202']

/** Regions of one level. Their ids follow that of the region above them, and differ from it by less than `size`. */
const nodesOf = (level: RegionNode['level'], names: Record<string, string>, size = 0) =>
  Object.entries(names).map(([code, name]): RegionNode => {
    const id = Number(code)
    return { id, name, level, parent_id: size && id - (id % size) }
  })

export const regions = [
  ...nodesOf('province', province_list),
  ...nodesOf('city', city_list, 10_000),
  ...nodesOf('district', county_list, 100).filter(({ id }) => !UNDIVIDED.includes(String(id).slice(0, 4))),
]

answer(addressInfo, () => regions)

export const regionName = (id: number | string) => regions.find(region => region.id === Number(id))?.name ?? ''

export const townsOf = (district_id: number | string): Town[] =>
  regions.some(({ id, level }) => id === Number(district_id) && level === 'district')
    ? ['城东街道', '城西街道', '新桥街道', '湖滨街道', '青山镇', '临江镇'].map((name, at) => ({
        id: Number(district_id) * 1000 + at + 1,
        name,
      }))
    : []

answer(districtApi.towns, ({ district_id }) => townsOf(district_id))
