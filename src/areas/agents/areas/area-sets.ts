import { type AreaAgent, areaAgentApi, type AreaEntries, consumptionAreaApi } from '@/server/area-agent'
import { get } from '@/session/request'
import type { PagePath } from '@/shell/page-path'

/** A level of agent. */
export interface AreaLevel {
  /** The programme's number for this level. */
  level: number
  name: string
  /** The kind of area: 1 province, 2 city, 3 district, 4 town, 5 street. */
  depth: number
}

/** Agents get commissions for orders from their area. The two programmes differ in these values. */
export interface AreaSet {
  api: AreaEntries
  levels: () => Promise<AreaLevel[]>
  /** The form's `level` for a province. Lower levels count up from it. */
  provinceInForm: 0 | 1
  /** The highest `level` that the entry for regions takes. */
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

/** The member's record as an agent. It may be missing for others. */
export const askAgent = async ({ api }: AreaSet, agent_id?: string): Promise<Partial<AreaAgent>> =>
  (await get(api.info, { agent_id })).info || {}

/** Undefined until the names are loaded. */
export const levelName = (levels: AreaLevel[] | undefined, level: number | string | undefined) =>
  levels && (levels.find(one => one.level === Number(level))?.name ?? '暂无')

/** The form's `level` for an area of this depth. */
export const levelInForm = ({ provinceInForm }: AreaSet, depth: number) => depth - 1 + provinceInForm
