import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'

export const writingPages = {
  'plugins3/Solitaire/point/index': page({ title: '自提点', refresh: true }, () => import('./writing/PointsPage.vue'), {
    chooses: true,
  }),
  'plugins3/Solitaire/point_my/index': page(
    { title: '我的自提点', refresh: true },
    () => import('./writing/PointsPage.vue'),
  ),
  'plugins3/Solitaire/point_add/index': page({ title: '添加自提点' }, () => import('./writing/PointFormPage.vue')),
} satisfies PageTable
