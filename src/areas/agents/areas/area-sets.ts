import { type AreaAgent, areaAgentApi, type AreaEntries, consumptionAreaApi } from '@/server/area-agent'
import { get } from '@/session/request'
import type { PagePath } from '@/shell/page-path'

/** An identity that a member can have in a set. */
export interface AreaLevel {
  /** The set's own number for it. */
  level: number
  name: string
  /** What they look after: 1 a province, 2 a city, 3 a district, 4 a town, 5 a street. */
  depth: number
}

/** Agents earn with whatever is bought in their area. There are two such programmes; this is all they differ in. */
export interface AreaSet {
  api: AreaEntries
  levels: () => Promise<AreaLevel[]>
  /** The `level` with which the form opens for whoever wants a province; the others follow it. */
  provinceInForm: 0 | 1
  /** The mall is asked for regions down to here. */
  deepestRegion: 3 | 5
  pages: Record<'centre' | 'form' | 'sent' | 'regions' | 'agents' | 'records', PagePath>
}

const pagesIn = (folder: 'plugins/extensions/area2' | 'protect/consumer/area2') =>
  ({
    centre: `${folder}/index`,
    form: `${folder}/applicationForAgency/applicationForAgency`,
    sent: `${folder}/applySuccess/applySuccess`,
    regions: `${folder}/myArea/myArea`,
    agents: `${folder}/myAgent/myAgent`,
    records: `${folder}/auditList/auditList`,
  }) as const

export const areaAgency: AreaSet = {
  api: areaAgentApi,
  levels: async () => ['省代', '市代', '区代', '镇代'].map((name, at) => ({ level: 4 - at, name, depth: at + 1 })),
  provinceInForm: 0,
  deepestRegion: 3,
  pages: pagesIn('plugins/extensions/area2'),
}

export const consumerAgency: AreaSet = {
  api: consumptionAreaApi,
  levels: async () =>
    ((await get(consumptionAreaApi.levels)) || []).map(({ level, name }) => ({
      level,
      name,
      depth: level,
    })),
  provinceInForm: 1,
  deepestRegion: 5,
  pages: pagesIn('protect/consumer/area2'),
}

/** How a member stands in a set. Who is no agent yet may have no record. */
export const askAgent = async ({ api }: AreaSet, agent_id?: string): Promise<Partial<AreaAgent>> =>
  (await get(api.info, { agent_id })).info || {}

/** Nothing while the names aren't known. */
export const levelName = (levels: AreaLevel[] | undefined, level: number | string | undefined) =>
  levels && (levels.find(one => one.level === Number(level))?.name ?? '暂无')

/** What the form is opened with for an identity of this depth. */
export const levelInForm = ({ provinceInForm }: AreaSet, depth: number) => depth - 1 + provinceInForm
