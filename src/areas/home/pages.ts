import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'
import { page as homePage } from './home-page'

export default {
  'view/index/index': page({ titleBar: 'own', linkTexts: ['scene', 'live'] }, () => import('./EntryPage.vue')),
  'pages/index/index': homePage,
  'pages/diy/diy': page({}, () => import('./DiyPage.vue'), { nameAsTitle: true }),
  'pages/diy/diy_details': page({}, () => import('./DiyPage.vue')),
  'pages/index/webView': page(
    // The blank title hides the mall's name until the web page's own title is known.
    { title: ' ', pullToRefresh: true, loadMoreAt: 'end', noScroll: true, linkTexts: ['url'], clientTexts: ['title'] },
    () => import('@/families/WebView.vue'),
  ),
} satisfies PageTable
