import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'
import { areaAgency, type AreaProgramme, consumerAgency } from './areas/area-programmes'
import { agentsOf, centreOf } from './areas/centre'

const programmePage = () => import('@/families/ProgrammePage.vue')

// The pages of an area programme. The mall has two such programmes.
const centrePage = (programme: AreaProgramme) =>
  page({ title: '区域代理中心', titleBar: 'theme' }, programmePage, centreOf(programme))
const agentsPage = (programme: AreaProgramme) =>
  page({ title: '我的代理', titleBar: 'theme' }, programmePage, agentsOf(programme))
const formPage = (programme: AreaProgramme) =>
  page({ title: '申请区域代理', titleBar: 'theme' }, () => import('./areas/AreaFormPage.vue'), { programme })
const regionsPage = (programme: AreaProgramme) =>
  page({ title: '申请代理', titleBar: 'theme' }, () => import('./areas/AreaRegionsPage.vue'), { programme })
const recordsPage = (programme: AreaProgramme) =>
  page({ title: '我的区域', titleBar: 'theme' }, () => import('./areas/AreaRecordsPage.vue'), { programme })
const sentPage = ({ pages }: AreaProgramme) =>
  page({ title: '申请成功', titleBar: 'theme', proof: pages.records }, () => import('@/families/OutcomePage.vue'), {
    outcome: () => ({
      icon: 'done',
      title: '已提交审核，请等待平台审核',
      buttons: [{ name: '返回', to: pages.records }],
    }),
  })

export const areaPages = {
  'plugins/extensions/area/index': page(
    { title: '区域代理中心', titleBar: 'theme', branded: true },
    () => import('./areas/OlderAreaPage.vue'),
  ),
  'plugins/extensions/area2/index': centrePage(areaAgency),
  'plugins/extensions/area2/applicationForAgency/applicationForAgency': formPage(areaAgency),
  'plugins/extensions/area2/applySuccess/applySuccess': sentPage(areaAgency),
  'plugins/extensions/area2/myArea/myArea': regionsPage(areaAgency),
  'plugins/extensions/area2/myAgent/myAgent': agentsPage(areaAgency),
  'plugins/extensions/area2/auditList/auditList': recordsPage(areaAgency),
  'protect/consumer/area2/index': centrePage(consumerAgency),
  'protect/consumer/area2/applicationForAgency/applicationForAgency': formPage(consumerAgency),
  'protect/consumer/area2/applySuccess/applySuccess': sentPage(consumerAgency),
  'protect/consumer/area2/myArea/myArea': regionsPage(consumerAgency),
  'protect/consumer/area2/myAgent/myAgent': agentsPage(consumerAgency),
  'protect/consumer/area2/auditList/auditList': recordsPage(consumerAgency),
} satisfies PageTable
