import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'

export default {
  'pages/public/login': page({ title: '登录', background: '#ffffff' }, () => import('./login/LoginPage.vue')),
} satisfies PageTable
