import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'
import { joiningPages } from './joining-pages'
import { sellingPages } from './selling-pages'
import { writerPages } from './writer-pages'
import { writingPages } from './writing-pages'

const rows: PageTable = { ...joiningPages, ...sellingPages, ...writerPages, ...writingPages }

// All of it is green, and a shared link leads on to the other chains.
for (const row of Object.values(rows))
  row.window = { bar: '#007a3c', accent: '#007a3c', home: 'plugins3/Solitaire/index', ...row.window }

export default {
  ...rows,
  // Of any member, with a chain or without.
  'plugins3/certificate/preview': page({ title: '我的证书' }, () => import('./certificate/CertificatePage.vue')),
} satisfies PageTable
