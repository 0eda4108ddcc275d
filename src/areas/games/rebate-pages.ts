import { rebateApi } from '@/server/rebate'
import { askMall } from '@/session/request'
import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'

/** 推三返一: buyers get the price back when three friends buy the same goods. */
export const rebatePages = {
  'plugins4/rebate/index': page(
    { title: '推三返一', titleBar: '#EF5D1E', loadMoreAt: 'end' },
    () => import('./rebates/RebateHomePage.vue'),
  ),
  'plugins4/rebate/activity': page(
    { title: '我的活动', loadMoreAt: 'end' },
    () => import('./rebates/ParticipationsPage.vue'),
  ),
  'plugins4/rebate/rules': page({ title: '活动规则' }, () => import('@/families/TextPage.vue'), {
    load: async () => [{ html: await askMall(rebateApi.rules) }],
  }),
} satisfies PageTable
