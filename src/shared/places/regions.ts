import { addressInfo, districtApi, type RegionNode, type Town } from '@/server/district'
import { askMall, type Envelope, Refused, request } from '@/session/request'

/** A province, city or district with its parts. */
export interface Region {
  id: number
  name: string
  children?: Region[]
}

function treeOf(list: RegionNode[]): Region[] {
  const regions = new Map(list.map(({ id, name }) => [id, { id, name, children: [] as Region[] }]))
  for (const { id, level, parent_id } of list)
    if (level !== 'province') regions.get(parent_id)?.children.push(regions.get(id)!)
  return list.filter(({ level }) => level === 'province').map(({ id }) => regions.get(id)!)
}

let tree: Promise<Region[]> | undefined

/** All provinces with their cities and districts. Loaded once. */
export const regionTree = () =>
  (tree ??= askMall(addressInfo).then(treeOf, (error: unknown) => {
    tree = undefined
    throw error
  }))

type TownReply = Envelope<Town[]> & { list?: Town[] }

/** The towns and streets of a district. */
export async function townsOf(district_id: number | string): Promise<Town[]> {
  const reply: TownReply = await request(districtApi.towns, { district_id }, { loading: true })
  if (reply.code !== 0) throw new Refused(reply)
  return reply.list ?? reply.data ?? []
}
