import { otherWay } from '@/server/endpoint'
import { goodsApi } from '@/server/goods'
import { ALL_ORDERS, orderApi, ParcelType } from '@/server/order'
import { ReviewStatus } from '@/server/review-status'
import { askMall } from '@/session/request'
import { readEach } from '@/shared/requests/as-rows'
import { must } from '@/shared/requests/use-action'
import { unlessMissing } from '@/shared/texts/unless-missing'
import { now } from '@/shell/clock'
import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'

export default {
  'pages/cat/cat': page({ title: '分类', background: '#ffffff' }, () => import('./find/CategoriesPage.vue')),
  'pages/search/search': page(
    { title: '搜索', background: '#ffffff', linkTexts: ['key'] },
    () => import('@/families/SearchPage.vue'),
    {
      modes: {
        // The mode for addresses without a `type`.
        '': {
          history: 'search-history',
          hint: '请输入商品名',
          to: 'pages/goods/list',
          keywordField: 'searchKey',
        },
        // `type` 2 searches for courses.
        2: {
          history: 'search-course-history',
          hint: '请输入课程名称',
          to: 'plugins/businessSchool/course_list/course_list',
          keywordField: 'serchValue',
        },
      },
    },
  ),
  'pages/goods/list': page(
    { title: '商品列表', titleBar: 'own', loadMoreAt: 'end', linkTexts: ['searchKey'], login: 'optional' },
    () => import('./find/GoodsListPage.vue'),
  ),
  'pages/coupon/list': page({ title: '领券中心' }, () => import('./find/CouponCentrePage.vue')),
  'pages/topic/list': page({ title: '专题列表' }, () => import('./read/TopicsPage.vue')),
  'pages/topic/detail': page({}, () => import('./read/TopicPage.vue')),
  'pages/article/list': page({ title: '文章列表' }, () => import('./read/ArticlesPage.vue')),
  'pages/article/detail': page({ title: '文章详情' }, () => import('./read/ArticlePage.vue')),
  'pages/goods/detail': page(
    {
      title: '商品详情',
      titleBar: 'own',
      linkTexts: ['scene', 'video', 'sign', 'addons', 'courseIds'],
      clientTexts: ['jump_url', 'context'],
      login: 'optional',
    },
    () => import('./goods/GoodsPage.vue'),
  ),
  'pages/goods/commentList': page({ title: '商品评论', login: 'optional' }, () => import('./goods/CommentsPage.vue')),
  'pages/comment/list': page(
    { title: '全部评价', pullToRefresh: true, loadMoreAt: 'end' },
    () => import('@/families/CommentList.vue'),
    {
      ask: (query, page) => askMall(otherWay(goodsApi.comments), { goods_id: Number(query.goodsId), page, limit: 20 }),
    },
  ),
  'pages/goods/memberUpgrade': page(
    { title: '申请成为会员', login: 'optional' },
    () => import('./goods/MemberUpgradePage.vue'),
  ),
  'pages/goods/subSuccess': page(
    { title: '审核中', proof: 'pages/goods/subFail' },
    () => import('@/families/OutcomePage.vue'),
    {
      outcome: () => ({
        icon: 'wait',
        title: '审核中',
        text: '工作人员2-3个工作日完成审核，请耐心等待！',
        buttons: [
          { name: '返回', to: 'pages/index/index' },
          // No other page leads to the reason for a refusal.
          { name: '查看审核结果', to: 'pages/goods/subFail' },
        ],
      }),
    },
  ),
  'pages/goods/subFail': page({ title: '审核中', login: 'optional' }, () => import('@/families/OutcomePage.vue'), {
    async outcome() {
      const review = await askMall(orderApi.levelApplication)
      const { inReview, approved, refused } = ReviewStatus
      // In review and after approval, 重新填写 would do nothing.
      if (review?.check === inReview) return { icon: 'wait', title: '正在审核中' }
      if (review?.check === approved) return { icon: 'done', title: '审核通过' }
      if (review?.check !== refused) return { icon: 'wait', title: '暂无申请记录' }
      const { refuse, member_level } = review
      return {
        icon: 'failed',
        title: '审核失败',
        text: unlessMissing`原因：${refuse}`,
        buttons: [{ name: '重新填写', to: 'pages/goods/memberUpgrade', query: { member_level }, by: 'push' }],
      }
    },
  }),
  'pages/cart/index': page(
    { title: '购物车', titleBar: 'own', login: 'optional' },
    () => import('./cart/CartPage.vue'),
  ),
  'pages/order/submit': page(
    { title: '提交订单', linkTexts: ['sign', 'courseIds'], clientTexts: ['jump_url'] },
    () => import('@/families/OrderForm.vue'),
    {
      preview: (fields, { fundraising_id = '' }) => askMall(orderApi.preview, { ...fields, fundraising_id }),
      async submit(
        fields,
        { fundraising_id = '', courseIds = '', activityCourseId, content_id, jump_url = '', uid },
        settle,
      ) {
        const course_list = (courseIds.match(/\d+/g) ?? []).map(Number)
        const { token, queue_id, order_id } = await settle(fundraising_id ? orderApi.submitDonation : orderApi.submit, {
          ...fields,
          fundraising_id,
          course_data: { activity_id: course_list.length ? Number(activityCourseId) || 0 : 0, course_list },
          ...(content_id && { content_id }),
        })
        return ['pages/order/pay', { token, queue_id, jump_url, uid, order_id, placedAt: Math.floor(now() / 1000) }]
      },
    },
  ),
  'pages/order/pay': page(
    {
      title: '提交订单',
      branded: true,
      // The member may copy the address to pay in another app.
      linkTexts: ['type', 'from', 'token'],
      clientTexts: ['jump_url'],
      enoughToReload: 'queue_id',
    },
    () => import('./pay/PayPage.vue'),
  ),
  'pages/order/zfbPay': page(
    { title: '支付宝支付', titleBar: '#BC0100', linkTexts: ['zfbUrl'] },
    () => import('./pay/AlipayPage.vue'),
  ),
  'plugins/joinpay_app/payment': page(
    { title: '支付', linkTexts: ['timeStamp', 'nonceStr', 'package', 'signType', 'paySign'] },
    () => import('./pay/ProviderPayPage.vue'),
  ),
  'pages/order/list': page(
    { title: '我的订单', titleBar: '#F7F7F7', pullToRefresh: true, loadMoreAt: 'end' },
    () => import('./orders/OrdersPage.vue'),
  ),
  'pages/order/detail': page({ title: '订单详情', branded: true }, () => import('./orders/OrderPage.vue')),
  'pages/order/logistics/index': page(
    { title: '物流详情', titleBar: '#BC0100' },
    () => import('@/families/ParcelPage.vue'),
    {
      load: async ({ orderId }) => {
        if (!Number(orderId)) return { goods: [], parcels: [] }
        const { detail } = await askMall(orderApi.detail, { id: Number(orderId) })
        must(detail, '没有找到订单')
        return {
          goods: readEach(detail.order_goods_list, ({ goods_info: { name, pic_url, attr_list } }) => ({
            name,
            pic_url,
            note: attr_list?.[0]?.attr_name ?? '',
          })),
          parcels: detail.detailExpress?.length
            ? detail.detailExpress
            : [{ ...detail, send_type: detail.send_type || ParcelType.courier }],
        }
      },
    },
  ),
  'pages/order/comment/edit': page(
    { title: '发布评价', titleBar: '#BC0100' },
    () => import('@/families/ReviewForm.vue'),
    {
      next: 'pages/order/comment/success',
    },
  ),
  'pages/order/comment/success': page(
    { title: '评价成功', titleBar: '#BC0100' },
    () => import('@/families/ReviewDone.vue'),
    {
      recommended: goodsApi.recommend,
    },
  ),
  'pages/order/refund/list': page(
    { title: '退款/售后', pullToRefresh: true, loadMoreAt: 'end' },
    () => import('./orders/RefundsPage.vue'),
  ),
  'pages/order/refund/detail': page(
    { title: '售后详情', titleBar: '#BC0100', branded: 'pictureOnly' },
    () => import('./orders/RefundDetailPage.vue'),
  ),
  'pages/order/refund/type': page(
    { title: '选择类型', titleBar: '#BC0100' },
    () => import('./orders/RefundTypePage.vue'),
  ),
  'pages/order/refund/refund': page(
    { title: '申请退款', titleBar: '#BC0100' },
    () => import('./orders/RefundPage.vue'),
  ),
  'pages/order/refund/huijuRefund': page(
    { title: '申请售后', titleBar: '#BC0100' },
    () => import('./orders/SupplyRefundPage.vue'),
  ),
  'pages/order/refund/success': page(
    { title: '提交成功', titleBar: '#BC0100', proof: 'pages/order/refund/list' },
    () => import('@/families/OutcomePage.vue'),
    {
      outcome: () => ({
        icon: 'done',
        title: '',
        text: '已收到您的售后退款信息，请耐心等待商家审核~',
        buttons: [{ name: '返回首页', to: 'pages/order/list', query: { status: ALL_ORDERS } }],
      }),
    },
  ),
  'pages/bankCard/list/list': page({ title: '银行卡' }, () => import('./cards/QuickPayCardsPage.vue')),
  'pages/bankCard/add_card/add_card': page(
    { clientTexts: ['order', 'proof', 'buyType'], enoughToReload: 'order' },
    () => import('@/families/QuickPayPage.vue'),
    {
      cards: 'pages/bankCard/list/list',
    },
  ),
  'plugins2/bankCard/bankCardList': page({}, () => import('./cards/BankCardsPage.vue')),
  'plugins2/bankCard/bankCardDetail': page(
    { title: '银行卡', linkTexts: ['isOpen'] },
    () => import('./cards/BankCardPage.vue'),
  ),
  'plugins2/bankCard/addCard': page({}, () => import('./cards/AddCardPage.vue')),
} satisfies PageTable
