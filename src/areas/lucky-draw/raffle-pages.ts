import { raffleApi } from '@/server/raffle'
import { askMall } from '@/session/request'
import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'

/** 免费夺宝: members buy lucky codes with coins, and some codes win. */
export const rafflePages = {
  'loot/index/index': page(
    { title: '免费夺宝', titleBar: '#DB0505', loadMoreAt: 'end' },
    () => import('./raffle/RaffleHomePage.vue'),
  ),
  'loot/zone/zone': page(
    { title: '夺宝专区', titleBar: '#DB0505', pullToRefresh: true, loadMoreAt: 'end' },
    () => import('./raffle/RaffleZonePage.vue'),
  ),
  'loot/category/category': page(
    { title: '分类', loadMoreAt: 'end' },
    () => import('./raffle/RaffleCategoriesPage.vue'),
  ),
  'loot/detail/detail': page(
    { title: '活动详情', loadMoreAt: 'end', linkTexts: ['pid'] },
    () => import('./raffle/RafflePage.vue'),
  ),
  'loot/record/record': page(
    { title: '夺宝记录', titleBar: '#DB0505', pullToRefresh: true, loadMoreAt: 'end' },
    () => import('./raffle/RaffleRecordsPage.vue'),
  ),
  'loot/participationRecord/participationRecord': page(
    { title: '参与记录', pullToRefresh: true, loadMoreAt: 'end' },
    () => import('./raffle/ParticipantsPage.vue'),
  ),
  'loot/result/result': page(
    { title: '夺宝记录', titleBar: '#DB0505', loadMoreAt: 'end' },
    () => import('./raffle/ResultPage.vue'),
  ),
  'loot/lootCoin/lootCoin': page(
    { title: '哆币明细', pullToRefresh: true, loadMoreAt: 'end' },
    () => import('./raffle/CoinsPage.vue'),
  ),
  'loot/integral/integral': page(
    { titleBar: '#DB0505', pullToRefresh: true, loadMoreAt: 'end' },
    () => import('./raffle/RafflePointsPage.vue'),
  ),
  'loot/lootRule/lootRule': page({ title: '夺宝规则', loadMoreAt: 'end' }, () => import('./raffle/RulesPage.vue')),
  'loot/questions/questions': page({ title: '常见问题', loadMoreAt: 'end' }, () => import('@/families/TextPage.vue'), {
    load: async () => [{ html: (await askMall(raffleApi.settings)).basic?.common_problem }],
  }),
} satisfies PageTable
