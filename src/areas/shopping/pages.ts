import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'

export default {
  'pages/order/refund/success': page({ title: '提交成功', bar: 'theme' }, () => import('@/families/OutcomePage.vue'), {
    outcome: () => ({
      icon: 'done',
      title: '提交成功',
      text: '已收到您的售后退款信息，请耐心等待商家审核~',
      buttons: [{ name: '返回首页', to: 'pages/order/list' }],
    }),
  }),
} satisfies PageTable
