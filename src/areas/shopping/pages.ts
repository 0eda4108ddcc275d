import { goods } from '@/server/goods'
import { order } from '@/server/order'
import { post } from '@/server/request'
import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'

export default {
  'pages/goods/detail': page({ title: '商品详情', bar: 'own' }, () => import('./goods/GoodsPage.vue')),
  'pages/goods/commentList': page({ title: '商品评论' }, () => import('./goods/CommentsPage.vue')),
  'pages/comment/list': page(
    { title: '全部评价', refresh: true, bottom: 50 },
    () => import('@/families/CommentList.vue'),
    {
      ask: (query, page) => post(goods.comment, { goods_id: Number(query.goodsId), page, limit: 20 }),
    },
  ),
  'pages/cart/index': page({ title: '购物车', bar: 'own' }, () => import('./cart/CartPage.vue')),
  'pages/order/submit': page(
    { title: '提交订单', texts: ['sign', 'jump_url', 'courseIds'] },
    () => import('@/families/OrderForm.vue'),
    {
      preview: (ask, { fundraising_id = '' }) => post(order.submit, { ...ask, fundraising_id }),
      async submit(ask, { fundraising_id = '', courseIds = '', activityCourseId, content_id, jump_url = '', uid }) {
        const course_list = (courseIds.match(/\d+/g) ?? []).map(Number)
        const { token, queue_id, order_id } = await post(
          fundraising_id ? order.submitFundraising : order.doSubmitOrder,
          {
            ...ask,
            fundraising_id,
            course_data: { activity_id: course_list.length ? Number(activityCourseId) || 0 : 0, course_list },
            ...(content_id && { content_id }),
          },
        )
        return ['pages/order/pay', { token, queue_id, jump_url, uid, order_id }]
      },
    },
  ),
  'pages/order/pay': page(
    { title: '提交订单', texts: ['type', 'from', 'jump_url'] },
    () => import('./pay/PayPage.vue'),
  ),
  'pages/order/zfbPay': page({ title: '支付宝支付' }, () => import('./pay/AlipayPage.vue')),
  'plugins/joinpay_app/payment': page({ title: '支付' }, () => import('./pay/ProviderPayPage.vue')),
  'pages/order/list': page(
    { title: '我的订单', bar: '#F7F7F7', refresh: true, bottom: 50 },
    () => import('./orders/OrdersPage.vue'),
  ),
  'pages/order/detail': page({}, () => import('./orders/OrderPage.vue')),
  'pages/order/logistics/index': page({ title: '物流详情', bar: 'theme' }, () => import('@/families/ParcelPage.vue'), {
    load: async ({ orderId }) => {
      const { detail } = await post(order.detail, { id: Number(orderId) })
      return {
        goods: (detail.order_goods_list ?? []).map(({ goods_info: { name, pic_url, attr_list } }) => ({
          name,
          pic_url,
          note: attr_list[0]?.attr_name ?? '',
        })),
        parcels: detail.detailExpress ?? [detail],
      }
    },
  }),
  'pages/order/comment/edit': page({ title: '发布评价', bar: 'theme' }, () => import('@/families/ReviewForm.vue'), {
    next: 'pages/order/comment/success',
  }),
  'pages/order/comment/success': page({ title: '评价成功', bar: 'theme' }, () => import('@/families/ReviewDone.vue'), {
    recommended: goods.recommend,
  }),
  'pages/order/refund/list': page(
    { title: '退款/售后', refresh: true, bottom: 50 },
    () => import('./orders/RefundsPage.vue'),
  ),
  'pages/order/refund/detail': page({ title: '售后详情', bar: 'theme' }, () => import('./orders/RefundDetailPage.vue')),
  'pages/order/refund/type': page({ title: '选择类型', bar: 'theme' }, () => import('./orders/RefundTypePage.vue')),
  'pages/order/refund/refund': page({ title: '申请退款', bar: 'theme' }, () => import('./orders/RefundPage.vue')),
  'pages/order/refund/huijuRefund': page(
    { title: '申请售后', bar: 'theme' },
    () => import('./orders/SupplyRefundPage.vue'),
  ),
  'pages/order/refund/success': page({ title: '提交成功', bar: 'theme' }, () => import('@/families/OutcomePage.vue'), {
    outcome: () => ({
      icon: 'done',
      title: '提交成功',
      text: '已收到您的售后退款信息，请耐心等待商家审核~',
      buttons: [{ name: '返回首页', to: 'pages/order/list' }],
    }),
  }),
} satisfies PageTable
