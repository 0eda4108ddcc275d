import { luckyGroup } from '@/server/lucky-group'
import { get } from '@/session/request'
import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'

/** The draws that members pay for together. */
export const groupPages = {
  'plugins/luckyGroup/index/index': page(
    { title: '首页', bar: '#DB0505', refresh: true },
    () => import('./group/MemberHomePage.vue'),
  ),
  'plugins/luckyGroup/group/index': page(
    { title: '幸运拼团', bar: '#DB0505', refresh: true },
    () => import('./group/ZonePage.vue'),
  ),
  'plugins/luckyGroup/group/clouds_list': page(
    { bar: '#DB0505', texts: ['title'] },
    () => import('./group/CategoryPage.vue'),
  ),
  'plugins/luckyGroup/group/specialZone': page({ title: '专区' }, () => import('./group/SpecialZonePage.vue')),
  'plugins/luckyGroup/group/rule': page({ title: '描述' }, () => import('@/families/TextPage.vue'), {
    load: async () => [{ html: (await get(luckyGroup.getRule)).desc }],
  }),
} satisfies PageTable
