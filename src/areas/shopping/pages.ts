import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'

export default {
  'pages/order/pay': page(
    { title: '提交订单', texts: ['type', 'from', 'jump_url'] },
    () => import('./pay/PayPage.vue'),
  ),
  'pages/order/zfbPay': page({ title: '支付宝支付' }, () => import('./pay/AlipayPage.vue')),
  'plugins/joinpay_app/payment': page({ title: '支付' }, () => import('./pay/ProviderPayPage.vue')),
  'pages/order/refund/success': page({ title: '提交成功', bar: 'theme' }, () => import('@/families/OutcomePage.vue'), {
    outcome: () => ({
      icon: 'done',
      title: '提交成功',
      text: '已收到您的售后退款信息，请耐心等待商家审核~',
      buttons: [{ name: '返回首页', to: 'pages/order/list' }],
    }),
  }),
} satisfies PageTable
