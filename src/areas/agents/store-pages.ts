import type { Outcome } from '@/families/OutcomePage.vue'
import { ReviewStatus } from '@/server/review-status'
import { storeBonusApi } from '@/server/store-bonus'
import { askMall } from '@/session/request'
import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'
import { days, earnings, recommendedStores, sampleStores } from './dividends/lists'

const tablePage = () => import('./dividends/TablePage.vue')

/** The review of the member's application. */
async function loadReview(): Promise<Outcome> {
  const { status, title, content: text } = await askMall(storeBonusApi.application)
  if (status === ReviewStatus.inReview)
    return { icon: 'wait', title, text, buttons: [{ name: '返回首页', to: 'pages/index/index' }] }
  if (status === ReviewStatus.refused)
    return { icon: 'failed', title, text, buttons: [{ name: '重新填写', to: 'mch/dividend/information/index' }] }
  return { title, text }
}

export const storePages = {
  'mch/dividend/index': page({ title: '店铺分红' }, () => import('./dividends/DividendStorePage.vue')),
  'mch/dividend/settleIn/index': page({ title: '成为店铺代理' }, () => import('./dividends/StoreConditionsPage.vue')),
  'mch/dividend/information/index': page({ title: '填写申请资料' }, () => import('./dividends/StoreFormPage.vue')),
  // A refused application is shown here, too: 审核中 would say that it is still in review.
  'mch/dividend/review/index': page({ title: '店铺申请' }, () => import('@/families/OutcomePage.vue'), {
    outcome: loadReview,
  }),
  'mch/dividend/setting/index': page({ title: '设置' }, () => import('./dividends/StoreSettingsPage.vue')),
  'mch/dividend/businessData/index': page({ title: '营业数据' }, () => import('./dividends/BusinessPage.vue')),
  'mch/dividend/dataDetails/index': page({ title: '数据详情' }, () => import('./dividends/FigurePage.vue')),
  'mch/dividend/dataList/index': page({}, tablePage, days),
  'mch/dividend/dataList/recomm': page({}, tablePage, recommendedStores),
  'mch/dividend/bestsellers/index': page({ title: '畅销榜' }, () => import('./dividends/BestsellersPage.vue')),
  'mch/dividend/storeOrder/index': page(
    { title: '店铺订单', linkTexts: ['keyword'] },
    () => import('./dividends/DividendOrdersPage.vue'),
  ),
  'mch/dividend/myClient/index': page({ title: '我的客户' }, () => import('./dividends/StoreClientsPage.vue')),
  'mch/dividend/serviceShop/index': page({ title: '我的服务店铺' }, () => import('./dividends/ServiceStoresPage.vue')),
  'mch/dividend/profit/myMoney': page({ title: '我的收益' }, () => import('@/families/Ledger.vue'), earnings),
  'mch/dividend/profit/storeMoney': page({ title: '服务门店收益' }, () => import('./dividends/SampleEarningsPage.vue')),
  'mch/dividend/profit/mingxi': page({ title: '服务门店明细' }, tablePage, sampleStores),
  'mch/dividend/rule/index': page({ title: '规则说明' }, () => import('@/families/TextPage.vue'), {
    load: async () => [{ html: await askMall(storeBonusApi.rules) }],
  }),
} satisfies PageTable
