import { type AreaAgent, areaAgentApi, AreaDepth, type AreaEntries, consumptionAreaApi } from '@/server/area-agent'
import { askMall } from '@/session/request'
import type { PagePath } from '@/shell/page-path'

/** A level of agent. */
export interface AreaLevel {
  /** The programme's number for this level. */
  level: number
  name: string
  /** The kind of area, an `AreaDepth`: 1 province, 2 city, 3 district, 4 town, 5 street. */
  depth: number
}

/** A programme whose agents get commissions for orders from their area. The mall has two. */
export interface AreaProgramme {
  api: AreaEntries
  levels: () => Promise<AreaLevel[]>
  /** `level` in the address of the form, for a province. The levels below count up from it. */
  provinceInAddress: 0 | 1
  /** The highest `level` that `api.regions` takes, an `AreaDepth`. */
  maxRegionsLevel: number
  pages: Record<'centre' | 'form' | 'sent' | 'regions' | 'agents' | 'ownApplications', PagePath>
}

const pagesIn = (folder: 'plugins/extensions/area2' | 'protect/consumer/area2') =>
  ({
    centre: `${folder}/index`,
    form: `${folder}/applicationForAgency/applicationForAgency`,
    sent: `${folder}/applySuccess/applySuccess`,
    regions: `${folder}/myArea/myArea`,
    agents: `${folder}/myAgent/myAgent`,
    ownApplications: `${folder}/auditList/auditList`,
  }) as const

export const areaAgency: AreaProgramme = {
  api: areaAgentApi,
  levels: async () => [
    { level: 4, name: '省代', depth: AreaDepth.province },
    { level: 3, name: '市代', depth: AreaDepth.city },
    { level: 2, name: '区代', depth: AreaDepth.district },
    { level: 1, name: '镇代', depth: AreaDepth.town },
  ],
  provinceInAddress: 0,
  maxRegionsLevel: AreaDepth.district,
  pages: pagesIn('plugins/extensions/area2'),
}

export const consumerAgency: AreaProgramme = {
  api: consumptionAreaApi,
  levels: async () =>
    // Its numbers for levels are those of `AreaDepth`.
    ((await askMall(consumptionAreaApi.levels)) || []).map(({ level, name }) => ({ level, name, depth: level })),
  provinceInAddress: 1,
  maxRegionsLevel: AreaDepth.street,
  pages: pagesIn('protect/consumer/area2'),
}

/** The member's record as an agent; `agent_id` chooses one of their areas. Empty for members who aren't agents. */
export const askAgent = async ({ api }: AreaProgramme, agent_id?: string): Promise<Partial<AreaAgent>> =>
  (await askMall(api.info, { agent_id }))?.info || {}

/** A level's name. Undefined until the levels are loaded. */
export const levelName = (levels: AreaLevel[] | undefined, level: number | string | undefined) =>
  levels && (levels.find(known => known.level === Number(level))?.name ?? '暂无')

/** `level` in the address of the form, for an area of the given depth. */
export const levelInAddress = ({ provinceInAddress }: AreaProgramme, depth: number) => depth - 1 + provinceInAddress
