import { groupBuyApi } from '@/server/group-buy'
import { storeApi } from '@/server/store'
import { askMall } from '@/session/request'
import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'

export default {
  'mch/appointment/index': page({ title: '预约', titleBar: 'own' }, () => import('./services/ServicesPage.vue')),
  'mch/appointment/search/index': page(
    { title: '搜索', background: '#ffffff', linkTexts: ['key'] },
    () => import('@/families/SearchPage.vue'),
    {
      modes: {
        // The mode for addresses without a `type`.
        '': {
          history: 'yy-search-history',
          hint: '请输入商品名',
          to: 'mch/appointment/goods/list',
          keywordField: 'searchKey',
        },
      },
    },
  ),
  'mch/appointment/goods/list': page(
    { title: '商品列表', titleBar: 'own', loadMoreAt: 'end', linkTexts: ['searchKey'], login: 'optional' },
    () => import('./services/FoundServicesPage.vue'),
  ),
  'mch/appointment/goods/detail': page(
    {
      title: '商品详情',
      titleBar: 'own',
      linkTexts: ['scene', 'video', 'sign'],
      clientTexts: ['jump_url'],
      login: 'optional',
    },
    () => import('./services/ServicePage.vue'),
  ),
  'mch/appointment/submit': page(
    { title: '提交订单', linkTexts: ['sign'], clientTexts: ['jump_url'] },
    () => import('./services/BookingFormPage.vue'),
  ),
  'mch/appointment/order/sub': page(
    { title: '订单详情', linkTexts: ['sign'] },
    () => import('@/families/StoreOrderForm.vue'),
  ),
  'mch/appointment/order/detail': page(
    { title: '订单详情', branded: true, linkTexts: ['type'] },
    () => import('./services/BookingPage.vue'),
  ),
  'mch/appointment/order/new-detail': page(
    { title: '订单详情', titleBar: 'theme', branded: true },
    () => import('./services/VisitPage.vue'),
  ),
  'mch/appointment/order/comment/edit': page(
    { title: '发布评价', titleBar: '#BC0100' },
    () => import('@/families/ReviewForm.vue'),
    { next: 'mch/appointment/order/comment/success' },
  ),
  'mch/appointment/order/comment/success': page(
    { title: '评价成功', titleBar: '#BC0100' },
    () => import('@/families/ReviewDone.vue'),
    { recommended: storeApi.recommended, to: 'mch/o2o/goods/index' },
  ),
  'mch/appointment/destory/index': page(
    { title: '核销', linkTexts: ['pickCode'], clientTexts: ['reason'] },
    () => import('./services/BookingRedeemPage.vue'),
  ),
  'mch/group-buy/list': page(
    { title: '拼团商品', titleBar: 'theme', pullToRefresh: true, loadMoreAt: 'end' },
    () => import('./groups/OffersPage.vue'),
  ),
  'mch/group-buy/good': page(
    { title: '商品详情', titleBar: 'own', login: 'optional' },
    () => import('./groups/GroupGoodsPage.vue'),
  ),
  'mch/group-buy/submit': page({ title: '提交订单' }, () => import('@/families/OrderForm.vue'), {
    preview: ({ list, user_address_id, use_score }, { active_id = '', now_active_id }) =>
      askMall(groupBuyApi.preview, { list, user_address_id, use_score, now_active_id, active_id }),
    async submit({ list, user_address_id, use_score }, { goods_id, active_id = '', now_active_id }, settle) {
      const { token, queue_id, order_id } = await settle(groupBuyApi.submit, {
        list,
        user_address_id,
        use_score,
        now_active_id,
        ...(active_id && { active_id }),
      })
      // `is_index` tells the payment page that this is a group order.
      return ['pages/order/pay', { is_index: 1, goods_id, token, queue_id, order_id }]
    },
    needs: () => ({ phoneNumber: false }),
    orders: 'mch/group-buy/orderList',
  }),
  'mch/group-buy/pay': page({ title: '确认支付', linkTexts: ['token'] }, () => import('./groups/GroupPayPage.vue')),
  'mch/group-buy/detail': page({ title: '拼团详情', linkTexts: ['scene'] }, () => import('./groups/GroupPage.vue')),
  'mch/group-buy/orderList': page(
    { title: '拼团订单', pullToRefresh: true, loadMoreAt: 'end' },
    () => import('./groups/GroupOrdersPage.vue'),
  ),
  'mch/group-buy/poster': page({ title: '二维码' }, () => import('@/families/PosterPage.vue'), {
    load: query => askMall(groupBuyApi.poster, { detail_id: query.detail_id ?? '', goods_id: query.goods_id ?? '' }),
    name: '拼团海报',
  }),
} satisfies PageTable
