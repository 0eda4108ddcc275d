import type { Outcome } from '@/families/OutcomePage.vue'
import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'

const closed: Outcome = {
  icon: 'wait',
  title: '群接龙插件已被关闭',
  text: '您好，由于群接龙插件已关闭，无法进入该页面',
  buttons: [{ name: '确定', to: 'pages/user/index', by: 'restart' }],
}

export const joiningPages = {
  'plugins3/Solitaire/index': page(
    { title: '群接龙', pullToRefresh: true, backFallback: 'pages/user/index' },
    () => import('./joining/ChainHomePage.vue'),
  ),
  'plugins3/Solitaire/released/index': page(
    { title: '我发布的', clientTexts: ['nickname'] },
    () => import('./joining/ChainsPage.vue'),
  ),
  'plugins3/Solitaire/joinIn/index': page({ title: '我参与的' }, () => import('./joining/ChainsPage.vue'), {
    showsJoined: true,
  }),
  'plugins3/Solitaire/user_solitaire/user_solitaire': page(
    { title: '我参与的' },
    () => import('./joining/ChainsPage.vue'),
    { showsJoined: true },
  ),
  'plugins3/Solitaire/details/details': page(
    // Visitors who decline the login keep the comment they have typed.
    { title: '团接龙明细', enoughToReload: 'relayId', login: 'optional' },
    () => import('./joining/ChainPage.vue'),
  ),
  'plugins3/Solitaire/participate_list/participate_list': page(
    { title: '参与记录', enoughToReload: 'relayId' },
    () => import('./joining/ParticipationsPage.vue'),
  ),
  'plugins3/Solitaire/settlement/settlement': page(
    { title: '跟团购买', enoughToReload: 'relayId' },
    () => import('./joining/ChainCheckoutPage.vue'),
  ),
  'plugins3/Solitaire/payment/payment': page(
    { title: '去支付', linkTexts: ['token'] },
    () => import('./joining/ChainPayPage.vue'),
  ),
  'plugins3/Solitaire/err_solitaire/err_solitaire': page(
    { title: '插件关闭' },
    () => import('@/families/OutcomePage.vue'),
    { outcome: () => closed },
  ),
} satisfies PageTable
