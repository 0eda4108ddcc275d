import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'
import { areaAgency, type AreaProgramme, consumerAgency } from './areas/area-programmes'
import { agentsOf, centreOf } from './areas/centre'

const programmePage = () => import('@/families/ProgrammePage.vue')

/** Pages that both programmes have. */
const centre = (programme: AreaProgramme) =>
  page({ title: '区域代理中心', bar: 'theme' }, programmePage, centreOf(programme))
const agents = (programme: AreaProgramme) =>
  page({ title: '我的代理', bar: 'theme' }, programmePage, agentsOf(programme))
const form = (programme: AreaProgramme) =>
  page({ title: '申请区域代理', bar: 'theme' }, () => import('./areas/AreaFormPage.vue'), { programme })
const regions = (programme: AreaProgramme) =>
  page({ title: '申请代理', bar: 'theme' }, () => import('./areas/AreaRegionsPage.vue'), { programme })
const records = (programme: AreaProgramme) =>
  page({ title: '我的区域', bar: 'theme' }, () => import('./areas/AreaRecordsPage.vue'), { programme })
const sent = ({ pages }: AreaProgramme) =>
  page({ title: '申请成功', bar: 'theme', proof: pages.records }, () => import('@/families/OutcomePage.vue'), {
    outcome: () => ({
      icon: 'done',
      title: '已提交审核，请等待平台审核',
      buttons: [{ name: '返回', to: pages.records }],
    }),
  })

export const areaPages = {
  'plugins/extensions/area/index': page(
    { title: '区域代理中心', bar: 'theme', branded: true },
    () => import('./areas/OlderAreaPage.vue'),
  ),
  'plugins/extensions/area2/index': centre(areaAgency),
  'plugins/extensions/area2/applicationForAgency/applicationForAgency': form(areaAgency),
  'plugins/extensions/area2/applySuccess/applySuccess': sent(areaAgency),
  'plugins/extensions/area2/myArea/myArea': regions(areaAgency),
  'plugins/extensions/area2/myAgent/myAgent': agents(areaAgency),
  'plugins/extensions/area2/auditList/auditList': records(areaAgency),
  'protect/consumer/area2/index': centre(consumerAgency),
  'protect/consumer/area2/applicationForAgency/applicationForAgency': form(consumerAgency),
  'protect/consumer/area2/applySuccess/applySuccess': sent(consumerAgency),
  'protect/consumer/area2/myArea/myArea': regions(consumerAgency),
  'protect/consumer/area2/myAgent/myAgent': agents(consumerAgency),
  'protect/consumer/area2/auditList/auditList': records(consumerAgency),
} satisfies PageTable
