import type { Page } from '@/shell/page'
import HomePage from './HomePage.vue'

/** The home page, which is part of the app's first script. */
export const page: Page = {
  window: { title: '首页', titleBar: 'own', pullToRefresh: true, loadMoreAt: 'end', linkTexts: ['scene', 'live'] },
  component: HomePage,
  load: async () => ({ default: HomePage }),
}
