import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'

/** Draws, the daily sign-in and flash sales. */
export const lotteryPages = {
  'plugins/sign_in/sign_in': page({ title: '每日签到' }, () => import('./sign-in/SignInPage.vue')),
} satisfies PageTable
