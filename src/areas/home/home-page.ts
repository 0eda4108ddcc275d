import type { Page } from '@/shell/page'
import HomePage from './HomePage.vue'

/** The first page of all, there with the app itself. */
export const page: Page = {
  window: { title: '首页', bar: 'own', refresh: true, bottom: 50, texts: ['scene', 'live'] },
  component: HomePage,
  load: async () => ({ default: HomePage }),
}
