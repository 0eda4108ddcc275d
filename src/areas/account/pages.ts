import { defaults } from '@/server/defaults'
import { get } from '@/server/request'
import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'

const agreement = (title: string, field: 'content' | 'privacy_policy') =>
  page({ title }, () => import('@/families/TextPage.vue'), {
    load: async () => [{ html: (await get(defaults.privacyPolicy))[field] }],
  })

export default {
  'pages/public/login': page({ title: '登录', background: '#ffffff' }, () => import('./login/LoginPage.vue')),
  'pages/user/privacyPolicy/privacyPolicy': agreement('用户协议', 'content'),
  'pages/user/policy_privacy/policy_privacy': agreement('隐私政策', 'privacy_policy'),
} satisfies PageTable
