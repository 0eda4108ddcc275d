import { bargainApi } from '@/server/bargain'
import { askMall } from '@/session/request'
import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'

/** Bargains (砍价): friends cut the price of goods. */
export const bargainPages = {
  'plugins2/bargain/index': page({ title: '砍价活动', loadMoreAt: 'end' }, () => import('./bargains/BargainsPage.vue')),
  'plugins2/bargain/goodsDetail': page(
    { title: '商品详情', titleBar: 'own', linkTexts: ['scene'], login: 'optional' },
    () => import('./bargains/BargainGoodsPage.vue'),
  ),
  'plugins2/bargain/joinBargain': page(
    { title: '砍价', pullToRefresh: true, loadMoreAt: 'end' },
    () => import('./bargains/BargainPage.vue'),
  ),
  'plugins2/bargain/submit': page({ title: '提交订单' }, () => import('@/families/OrderForm.vue'), {
    preview: fields => askMall(bargainApi.preview, fields),
    async submit(fields, { jump_url = '', uid = '' }, settle) {
      const { token, queue_id, order_id } = await settle(bargainApi.submit, {
        ...fields,
        // Bargains never come with courses.
        course_data: { activity_id: 0, course_list: [] },
      })
      return ['pages/order/pay', { token, queue_id, jump_url, uid, order_id }]
    },
  }),
  'plugins2/bargain/bargainRule': page({ title: '砍价规则' }, () => import('@/families/TextPage.vue'), {
    load: async () => [{ plain: (await askMall(bargainApi.settings)).rule }],
  }),
} satisfies PageTable
