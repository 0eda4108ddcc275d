import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'
import { page as homePage } from './home-page'

export default {
  'view/index/index': page({ bar: 'own', texts: ['scene', 'live'] }, () => import('./EntryPage.vue')),
  'pages/index/index': homePage,
  'pages/diy/diy': page({}, () => import('./DiyPage.vue'), { titled: true }),
  'pages/diy/diy_details': page({}, () => import('./DiyPage.vue')),
  'pages/index/webView': page(
    { title: ' ', refresh: true, bottom: 50, still: true, texts: ['url'], own: ['title'] },
    () => import('@/families/WebView.vue'),
  ),
} satisfies PageTable
