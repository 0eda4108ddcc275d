import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'
import { areaAgency, type AreaProgramme, consumerAgency } from './area-agents/area-programmes'
import { agentsOf, centreOf } from './area-agents/centre'

const programmePage = () => import('@/families/ProgrammePage.vue')

// The pages of a programme for area agents. The mall has two.
const centrePage = (programme: AreaProgramme) =>
  page({ title: '区域代理中心', titleBar: 'theme' }, programmePage, centreOf(programme))
const agentsPage = (programme: AreaProgramme) =>
  page({ title: '我的代理', titleBar: 'theme' }, programmePage, agentsOf(programme))
const formPage = (programme: AreaProgramme) =>
  page({ title: '申请区域代理', titleBar: 'theme' }, () => import('./area-agents/AreaFormPage.vue'), { programme })
const allRegionsPage = (programme: AreaProgramme) =>
  page({ title: '申请代理', titleBar: 'theme' }, () => import('./area-agents/AreaRegionsPage.vue'), { programme })
const recordsPage = (programme: AreaProgramme) =>
  page({ title: '我的区域', titleBar: 'theme' }, () => import('./area-agents/AreaRecordsPage.vue'), { programme })
const sentPage = ({ pages }: AreaProgramme) =>
  page(
    { title: '申请成功', titleBar: 'theme', proof: pages.ownApplications },
    () => import('@/families/OutcomePage.vue'),
    {
      outcome: () => ({
        icon: 'done',
        title: '已提交审核，请等待平台审核',
        buttons: [{ name: '返回', to: pages.ownApplications }],
      }),
    },
  )

export const areaAgentPages = {
  'plugins/extensions/area/index': page(
    { title: '区域代理中心', titleBar: 'theme', branded: true },
    () => import('./area-agents/OlderAreaPage.vue'),
  ),
  'plugins/extensions/area2/index': centrePage(areaAgency),
  'plugins/extensions/area2/applicationForAgency/applicationForAgency': formPage(areaAgency),
  'plugins/extensions/area2/applySuccess/applySuccess': sentPage(areaAgency),
  'plugins/extensions/area2/myArea/myArea': allRegionsPage(areaAgency),
  'plugins/extensions/area2/myAgent/myAgent': agentsPage(areaAgency),
  'plugins/extensions/area2/auditList/auditList': recordsPage(areaAgency),
  'protect/consumer/area2/index': centrePage(consumerAgency),
  'protect/consumer/area2/applicationForAgency/applicationForAgency': formPage(consumerAgency),
  'protect/consumer/area2/applySuccess/applySuccess': sentPage(consumerAgency),
  'protect/consumer/area2/myArea/myArea': allRegionsPage(consumerAgency),
  'protect/consumer/area2/myAgent/myAgent': agentsPage(consumerAgency),
  'protect/consumer/area2/auditList/auditList': recordsPage(consumerAgency),
} satisfies PageTable
