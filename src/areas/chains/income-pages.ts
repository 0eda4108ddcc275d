import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'
import { incomeRecord } from './selling/income-record'

/** Income and statistics of organisers. */
export const incomePages = {
  'plugins3/Solitaire/income_my/index': page({ title: '我的收益' }, () => import('./selling/ChainIncomePage.vue')),
  'plugins3/Solitaire/income/index': page({ title: '收益明细' }, () => import('./selling/IncomeLedger.vue')),
  'plugins3/Solitaire/earnings/index': page({ title: '我的收益' }, () => import('@/families/DetailsPage.vue'), {
    load: incomeRecord,
  }),
  'plugins3/Solitaire/dataCenter/index': page({ title: '数据中心' }, () => import('./selling/FiguresPage.vue')),
} satisfies PageTable
