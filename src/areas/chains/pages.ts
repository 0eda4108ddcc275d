import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'
import { editingPages } from './editing-pages'
import { incomePages } from './income-pages'
import { joiningPages } from './joining-pages'
import { sellingPages } from './selling-pages'

const rows: PageTable = { ...joiningPages, ...sellingPages, ...incomePages, ...editingPages }

// Settings of all chain pages. A shared link opens without a page below: then "back" leads to the chains (`backFallback`).
for (const row of Object.values(rows))
  row.window = { titleBar: '#02C05C', accent: '#02C05C', backFallback: 'plugins3/Solitaire/index', ...row.window }

export default {
  ...rows,
  // Belongs to no chain, so it keeps the mall's colours.
  'plugins3/certificate/preview': page({ title: '我的证书' }, () => import('./certificate/CertificatePage.vue')),
} satisfies PageTable
