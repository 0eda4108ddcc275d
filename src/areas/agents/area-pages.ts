import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'
import { areaAgency, type AreaSet, consumerAgency } from './areas/area-sets'
import { agentsOf, centreOf } from './areas/centre'

const programme = () => import('@/families/ProgrammePage.vue')
const outcome = () => import('@/families/OutcomePage.vue')
const areaForm = () => import('./areas/AreaFormPage.vue')
const areaRecords = () => import('./areas/AreaRecordsPage.vue')
const areaRegions = () => import('./areas/AreaRegionsPage.vue')

const sent = ({ pages }: AreaSet) => ({
  outcome: () => ({
    icon: 'done' as const,
    title: '已提交审核，请等待平台审核',
    buttons: [{ name: '返回', to: pages.records }],
  }),
})

/** Agents for areas. */
export const areaPages = {
  'plugins/extensions/area/index': page(
    { title: '区域代理中心', bar: 'theme' },
    () => import('./areas/OlderAreaPage.vue'),
  ),
  'plugins/extensions/area2/index': page({ title: '区域代理中心', bar: 'theme' }, programme, centreOf(areaAgency)),
  'plugins/extensions/area2/applicationForAgency/applicationForAgency': page(
    { title: '申请区域代理', bar: 'theme' },
    areaForm,
    { set: areaAgency },
  ),
  'plugins/extensions/area2/applySuccess/applySuccess': page(
    { title: '申请成功', bar: 'theme' },
    outcome,
    sent(areaAgency),
  ),
  'plugins/extensions/area2/myArea/myArea': page({ title: '申请代理', bar: 'theme' }, areaRegions, { set: areaAgency }),
  'plugins/extensions/area2/myAgent/myAgent': page(
    { title: '我的代理', bar: 'theme' },
    programme,
    agentsOf(areaAgency),
  ),
  'plugins/extensions/area2/auditList/auditList': page({ title: '我的区域', bar: 'theme' }, areaRecords, {
    set: areaAgency,
  }),
  'protect/consumer/area2/index': page({ title: '区域代理中心', bar: 'theme' }, programme, centreOf(consumerAgency)),
  'protect/consumer/area2/applicationForAgency/applicationForAgency': page(
    { title: '申请区域代理', bar: 'theme' },
    areaForm,
    { set: consumerAgency },
  ),
  'protect/consumer/area2/applySuccess/applySuccess': page(
    { title: '申请成功', bar: 'theme' },
    outcome,
    sent(consumerAgency),
  ),
  'protect/consumer/area2/myArea/myArea': page({ title: '申请代理', bar: 'theme' }, areaRegions, {
    set: consumerAgency,
  }),
  'protect/consumer/area2/myAgent/myAgent': page(
    { title: '我的代理', bar: 'theme' },
    programme,
    agentsOf(consumerAgency),
  ),
  'protect/consumer/area2/auditList/auditList': page({ title: '我的区域', bar: 'theme' }, areaRecords, {
    set: consumerAgency,
  }),
} satisfies PageTable
