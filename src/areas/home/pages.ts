import type { PageTable } from '@/shell/stack'
import { page as homePage } from './home-page'

export default {
  'pages/index/index': homePage,
} satisfies PageTable
